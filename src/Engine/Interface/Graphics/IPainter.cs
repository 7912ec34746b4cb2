using System.Numerics;

namespace Pobbles.Engine;

/// <summary>What a graphic can ask of the window that draws it.</summary>
public interface IPainter
{
    /// <summary>A plain rectangle.</summary>
    void Fill(in Pose a_Pose, in Area a_Area, Colour a_Colour);

    /// <summary>A drawing that stretches, with its corners of that radius.</summary>
    void Part(in Pose a_Pose, in Area a_Area, Drawing a_Drawing, string a_Family, float a_Radius, Shade a_Shade, Colour a_Tint);

    /// <summary>A whole drawing.</summary>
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

    /// <summary>A picture made at run time, or the part of it between two points from 0,0 to 1,1.</summary>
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

    /// <summary>Letters from an upper left corner. Fat widens them for an outline or, below 0, blurs them; Only is one colour for all.</summary>
    void Letters(in Pose a_Pose, Vector2 a_At, TextBlock a_Text, Colour a_Colour, float a_Fat = 0, Colour? a_Only = null);

    /// <summary>What follows is faded as one picture; false when that is not possible here.</summary>
    bool BeginLayer();
    void EndLayer(float a_Alpha);
}
