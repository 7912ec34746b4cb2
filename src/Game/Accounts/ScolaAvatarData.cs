namespace Pobbles.Game;

/// <param name="Url">Address of the picture, and its id.</param>
/// <param name="Level">From which level in the era a child may choose it; 0 is for nobody.</param>
/// <param name="Version">Grows when the picture behind the address changes.</param>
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
