using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Pobbles.GameNet;

namespace Pobbles.Servers;

/// <summary>
/// The server's own key pair and the session key that it gives to everybody who asks, both made when it first starts.
/// Nothing in a header tells who sent it before it is deciphered, so there can be only one session key.
/// </summary>
sealed class GameServerKeys
{
    const int KEY_BITS = 2048;

    readonly RSA m_KeyPair = RSA.Create(KEY_BITS);
    readonly string m_SessionKey;

    public GameServerKeys(GameDatabase a_Database)
    {
        byte[] Kept(string a_Name, Func<byte[]> a_Make) =>
            a_Database.Run(() =>
            {
                if (a_Database.One<byte[]>("select Value from Keys where Name = @a_Name", new { a_Name }) is { } kept)
                    return kept;
                byte[] made = a_Make();
                a_Database.Execute("insert into Keys values (@a_Name, @made)", new { a_Name, made });
                return made;
            });

        m_KeyPair.ImportPkcs8PrivateKey(Kept("KeyPair", m_KeyPair.ExportPkcs8PrivateKey), out _);
        m_SessionKey = Encoding.ASCII.GetString(
            Kept("SessionKey", () => Encoding.ASCII.GetBytes(RandomNumberGenerator.GetHexString(32)))
        );
        SealedSessionKey = Kept("SealedSessionKey", () => SessionKey.Seal(m_KeyPair, m_SessionKey));
        PublicKey = m_KeyPair.ExportSubjectPublicKeyInfo();
    }

    public byte[] PublicKey { get; }
    public byte[] SealedSessionKey { get; }

    /// <summary>Who sends the request, by its own account.</summary>
    public (string UserId, string Password) Open(RequestHeader a_Request) => Open(a_Request, a_Request.encryptedHeader, "userId");

    /// <summary>A name and a password that came enciphered with a request.</summary>
    public (string Name, string Password) Open(RequestHeader a_Request, byte[]? a_Credentials, string a_Name)
    {
        try
        {
            byte[] text = a_Credentials ?? [];
            using JsonDocument json = JsonDocument.Parse(
                a_Request.keyRequest ? m_KeyPair.Decrypt(text, RSAEncryptionPadding.Pkcs1) : SessionKey.Cipher(m_SessionKey, text)
            );
            return (
                json.RootElement.GetProperty(a_Name).GetString() ?? "",
                json.RootElement.GetProperty("password").GetString() ?? ""
            );
        }
        catch (Exception error)
            when (error is CryptographicException or JsonException or KeyNotFoundException or InvalidOperationException)
        {
            throw new Refusal(GameErrors.NO_ACTIVE_SESSION, "The credentials cannot be read.");
        }
    }
}
