using System.Globalization;
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>The avatars that come with the game: each face once on the colour of each era.</summary>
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

    static readonly SKColor[] s_Grounds = [new(0xFF8FD8EE), new(0xFFFFD98A), new(0xFFF4A9C0), new(0xFFA9DDB0)];
    static readonly Dictionary<int, Texture> s_Drawn = [];

    public static Texture Default => Draw(0);

    /// <summary>None for an avatar that the game does not bring along.</summary>
    public static Texture? Find(string a_Avatar) =>
        a_Avatar.StartsWith(NAME, StringComparison.Ordinal)
        && int.TryParse(a_Avatar.AsSpan(NAME.Length), NumberStyles.None, CultureInfo.InvariantCulture, out int number)
        && number >= 1
        && number <= s_Faces.Length * s_Grounds.Length
            ? Draw(number - 1)
            : null;

    static Texture Draw(int a_Index)
    {
        if (s_Drawn.TryGetValue(a_Index, out Texture? drawn))
            return drawn;
        Drawing face = Sprites.Get(s_Faces[a_Index % s_Faces.Length]);
        // Children fill their square; creatures have room beside them and stand on its lower edge.
        float width = face.Ratio == 1 ? SIZE : SIZE * .86f;
        float height = width / face.Ratio;
        Texture picture = Texture.Blank(SIZE, SIZE);
        picture.Draw(a_Canvas =>
        {
            a_Canvas.Clear(s_Grounds[a_Index / s_Faces.Length]);
            a_Canvas.Translate((SIZE - width) / 2, SIZE - height);
            face.Whole("", (int)width, (int)height, 0, false).Draw(a_Canvas);
        });
        return s_Drawn[a_Index] = picture;
    }
}
