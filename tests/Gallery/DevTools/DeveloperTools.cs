using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The cheats, the entry points and the text dump, none of which the game itself shows.</summary>
sealed class DeveloperTools : GameExhibit
{
    protected override void Run()
    {
        DeveloperLayer.IsKept = true;
        Scenes.Add("scDeveloperTools");
        Wait();
        Click("Cheats");
        Wait();
        Picture("cheats");
        Click("Jump");
        Wait();
        Picture("entry");
        Click("Jump");
        Wait();

        LocalizationManager texts = Templates.Make<LocalizationManager>();
        texts.Open();
        Wait();
        Picture("texts");
        texts.Close();
        Wait();
    }
}

/// <summary>The form that sends single requests to the game server.</summary>
sealed class GameServerForm : GameExhibit
{
    protected override void Run()
    {
        GPBTestQorin form = Templates.Make<GPBTestQorin>();
        Until(() => form.LoggedIn);
        Wait();
        Picture("open");
    }
}
