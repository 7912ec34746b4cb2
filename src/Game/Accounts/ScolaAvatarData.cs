namespace Pobbles.Game;

/// <param name="Url">The picture's URL, which is also the avatar's id.</param>
/// <param name="Level">The player level in that era that unlocks the avatar; 0 if it cannot be chosen.</param>
/// <param name="Version">Incremented when the picture at the URL changes.</param>
public sealed record ScolaAvatarData(string Url, Era Age, int Level, int Version)
{
    internal static ScolaAvatarData FromJSON(ReplyObject a_Avatar)
    {
        int age = a_Avatar.Needed<int>("age");
        return age is > (int)Era.None and < (int)Era.Last
            ? new(a_Avatar.Needed<string>("url"), (Era)age, a_Avatar.Needed<int>("level"), a_Avatar.Needed<int>("__v"))
            : throw new UnreadableReply("The avatar belongs to no era.");
    }
}
