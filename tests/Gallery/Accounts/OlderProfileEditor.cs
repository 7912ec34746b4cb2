using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The older profile editor, which no button of the game opens.</summary>
sealed class OlderProfileEditor : GameExhibit
{
    protected override void Run()
    {
        Templates.Make<ProfilePopup>().Open();
        Click("Edit");
        Type("Zoe");
        Picture("edit");
        Click("Save");
        Wait();
        Picture("saved");
    }
}
