using System.Numerics;
using System.Security.Cryptography;
using System.Text;

namespace Pobbles.GameNet;

/// <summary>
/// The ciphers of the credential header. Without a session key the header goes out under the server's public key; the
/// server answers with a session key that only it can have sealed, and from then on both sides use that.
/// </summary>
public static class SessionKey
{
    /// <summary>Seals a key with the private half of the server's key pair.</summary>
    public static byte[] Seal(RSA a_ServerKey, string a_Key)
    {
        RSAParameters parts = a_ServerKey.ExportParameters(true);
        int size = parts.Modulus!.Length;
        byte[] block = new byte[size];
        block.AsSpan(2).Fill(0xFF);
        block[1] = 1;
        block[size - a_Key.Length - 1] = 0;
        Encoding.ASCII.GetBytes(a_Key, block.AsSpan(size - a_Key.Length));
        return Power(block, parts.D!, parts.Modulus);
    }

    /// <summary>Opens a sealed key with the public half, a DER SubjectPublicKeyInfo.</summary>
    public static string Open(byte[] a_PublicKey, byte[] a_Sealed)
    {
        using RSA key = RSA.Create();
        key.ImportSubjectPublicKeyInfo(a_PublicKey, out _);
        RSAParameters parts = key.ExportParameters(false);
        byte[] block = a_Sealed.Length <= parts.Modulus!.Length ? Power(a_Sealed, parts.Exponent!, parts.Modulus) : [];
        int end = Array.IndexOf(block, (byte)0, Math.Min(2, block.Length));
        if (block is not [0, 1, ..] || end < 0 || end == block.Length - 1)
            throw new ProtocolException("The session key was not sealed by this server.");
        return Encoding.ASCII.GetString(block.AsSpan(end + 1));
    }

    /// <summary>RC4 from the start of the key's stream; the same call enciphers and deciphers.</summary>
    public static byte[] Cipher(string a_Key, ReadOnlySpan<byte> a_Bytes)
    {
        Span<byte> state = stackalloc byte[256];
        for (int i = 0; i < 256; i++)
            state[i] = (byte)i;
        for (int i = 0, j = 0; i < 256; i++)
        {
            j = (a_Key[i % a_Key.Length] + j + state[i]) & 0xFF;
            (state[i], state[j]) = (state[j], state[i]);
        }
        byte[] output = a_Bytes.ToArray();
        for (int n = 0, i = 0, j = 0; n < output.Length; n++)
        {
            i = (i + 1) & 0xFF;
            j = (j + state[i]) & 0xFF;
            (state[i], state[j]) = (state[j], state[i]);
            output[n] ^= state[(state[i] + state[j]) & 0xFF];
        }
        return output;
    }

    static byte[] Power(byte[] a_Block, byte[] a_Exponent, byte[] a_Modulus)
    {
        BigInteger result = BigInteger.ModPow(new(a_Block, true, true), new(a_Exponent, true, true), new(a_Modulus, true, true));
        byte[] output = new byte[a_Modulus.Length];
        byte[] bytes = result.ToByteArray(true, true);
        bytes.CopyTo(output, output.Length - bytes.Length);
        return output;
    }
}
