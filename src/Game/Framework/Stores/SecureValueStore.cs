using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Remembered values that cannot be read in the preferences: the key is kept as its digest, the value enciphered behind a
/// mark by which a value that was changed from outside is recognised.
/// </summary>
public static class SecureValueStore
{
    // Every stored value begins with it, so another one would make them all read as changed.
    const string ENCRYPTION_PREFIX = "PBL1:";

    sealed class Enciphered : TextValueStore
    {
        public override void SetFloat(string a_Key, float a_Value) =>
            SetString(a_Key, a_Value.ToString("G7", CultureInfo.InvariantCulture));

        public override void SetString(string a_Key, string a_Value) =>
            LocalValueStore.SetString(HashString(a_Key), EncryptValueStoreValue(a_Value));

        public override string GetString(string a_Key, string a_Default = "") =>
            HasKey(a_Key) ? DecryptValueStoreValue(LocalValueStore.GetString(HashString(a_Key))) : a_Default;

        public override bool HasKey(string a_Key) => LocalValueStore.HasKey(HashString(a_Key));

        public override void DeleteKey(string a_Key) => LocalValueStore.DeleteKey(HashString(a_Key));

        public override void DeleteAll() => LocalValueStore.DeleteAll();

        public override void Save() => LocalValueStore.Save();
    }

    /// <summary>The same values for whoever works with any store.</summary>
    public static IValueStore ValueStore { get; } = new Enciphered();

    public static void SetString(string a_Key, string a_Value) => ValueStore.SetString(a_Key, a_Value);

    public static void SetInt(string a_Key, int a_Value) => ValueStore.SetInt(a_Key, a_Value);

    public static void SetFloat(string a_Key, float a_Value) => ValueStore.SetFloat(a_Key, a_Value);

    /// <summary>The default when nothing is stored; empty text when the stored value was changed from outside.</summary>
    [return: NotNullIfNotNull(nameof(a_Default))]
    public static string? GetString(string a_Key, string? a_Default = "") =>
        HasKey(a_Key) ? ValueStore.GetString(a_Key) : a_Default;

    public static int GetInt(string a_Key, int a_Default = 0) => ValueStore.GetInt(a_Key, a_Default);

    public static float GetFloat(string a_Key, float a_Default = 0) => ValueStore.GetFloat(a_Key, a_Default);

    public static bool HasKey(string a_Key) => ValueStore.HasKey(a_Key);

    public static void DeleteKey(string a_Key) => ValueStore.DeleteKey(a_Key);

    /// <summary>Enciphers without the mark, for values that are kept elsewhere. Equal texts give equal results.</summary>
    public static string Encrypt(string a_Text)
    {
        try
        {
            using TripleDES cipher = CreateCipher();
            return Convert.ToBase64String(cipher.EncryptEcb(Encoding.UTF8.GetBytes(a_Text), PaddingMode.PKCS7));
        }
        catch (CryptographicException error)
        {
            Log.Warning($"Error encrypting string. Error:\n{error}");
            return "";
        }
    }

    /// <summary>Empty when the text was not enciphered here.</summary>
    public static string Decrypt(string a_Cipher)
    {
        try
        {
            using TripleDES cipher = CreateCipher();
            return Encoding.UTF8.GetString(cipher.DecryptEcb(Convert.FromBase64String(a_Cipher), PaddingMode.PKCS7));
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            // Without the text: whoever has the program could read it.
            Log.Warning($"Error decrypting string. Error:\n{error}");
            return "";
        }
    }

    public static string EncryptValueStoreValue(string a_Value) => Encrypt(ENCRYPTION_PREFIX + a_Value);

    public static string DecryptValueStoreValue(string a_Stored)
    {
        string text = Decrypt(a_Stored);
        if (text.StartsWith(ENCRYPTION_PREFIX, StringComparison.Ordinal))
            return text[ENCRYPTION_PREFIX.Length..];
        Log.Error("ValueStore value does not start with the correct prefix! Was probably modified externally!");
        return "";
    }

    /// <summary>The name under which a key is kept.</summary>
    public static string HashString(string a_Text) => Convert.ToBase64String(HashStringToByte(a_Text));

    static byte[] HashStringToByte(string a_Text) => MD5.HashData(Encoding.UTF8.GetBytes(a_Text));

    static TripleDES CreateCipher()
    {
        TripleDES cipher = TripleDES.Create();
        // Two keys, the first used again as the third: not every system's cipher does that by itself.
        byte[] keys = HashStringToByte(Deployment.StorePassphrase);
        cipher.Key = [.. keys, .. keys[..8]];
        return cipher;
    }
}
