using System.Security.Cryptography;
using System.Text;
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>Who asks: the credentials that every request carries, enciphered.</summary>
public sealed partial class ServerManager
{
    const string APP_ID = "SCOLA";

    /// <summary>A key belongs to the server that issued it. Replaced as a whole, by whichever thread reads an answer.</summary>
    sealed record IssuedKey(string Key, byte[] Server);

    static IssuedKey? s_SessionKey;

    public static string m_CurrentUserID { get; set; } = "";
    public static string m_CurrentPassword { get; set; } = "";

    /// <summary>All accounts of the game server share this password; the learning server has checked the player's own.</summary>
    public static string DEFAULT_PASSWORD => Deployment.GameServerPassword;

    static RequestHeader BuildRequestHeader(RequestHeader.Operation a_Operation)
    {
        byte[] credentials = Encoding.ASCII.GetBytes(
            MiniJSON.jsonEncode(
                new Dictionary<string, object?>
                {
                    ["userId"] = m_CurrentUserID,
                    ["password"] = m_CurrentPassword,
                    ["deviceId"] = "0000",
                    ["deviceVersion"] = "XXXX",
                    ["deviceFirmware"] = "0.1",
                    ["platform"] = "Android",
                    ["appVersion"] = "0.1",
                    ["protocolVersion"] = 1,
                }
            )!
        );
        byte[] enciphered = Encipher(credentials, out bool hasKey);
        return new RequestHeader
        {
            operation = a_Operation,
            appId = APP_ID,
            keyRequest = !hasKey,
            encryptedHeader = enciphered,
        };
    }

    /// <summary>Under the session key, or the server's public key while there is none.</summary>
    static byte[] Encipher(byte[] a_Bytes, out bool a_HasKey)
    {
        IssuedKey? session = s_SessionKey;
        a_HasKey = session?.Server == Deployment.GameServerKey;
        if (a_HasKey)
            return SessionKey.Cipher(session!.Key, a_Bytes);
        using RSA key = RSA.Create();
        key.ImportSubjectPublicKeyInfo(Deployment.GameServerKey, out _);
        return key.Encrypt(a_Bytes, RSAEncryptionPadding.Pkcs1);
    }

    static void TakeSessionKey(ResponseHeader a_Answer)
    {
        if (a_Answer.key != null)
            s_SessionKey = new IssuedKey(SessionKey.Open(Deployment.GameServerKey, a_Answer.key), Deployment.GameServerKey);
    }
}
