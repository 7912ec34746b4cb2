namespace Pobbles.Game;

/// <param name="Url">The picture's URL, which is also the avatar's id.</param>
/// <param name="Level">0 if the avatar cannot be chosen.</param>
/// <param name="Version">Incremented when the picture at the URL changes.</param>
public sealed record ScolaAvatarData(string Url, Era Age, int Level, int Version)
{
    /// <summary>
    /// The avatars of an era that can be chosen. A child unlocks the first at level 1, the second at level 2 and so on.
    /// </summary>
    public static IEnumerable<ScolaAvatarData> OfEra(IEnumerable<ScolaAvatarData> a_Avatars, Era a_Era) =>
        a_Avatars
            .Where(a_Avatar => a_Avatar.Age == a_Era && a_Avatar.Url != "" && a_Avatar.Level != 0)
            // Shorter ids first, so that "Avatar.Child.2" precedes "Avatar.Child.10" and the children's faces unlock first.
            .OrderBy(a_Avatar => a_Avatar.Url.Length)
            .ThenBy(a_Avatar => a_Avatar.Url, StringComparer.CurrentCulture);

    internal static ScolaAvatarData FromJSON(ReplyObject a_Avatar)
    {
        int age = a_Avatar.Needed<int>("age");
        return age is > (int)Era.None and < (int)Era.Last
            ? new(a_Avatar.Needed<string>("url"), (Era)age, a_Avatar.Needed<int>("level"), a_Avatar.Needed<int>("__v"))
            : throw new UnreadableReply("The avatar belongs to no era.");
    }
}
