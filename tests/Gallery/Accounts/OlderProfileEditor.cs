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
        Click("Picture");
        Picture("avatars");
        Click(Scenes.FindAll<UIAvatarSelectionItem>().Last().Owner.Rect!.ScreenCentre);
        Click("Save");
        Wait();
        Picture("saved");
    }
}
