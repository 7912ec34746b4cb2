/*
 * Thin adapters let the gallery open scenes, islands, walks, movements, effects, models and sounds
 * by name. Exhibits.Open picks the first adapter, by ascending Order, whose Names holds the text
 * before any colon, then passes the whole name to Open, which forwards it. The last two keep the
 * base class's Names, so they answer to their class names and ignore the argument.
 */
namespace Pobbles.Gallery;

sealed class SceneExhibit : Exhibit
{
    public override IEnumerable<string> Names => Templates.SceneNames;

    public override void Open(string a_Name) => Scenes.Load(a_Name);
}

sealed class IslandExhibit : Exhibit
{
    public override IEnumerable<string> Names => WorldExhibits.Islands;

    public override void Open(string a_Name) => WorldExhibits.OpenIsland(a_Name);
}

sealed class WalkExhibit : Exhibit
{
    /// <summary>
    /// The key BronzeAge is offered as WalkBronzeAge, and Walker.Open receives the name with this
    /// prefix still on.
    /// </summary>
    public override IEnumerable<string> Names => Island.All.Keys.Select(a_Island => "Walk" + a_Island);

    public override void Open(string a_Name) => Walker.Open(a_Name);
}

sealed class MotionExhibit : Exhibit
{
    public override IEnumerable<string> Names => WorldExhibits.Movements;

    public override void Open(string a_Name) => WorldExhibits.OpenMovement(a_Name);
}

sealed class EffectExhibit : Exhibit
{
    public override IEnumerable<string> Names => WorldExhibits.EffectNames;

    public override void Open(string a_Name) => WorldExhibits.OpenEffect(a_Name);
}

sealed class ModelExhibit : Exhibit
{
    public override IEnumerable<string> Names => WorldExhibits.Models;
    /// <summary>
    /// On a shared name, a template (order 1) is opened before a model.
    /// </summary>
    public override int Order => 2;

    public override void Open(string a_Name) => WorldExhibits.OpenModel(a_Name);
}

sealed class SoundExhibit : Exhibit
{
    public override IEnumerable<string> Names => SoundPage.Names;
    public override int Order => 3;

    public override void Open(string a_Name) => SoundPage.Open(a_Name);
}

sealed class PageInTheWorld : Exhibit
{
    public override void Open(string a_Name) => WorldExhibits.OpenPageInTheWorld();
}

sealed class CreatureOverAPage : Exhibit
{
    public override void Open(string a_Name) => WorldExhibits.OpenCreatureOverAPage();
}
