/*
 * Turns areas into textured, tinted quads for the batch. Stretched or Snapped first brings an area
 * into the units that suit the pose, and Pack folds fade and shade into the colour. Box clips an
 * unrotated quad itself, and maps the corners of a rotated one before handing it to Turned. Part
 * builds a sprite from up to nine boxes, while Rounded puts one box between the batch's BeginRound
 * and EndRound.
 */
using System.Numerics;

namespace Pobbles.Desktop;

// Areas are in pixels if the pose is not rotated, and in canvas units if it is.
// Snapped and Stretched return the right kind for a pose; Box accepts both.
public sealed partial class Painter
{
    /// <summary>Packs a colour as RGBA with premultiplied alpha, like the textures.</summary>
    static uint Pack(Colour a_Colour, in Pose a_Pose)
    {
        // Shade scales only the colour channels, while the pose's alpha scales all four. White
        // with A = 128 in a pose with both at 1 packs as 128 in each byte, red lowest.
        float alpha = a_Colour.A / 255f * a_Pose.Alpha,
            light = alpha * a_Pose.Shade;
        return (uint)(a_Colour.R * light + .5f)
            | (uint)(a_Colour.G * light + .5f) << 8
            | (uint)(a_Colour.B * light + .5f) << 16
            | (uint)(alpha * 255 + .5f) << 24;
    }

    static Area Stretched(in Pose a_Pose, in Area a_Area) => a_Pose.Straight ? a_Pose.Map(a_Area) : a_Area;

    /// <summary>
    /// Like <see cref="Stretched"/>, but rounds the edges to whole pixels if the pose is still and not rotated.
    /// </summary>
    static Area Snapped(in Pose a_Pose, in Area a_Area)
    {
        Area at = Stretched(a_Pose, a_Area);
        if (a_Pose is not { Still: true, Straight: true })
            return at;
        // Rounds the edges, not the width, so that areas sharing an edge still meet. X = 10.4 and
        // Right = 15.7 become 10 and 16, and a neighbour that starts at 15.7 starts at 16 too.
        float x = MathF.Round(at.X),
            y = MathF.Round(at.Y);
        return new(x, y, MathF.Round(at.Right) - x, MathF.Round(at.Bottom) - y);
    }

    void Box(in Pose a_Pose, in Area a_At, uint a_Texture, Vector2 a_From, Vector2 a_To, uint a_Colour, Shade a_Shade)
    {
        float left = a_At.X,
            top = a_At.Y,
            right = a_At.Right,
            bottom = a_At.Bottom;
        // Drops empty areas, such as the collapsed middle of a small nine-slice, and keeps the
        // division for the step below from dividing by zero.
        if (right <= left || bottom <= top)
            return;
        if (!a_Pose.Straight)
        {
            Turned(
                a_Pose.Clip,
                a_Texture,
                [a_Pose.Map(left, top), a_Pose.Map(left, bottom), a_Pose.Map(right, bottom), a_Pose.Map(right, top)],
                [a_From, new(a_From.X, a_To.Y), a_To, new(a_To.X, a_From.Y)],
                a_Colour,
                a_Shade
            );
            return;
        }
        // Clipping on the CPU avoids a separate draw call for each clip rectangle.
        Area clip = a_Pose.Clip;
        if (right <= clip.X || bottom <= clip.Y || left >= clip.Right || top >= clip.Bottom)
            return;
        // Texture distance per pixel, taken before any edge moves. It is negative for a flipped
        // picture and zero for a solid fill, and the trimming below works for both. With 100
        // pixels across 0 to 1, cutting 10 pixels at the left moves a_From.X to .1.
        Vector2 step = (a_To - a_From) / new Vector2(right - left, bottom - top);
        if (left < clip.X)
        {
            a_From.X += (clip.X - left) * step.X;
            left = clip.X;
        }
        if (top < clip.Y)
        {
            a_From.Y += (clip.Y - top) * step.Y;
            top = clip.Y;
        }
        if (right > clip.Right)
        {
            a_To.X -= (right - clip.Right) * step.X;
            right = clip.Right;
        }
        if (bottom > clip.Bottom)
        {
            a_To.Y -= (bottom - clip.Bottom) * step.Y;
            bottom = clip.Bottom;
        }
        m_Batch.Add(
            a_Texture,
            [new(left, top), new(left, bottom), new(right, bottom), new(right, top)],
            [a_From, new(a_From.X, a_To.Y), a_To, new(a_To.X, a_From.Y)],
            a_Colour,
            a_Shade
        );
    }

    /// <summary>Draws a nine-slice sprite.</summary>
    public void Part(
        in Pose a_Pose,
        in Area a_Area,
        Drawing a_Drawing,
        string a_Family,
        float a_Radius,
        Shade a_Shade,
        Colour a_Tint
    )
    {
        Sprite sprite = m_Sprites.Part(a_Drawing, a_Family, a_Radius, a_Pose.Sharpness);
        if (sprite.Width == 0)
            return;
        Area at = Snapped(a_Pose, a_Area);
        PartSize part = sprite.Part;
        // The size of one sprite pixel in the area's units.
        Vector2 unit =
            !a_Pose.Straight ? new Vector2(1 / a_Pose.Sharpness)
            : a_Pose.Still ? Vector2.One
            : new(a_Pose.ToPixels.M11 / a_Pose.Sharpness, a_Pose.ToPixels.M22 / a_Pose.Sharpness);
        // Limits the corners to half the area, so that opposite ones cannot overlap. With a cut of
        // 8 units in a width of 10, each corner shows 5.
        float cutX = MathF.Min(part.Cut * unit.X, at.Width / 2),
            cutY = MathF.Min(part.Cut * unit.Y, at.Height / 2);
        // The four grid lines that bound the three columns. The outer two lie beyond the area by
        // the sprite's margins.
        ReadOnlySpan<float> x = [at.X - part.Left * unit.X, at.X + cutX, at.Right - cutX, at.Right + part.Right * unit.X];
        ReadOnlySpan<float> y = [at.Y - part.Top * unit.Y, at.Y + cutY, at.Bottom - cutY, at.Bottom + part.Bottom * unit.Y];
        Vector2 texel = new((sprite.U1 - sprite.U0) / sprite.Width, (sprite.V1 - sprite.V0) / sprite.Height);
        // The middle is one pixel, stretched.
        float middleU = sprite.U0 + (part.Left + part.Cut + .5f) * texel.X,
            middleV = sprite.V0 + (part.Top + part.Cut + .5f) * texel.Y;
        // Corners are cropped, not squeezed: their texture range shrinks along with cutX. With a
        // left margin of 2, a cut of 8 and a unit of 1, an unlimited left column is 10 wide and
        // spans 10 texels. The middle column starts and ends at the same texel centre, so it has
        // one colour along its width.
        ReadOnlySpan<float> fromU = [sprite.U0, middleU, sprite.U1 - (part.Right + cutX / unit.X) * texel.X],
            toU = [sprite.U0 + (part.Left + cutX / unit.X) * texel.X, middleU, sprite.U1];
        ReadOnlySpan<float> fromV = [sprite.V0, middleV, sprite.V1 - (part.Bottom + cutY / unit.Y) * texel.Y],
            toV = [sprite.V0 + (part.Top + cutY / unit.Y) * texel.Y, middleV, sprite.V1];
        uint colour = Pack(a_Tint, a_Pose);
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                if (!sprite.Hollow || row != 1 || column != 1)
                {
                    Box(
                        a_Pose,
                        new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]),
                        sprite.Texture,
                        new(fromU[column], fromV[row]),
                        new(toU[column], toV[row]),
                        colour,
                        a_Shade
                    );
                }
            }
        }
    }

    /// <summary>
    /// Draws a texture with rounded corners. Also used for rotated textures, because it anti-aliases the edges.
    /// </summary>
    void Rounded(
        in Pose a_Pose,
        in Area a_At,
        float a_Radius,
        uint a_Texture,
        Vector2 a_From,
        Vector2 a_To,
        uint a_Colour,
        Shade a_Shade
    )
    {
        // For a rotated pose the area is in canvas units, and the lengths of the matrix rows give
        // the pixels per unit along each side.
        Vector2 scale = a_Pose.Straight
            ? Vector2.One
            : new Vector2(
                new Vector2(a_Pose.ToPixels.M11, a_Pose.ToPixels.M12).Length(),
                new Vector2(a_Pose.ToPixels.M21, a_Pose.ToPixels.M22).Length()
            );
        Vector2 size = new Vector2(a_At.Width, a_At.Height) * scale;
        // Gets the size and texture range of the whole area, because Box may trim its own copies
        // while clipping. The radius is at most half the shorter side: 30 in an area of 100 by 40
        // pixels becomes 20.
        m_Batch.BeginRound(a_Texture, a_From, a_To, size, MathF.Min(a_Radius * a_Pose.Sharpness, MathF.Min(size.X, size.Y) / 2));
        Box(a_Pose, a_At, a_Texture, a_From, a_To, a_Colour, a_Shade);
        m_Batch.EndRound();
    }
}
