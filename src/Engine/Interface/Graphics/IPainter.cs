using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The drawing operations that graphics use, implemented for the window and for off-screen images.</summary>
public interface IPainter
{
    /// <summary>Draws a solid rectangle.</summary>
    void Fill(in Pose a_Pose, in Area a_Area, Colour a_Colour);

    /// <summary>Draws a nine-slice sprite with the given corner radius.</summary>
    void Part(in Pose a_Pose, in Area a_Area, Drawing a_Drawing, string a_Family, float a_Radius, Shade a_Shade, Colour a_Tint);

    /// <summary>Draws a sprite scaled to the area.</summary>
    void Whole(
        in Pose a_Pose,
        in Area a_Area,
        Drawing a_Drawing,
        string a_Family,
        float a_Round,
        Shade a_Shade,
        bool a_Extended,
        Colour a_Tint
    );

    /// <summary>Draws the region of a texture between two texture coordinates (0,0 to 1,1).</summary>
    void Texture(
        in Pose a_Pose,
        in Area a_Area,
        Texture a_Texture,
        Vector2 a_From,
        Vector2 a_To,
        float a_Round,
        Shade a_Shade,
        Colour a_Tint
    );

    /// <summary>
    /// Draws text from its top left corner. A positive <paramref name="a_Fat"/> thickens the glyphs for an outline and a
    /// negative one blurs them. <paramref name="a_Only"/> overrides all colours.
    /// </summary>
    void Letters(in Pose a_Pose, Vector2 a_At, TextBlock a_Text, Colour a_Colour, float a_Fat = 0, Colour? a_Only = null);

    /// <summary>Starts a layer that <see cref="EndLayer"/> blends as one image. Returns false if no layer is available.</summary>
    bool BeginLayer();
    void EndLayer(float a_Alpha);
}
