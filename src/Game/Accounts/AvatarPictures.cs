using System.Globalization;
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>The built-in avatars: every face on each era's background colour.</summary>
public static class AvatarPictures
{
    const string NAME = "Avatar.Child.";
    const int SIZE = 192;

    static readonly string[] s_Faces =
    [
        "Kids/Lin",
        "Kids/Sam",
        "Kids/Mila",
        "Kids/Kofi",
        "Heads/Smarty",
        "Heads/Zippy",
        "Heads/Blossom",
        "Heads/Jolly",
        "Heads/Dreamy",
        "Heads/Braver",
        "Heads/Glamy",
        "Heads/Specky",
        "Heads/Breezy",
        "Heads/Treeny",
    ];

    static readonly SKColor[] s_Backgrounds = [new(0xFF8FD8EE), new(0xFFFFD98A), new(0xFFF4A9C0), new(0xFFA9DDB0)];

    [ProcessWide]
    static readonly Dictionary<int, Texture> s_Cache = [];

    /// <summary>The ids of the children's faces, on the first background.</summary>
    public static IEnumerable<string> Children =>
        s_Faces
            .TakeWhile(a_Face => a_Face.StartsWith("Kids/", StringComparison.Ordinal))
            .Select((_, a_Index) => $"{NAME}{a_Index + 1}");

    public static Texture Default => Draw(0);

    /// <summary>Returns null if the id is not that of a built-in avatar.</summary>
    public static Texture? Find(string a_Avatar)
    {
        if (!a_Avatar.StartsWith(NAME, StringComparison.Ordinal))
            return null;
        if (!int.TryParse(a_Avatar.AsSpan(NAME.Length), NumberStyles.None, CultureInfo.InvariantCulture, out int number))
            return null;
        return number >= 1 && number <= s_Faces.Length * s_Backgrounds.Length ? Draw(number - 1) : null;
    }

    static Texture Draw(int a_Index)
    {
        if (s_Cache.TryGetValue(a_Index, out Texture? cached))
            return cached;
        // The built-in friend's avatar has a face of its own.
        bool isCleo = $"{NAME}{a_Index + 1}" == Constants.FRIENDS_LIST_DEFAULT_FRIEND_AVATAR_ID;
        Drawing face = Sprites.Get(isCleo ? "Heads/Cleopatra" : s_Faces[a_Index % s_Faces.Length]);
        // Children's faces are square and fill the picture. Creatures get side margins and are aligned to the bottom edge.
        float width = face.Ratio == 1 ? SIZE : SIZE * .86f;
        float height = width / face.Ratio;
        Texture picture = Texture.Blank(SIZE, SIZE);
        picture.Draw(a_Canvas =>
        {
            a_Canvas.Clear(s_Backgrounds[a_Index / s_Faces.Length]);
            a_Canvas.Translate((SIZE - width) / 2, SIZE - height);
            face.Whole("", (int)width, (int)height, 0, false).Draw(a_Canvas);
        });
        return s_Cache[a_Index] = picture;
    }
}
