/*
 * Clicks through the account pages as a player would and takes a named picture at each stage. The
 * order is fixed, since a click needs the button that the step before brought up.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The pages of a child's account, and linking a new parent.</summary>
sealed class Account : GameExhibit
{
    protected override void Run()
    {
        Click("Menu");
        Picture("menu");
        Click("My profile");
        Wait();
        Picture("profile");
        // The names serve both to find the button and, without spaces, to name the picture.
        foreach (string page in new[] { "New picture", "ChangeName", "ChangeGrade", "ChangePassword", "ChangeEmail" })
        {
            Click(page);
            Wait();
            Picture(page.Replace(" ", ""));
            // Goes back to the profile, where the button of the next page is.
            Click("Header_BackButton");
        }
        Click("PanelClose");
        Click("Menu");
        Click("LinkRewards");
        Picture("invitation");
        Click("AcceptInvitation");
        Picture("link");
        Click("NewParent");
        Type("Maria77");
        Click("RegisterNewParentUser_AcceptTerms");
        Picture("parent-name");
        Click("Go on");
        Click("Create an account");
        Type("maria@home.net");
        // The password field is found by its mask and focused by hand, so that the typing below
        // goes there.
        Interface.Focus = Scenes.FindAll<TextField>().First(a_Field => a_Field.Mask);
        Type(PASSWORD);
        Click("Done");
        Wait();
        Picture("confirm");
        Click("Confirm And Link Child");
        Wait();
        Picture("linked");
        Click("Okay");
        UIPopup_AccountManagement.Instance!.Open();
        Wait(1);
        Picture("with-parent");
    }
}
