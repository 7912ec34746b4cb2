/*
 * Gives the social exhibits two helpers: a picture that waits for lists to load, and sample
 * players known to the server. Both block until the game has caught up, so the exhibits can be
 * written as plain sequences of steps.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

abstract class SocialExhibit : GameExhibit
{
    /// <summary>Takes a picture once the lists on the screen have loaded.</summary>
    protected static void PictureWhenLoaded(string a_Label)
    {
        // Lets a load that the last step set off begin, as a list that has not started yet does
        // not count as loading. The second wait comes after loading, before the picture. With no
        // list on the screen, the check passes at once.
        Wait();
        Until(() => !Scenes.FindAll<SocialList>().Any(a_List => a_List.IsLoading));
        Wait();
        Picture(a_Label);
    }

    /// <summary>Makes friend records, and registers their names so that their avatars can be looked up.</summary>
    protected static List<SingleFriendData> RegisterSamplePlayers(int a_Count)
    {
        string[] names = ["Lin", "Sam", "MaximilianaWilhelminaTheGreat", "Mila", "Kofi"];
        string password = ScolaServerManager.Encrypt(PASSWORD);
        List<SingleFriendData> players = [];
        for (int i = 0; i < a_Count; i++)
        {
            // The number keeps names apart when the five repeat: Lin10, Sam11 and so on, then
            // Lin15. The long third name tests the width of the rows.
            string name = $"{names[i % names.Length]}{10 + i}";
            // Registration answers through a callback, so each player is waited for before the
            // next is sent.
            bool isRegistered = false;
            ScolaServerManager.RegisterChildUserViaQuentaConnect(name, password, "1", null, (_, _) => isRegistered = true);
            Until(() => isRegistered);
            // Votes rise by 37 with each player, from 0, so the counts differ from row to row.
            players.Add(
                new(name)
                {
                    UserProfile = new() { userName = name, screenName = $"{name}_{name}" },
                    GameContentItem = new() { votes = i * 37 },
                    GameContentBytes = [],
                }
            );
        }
        return players;
    }
}
