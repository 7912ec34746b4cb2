using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Pobbles.GameNet;

namespace Pobbles.Servers;

/// <summary>
/// The server's RSA key pair and its session key, both created on the first start. All clients share one session key, because
/// a header does not identify its sender until it has been decrypted.
/// </summary>
sealed class GameServerKeys
{
    const int KEY_BITS = 2048;

    readonly RSA m_KeyPair = RSA.Create(KEY_BITS);
    readonly string m_SessionKey;

    public GameServerKeys(GameDatabase a_Database)
    {
        byte[] LoadOrCreate(string a_Name, Func<byte[]> a_Make) =>
            a_Database.Run(() =>
            {
                if (a_Database.One<byte[]>("select Value from Keys where Name = @a_Name", new { a_Name }) is { } stored)
                    return stored;
                byte[] made = a_Make();
                a_Database.Execute("insert into Keys values (@a_Name, @made)", new { a_Name, made });
                return made;
            });

        try
        {
            m_KeyPair.ImportPkcs8PrivateKey(LoadOrCreate("KeyPair", m_KeyPair.ExportPkcs8PrivateKey), out _);
        }
        catch (CryptographicException error)
        {
            throw a_Database.Damaged(error);
        }
        m_SessionKey = Encoding.ASCII.GetString(
            LoadOrCreate("SessionKey", () => Encoding.ASCII.GetBytes(RandomNumberGenerator.GetHexString(32)))
        );
        SealedSessionKey = LoadOrCreate("SealedSessionKey", () => SessionKey.Seal(m_KeyPair, m_SessionKey));
        PublicKey = m_KeyPair.ExportSubjectPublicKeyInfo();
    }

    public byte[] PublicKey { get; }
    public byte[] SealedSessionKey { get; }

    /// <summary>Decrypts the credentials in the request's header. They are not verified here.</summary>
    public (string UserId, string Password) Open(RequestHeader a_Request) => Open(a_Request, a_Request.encryptedHeader, "userId");

    /// <summary>Decrypts a name and a password. <paramref name="a_Name"/> is the JSON property that holds the name.</summary>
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
