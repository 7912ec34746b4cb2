using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// AES-CBC encryption for the learning server. The IV is fixed, so equal inputs give equal outputs.
/// A save's owner stamp is compared in encrypted form and depends on that.
/// </summary>
public static class SimpleAES
{
    public static string Encrypt(string a_Text)
    {
        ArgumentException.ThrowIfNullOrEmpty(Deployment.PasswordKey, "Key");
        ArgumentException.ThrowIfNullOrEmpty(Deployment.PasswordStart, "IV");
        using Aes cipher = Aes.Create();
        cipher.Key = Convert.FromBase64String(Deployment.PasswordKey);
        byte[] iv = Convert.FromBase64String(Deployment.PasswordStart);
        return Convert.ToBase64String(cipher.EncryptCbc(Encoding.UTF8.GetBytes(a_Text), iv));
    }
}
