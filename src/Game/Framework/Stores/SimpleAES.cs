using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Game;

/// <summary>Enciphers texts as the learning server reads them. Equal texts give equal results: saves are told apart by that.</summary>
public static class SimpleAES
{
    public static string Encrypt(string a_Text)
    {
        ArgumentException.ThrowIfNullOrEmpty(Deployment.PasswordKey, "Key");
        ArgumentException.ThrowIfNullOrEmpty(Deployment.PasswordStart, "IV");
        using Aes cipher = Aes.Create();
        cipher.Key = Convert.FromBase64String(Deployment.PasswordKey);
        byte[] start = Convert.FromBase64String(Deployment.PasswordStart);
        return Convert.ToBase64String(cipher.EncryptCbc(Encoding.UTF8.GetBytes(a_Text), start));
    }
}
