using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Stores values in the preferences with hashed keys and encrypted contents. A prefix inside the encrypted value detects external
/// changes.
/// </summary>
public static class SecureValueStore
{
    // Changing this prefix would invalidate all stored values.
    const string ENCRYPTION_PREFIX = "PBL1:";

    sealed class EncryptedStore : TextValueStore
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

    /// <summary>This store as an <see cref="IValueStore"/>.</summary>
    public static IValueStore ValueStore { get; } = new EncryptedStore();

    public static void SetString(string a_Key, string a_Value) => ValueStore.SetString(a_Key, a_Value);

    public static void SetInt(string a_Key, int a_Value) => ValueStore.SetInt(a_Key, a_Value);

    public static void SetFloat(string a_Key, float a_Value) => ValueStore.SetFloat(a_Key, a_Value);

    /// <summary>Returns the default if the key is missing, or an empty string if the value was modified externally.</summary>
    [return: NotNullIfNotNull(nameof(a_Default))]
    public static string? GetString(string a_Key, string? a_Default = "") =>
        HasKey(a_Key) ? ValueStore.GetString(a_Key) : a_Default;

    public static int GetInt(string a_Key, int a_Default = 0) => ValueStore.GetInt(a_Key, a_Default);

    public static float GetFloat(string a_Key, float a_Default = 0) => ValueStore.GetFloat(a_Key, a_Default);

    public static bool HasKey(string a_Key) => ValueStore.HasKey(a_Key);

    public static void DeleteKey(string a_Key) => ValueStore.DeleteKey(a_Key);

    /// <summary>Encrypts without the prefix, for values stored elsewhere. The result is deterministic.</summary>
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

    /// <summary>Empty if the text cannot be decrypted.</summary>
    public static string Decrypt(string a_Cipher)
    {
        try
        {
            using TripleDES cipher = CreateCipher();
            return Encoding.UTF8.GetString(cipher.DecryptEcb(Convert.FromBase64String(a_Cipher), PaddingMode.PKCS7));
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            // Do not log the ciphertext: anyone with the game could decrypt it.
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

    /// <summary>The hashed form under which a key is stored.</summary>
    public static string HashString(string a_Text) => Convert.ToBase64String(HashStringToByte(a_Text));

    static byte[] HashStringToByte(string a_Text) => MD5.HashData(Encoding.UTF8.GetBytes(a_Text));

    static TripleDES CreateCipher()
    {
        TripleDES cipher = TripleDES.Create();
        // Expand to 24 bytes (K1, K2, K1), because not every platform accepts a 16-byte key.
        byte[] keys = HashStringToByte(Deployment.StorePassphrase);
        cipher.Key = [.. keys, .. keys[..8]];
        return cipher;
    }
}
