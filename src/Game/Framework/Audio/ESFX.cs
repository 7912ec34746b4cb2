/*
 * Names sounds for AudioManager.SelectSound, which turns a member into text to look up its clips
 * and compares members by position to tell UI sounds from world sounds, so spelling and order both
 * matter.
 */
namespace Pobbles.Game;

/// <summary>The named sound effects. Each is played by the clip of the same name, or by one of its voices.</summary>
public enum ESFX
{
    Invalid,
    Flimbo_Disappoint, Flimbo_Idle, Flimbo_LevelUp, Flimbo_Grab, Flimbo_Drop, Flimbo_Think,
    Ravad_Zuzavi_Admire, Ravad_Zuzavi_Dance, Ravad_Zuzavi_PickedUp, Ravad_Zuzavi_Startle, Ravad_Zuzavi_Thinking, Ravad_Zuzavi_Walk, Ravad_Zuzavi_Wave,
    Ravad_Zezar_Admire, Ravad_Zezar_Dance, Ravad_Zezar_PickedUp, Ravad_Zezar_Startle, Ravad_Zezar_Thinking, Ravad_Zezar_Walk, Ravad_Zezar_Wave,
    Ravad_Ravad_Admire, Ravad_Ravad_Dance, Ravad_Ravad_PickedUp, Ravad_Ravad_Startle, Ravad_Ravad_Thinking, Ravad_Ravad_Walk, Ravad_Ravad_Wave,
    NPC_ProfessorZuv_GoToSleep, NPC_ProfessorZuv_SnoreLoop, NPC_ProfessorZuv_Thinking, NPC_ProfessorZuv_WakeUp,
    NPC_Sphynx_GoToSleep, NPC_Sphynx_SnoreLoop, NPC_Sphynx_PeerDownNose, NPC_Sphynx_WakeUp,
    /// <summary>
    /// First of the UI range that SelectSound tests by order. The range runs through
    /// GameEvent_MiniGame01_TapDoNotTapFlimbo, so PlayUISound finds no clip for Flimbo_Drop, and
    /// PlayWorldSound none for GameEvent_Alert.
    /// </summary>
    GameEvent_AddCoins, GameEvent_AddWisdomVials, GameEvent_BuildingComplete, GameEvent_MiniGame01_TapFlimbo,
    GameEvent_Alert, GameEvent_ObstacleCleared, GameEvent_MiniGame01_TapDoNotTapFlimbo,
    WorldAmbient_Ocean, WorldAmbient_Birds,
}
