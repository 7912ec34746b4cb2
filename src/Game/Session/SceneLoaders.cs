namespace Pobbles.Game;

/// <summary>Shows its scene for a while, then loads the next one, if one is named.</summary>
public sealed class Logo : Component
{
    /// <summary>In seconds.</summary>
    [Authored]
    float m_SleepTime = 5;

    [Authored]
    string m_NextSceneName = "";

    protected override void OnFirstFrame()
    {
        if (m_NextSceneName != "")
            Delay.Seconds(m_SleepTime, () => Scenes.Load(m_NextSceneName), this);
    }
}

/// <summary>Loads the scene "Game" as soon as it starts.</summary>
public sealed class LoadScene : Component
{
    protected override void OnFirstFrame() => Scenes.Load("Game");
}
