using System.Buffers.Binary;

namespace Pobbles.Game;

/// <summary>
/// The save file format: one byte for the compression type, followed by the compressed save version, owner, section versions
/// and sections.
/// </summary>
public sealed class CloudSave
{
    public const int SERVER_SAVE_DATA_VERSION = 45;
    public const byte SERVER_SAVE_COMPRESSION_ID = 1;

    const int FIRST_VERSION_WITH_OWNER = 32;
    const int FIRST_LATER_SECTION = (int)SaveDataType.TutorialData;
    static readonly int s_Sections = Enum.GetValues<SaveDataType>().Length;

    public int Version { get; private init; } = SERVER_SAVE_DATA_VERSION;

    /// <summary>The owner's encrypted user name. Empty in old saves.</summary>
    public string OwnerStamp { get; set; } = "";

    public bool HasOwnerStamp => Version >= FIRST_VERSION_WITH_OWNER;

    public int[] Versions { get; } = new int[s_Sections];
    public byte[]?[] Sections { get; } = new byte[]?[s_Sections];

    public CloudSave() => Array.Fill(Versions, SERVER_SAVE_DATA_VERSION);

    /// <summary>
    /// True for null and for the marker of a deleted save. False for an empty file: that is a failed download, and starting a
    /// new game would overwrite the island.
    /// </summary>
    public static bool IsNewGame(byte[]? a_Blob) => a_Blob is null or [Constants.EMPTY_SAVE_BYTE];

    public byte[] Encode()
    {
        EngineSerializer stream = new();
        stream.Serialize(SERVER_SAVE_DATA_VERSION);
        stream.Serialize(OwnerStamp);
        stream.Serialize(s_Sections);
        foreach (int version in Versions)
            stream.Serialize(version);
        foreach (byte[]? section in Sections)
            stream.Serialize(section);
        return [SERVER_SAVE_COMPRESSION_ID, .. HelperFunctions.Compress(stream.ByteArray)];
    }

    /// <summary>Parses an untrusted save. Throws <see cref="InvalidDataException"/> if it is malformed.</summary>
    public static CloudSave Decode(byte[]? a_Blob)
    {
        if (a_Blob == null || IsNewGame(a_Blob))
            return new CloudSave();
        if (a_Blob.Length == 0)
            throw new InvalidDataException("The save is empty.");
        if (a_Blob[0] != SERVER_SAVE_COMPRESSION_ID)
            Log.Error($"Unknown compression ID of [{a_Blob[0]}]! Defaulting to LZF decompression.");
        byte[] bytes = HelperFunctions.Decompress(a_Blob[1..]);
        if (bytes.Length != BinaryPrimitives.ReadInt32LittleEndian(a_Blob.AsSpan(1)))
            throw new InvalidDataException("The save's decompressed length does not match its header.");

        EngineSerializer stream = new(bytes);
        int version = stream.DeserializeInt();
        if (version > SERVER_SAVE_DATA_VERSION)
        {
            throw new ServerSaveDataManagerException(
                $"Save Data global version [{version}] exceeds the app's {SERVER_SAVE_DATA_VERSION}"
            );
        }

        CloudSave save = new() { Version = version };
        if (save.HasOwnerStamp)
            save.OwnerStamp = stream.DeserializeString();
        save.ReadVersions(stream);
        for (int section = 0; section < s_Sections; section++)
        {
            if (section < FIRST_LATER_SECTION && stream.Index >= bytes.Length)
                throw new InvalidDataException($"The save ends before its section {(SaveDataType)section}.");
            save.Sections[section] = stream.DeserializeByteArray();
        }
        return save;
    }

    void ReadVersions(EngineSerializer a_Stream)
    {
        int count = a_Stream.DeserializeInt();
        if (count < 0 || count > s_Sections)
        {
            throw new InvalidDataException(
                $"There are too many version ints to load. Data has [{count}] but you are expecting [{s_Sections}]."
            );
        }

        Array.Fill(Versions, Version);
        for (int section = 0; section < count; section++)
            Versions[section] = a_Stream.DeserializeInt();
    }
}

/// <summary>Thrown for a save written by a newer version of the game.</summary>
public sealed class ServerSaveDataManagerException(string a_Message) : Exception(a_Message);
