/*
 * Checks that Texture.Decode shrinks a large picture and returns null for data it cannot use, with
 * a PNG made by Texture itself as the starting point.
 */
using System.Buffers.Binary;

namespace Pobbles.Engine.Tests;

public class TextureTests
{
    static byte[] Png()
    {
        Texture picture = Texture.Blank(60, 40);
        picture.Draw(c => c.Clear(SkiaSharp.SKColors.Red));
        return picture.Encode();
    }

    /// <summary>
    /// Computes the CRC-32 that PNG chunks carry, bit by bit. The negated lowest bit is a mask of
    /// all ones or all zeros, so the polynomial is applied only when that bit is set.
    /// </summary>
    static uint Checksum(ReadOnlySpan<byte> a_Bytes)
    {
        uint sum = uint.MaxValue;
        foreach (byte one in a_Bytes)
        {
            sum ^= one;
            for (int i = 0; i < 8; i++)
                sum = (sum >> 1) ^ (0xEDB88320 & (uint)-(int)(sum & 1));
        }
        return ~sum;
    }

    [Fact]
    public void APictureIsDecodedAndMadeSmallerWhenItIsTooLarge()
    {
        // The longer side of 60 is brought down to 30 and the other follows in proportion, from 40
        // to 20.
        Texture picture = Texture.Decode(Png(), 30)!;
        Assert.Equal((30, 20), (picture.Width, picture.Height));
        Assert.Equal([255, 0, 0, 255], picture.Pixels![..4]);
    }

    [Fact]
    public void WhatIsNoPictureGivesNone()
    {
        Assert.Null(Texture.Decode([]));
        Assert.Null(Texture.Decode("<html>Not found</html>"u8));
        // The header claims more pixels than fit in memory.
        byte[] png = Png();
        BinaryPrimitives.WriteInt32BigEndian(png.AsSpan(16), 60_000);
        BinaryPrimitives.WriteInt32BigEndian(png.AsSpan(20), 60_000);
        // The checksum covers the 17 bytes of chunk type and header data. It must fit the changed
        // size, or the picture could be refused for a wrong checksum and not for its dimensions.
        BinaryPrimitives.WriteUInt32BigEndian(png.AsSpan(29), Checksum(png.AsSpan(12, 17)));
        Assert.Null(Texture.Decode(png));
        Assert.Null(Texture.Decode(Png()[..40]));
    }
}
