using System.Numerics;
using System.Security.Cryptography;
using System.Text;

namespace Pobbles.GameNet;

/// <summary>
/// Encrypts the credential header. Until the client has a session key, it uses the server's public key. The server replies
/// with a session key sealed with its private key, and both sides use that from then on.
/// </summary>
public static class SessionKey
{
    /// <summary>Seals a session key with the server's private key (RSA with PKCS #1 type 1 padding).</summary>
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

    /// <summary>Recovers a sealed session key with the server's public key, given as a DER SubjectPublicKeyInfo.</summary>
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

    /// <summary>RC4, starting at the beginning of the key stream on each call. Both encrypts and decrypts.</summary>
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
