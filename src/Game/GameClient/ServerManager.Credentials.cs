using System.Security.Cryptography;
using System.Text;
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>The platforms that the game server knows. The game always reports <see cref="Android"/>.</summary>
public enum ClientPlatform
{
    Ios,
    Android,
    Mac,
    Windows,
    WindowsMobile,
    Steam,
    Voucher,
    AmazonDevice,
    Baidu,
    Other,
}

/// <summary>The encrypted credentials sent with every request.</summary>
public sealed partial class ServerManager
{
    const string APP_ID = "SCOLA";

    /// <summary>
    /// A session key and the public key of the server that issued it. Immutable, because worker threads replace it.
    /// </summary>
    sealed record IssuedKey(string Key, byte[] Server);

    static IssuedKey? s_SessionKey;

    public static string m_CurrentUserID { get; set; } = "";
    public static string m_CurrentPassword { get; set; } = "";

    /// <summary>Shared by all game-server accounts. The player's own password is checked by the learning server.</summary>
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
                    ["platform"] = GetStringFromPlatform(ClientPlatform.Android),
                    ["appVersion"] = "0.1",
                    ["protocolVersion"] = 1,
                }
            )!
        );
        byte[] encrypted = Encrypt(credentials, out bool hasKey);
        return new RequestHeader
        {
            operation = a_Operation,
            appId = APP_ID,
            keyRequest = !hasKey,
            encryptedHeader = encrypted,
        };
    }

    public static string GetStringFromPlatform(ClientPlatform a_Platform) =>
        a_Platform switch
        {
            ClientPlatform.WindowsMobile => "WindowsMob",
            ClientPlatform.AmazonDevice => "Amazon",
            >= ClientPlatform.Other => "DEV",
            _ => a_Platform.ToString(),
        };

    /// <summary>Encrypts with the session key, or with the server's public key if there is no session key yet.</summary>
    static byte[] Encrypt(byte[] a_Bytes, out bool a_HasKey)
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
