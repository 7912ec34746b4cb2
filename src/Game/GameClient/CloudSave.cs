using System.Buffers.Binary;

namespace Pobbles.Game;

/// <summary>
/// A player's whole state as it travels: a byte that names the compression, then the compressed stream of the save's
/// version, its owner, the version of each section and the sections.
/// </summary>
public sealed class CloudSave
{
    public const int SERVER_SAVE_DATA_VERSION = 43;
    public const byte SERVER_SAVE_COMPRESSION_ID = 1;

    const int SECTIONS = (int)SaveDataType.GlimraData + 1;
    const int FIRST_VERSION_WITH_OWNER = 32;
    const int FIRST_LATER_SECTION = (int)SaveDataType.TutorialData;

    public int Version { get; private init; } = SERVER_SAVE_DATA_VERSION;

    /// <summary>The enciphered user name of the player whose island this is; empty in old saves.</summary>
    public string OwnerStamp { get; set; } = "";

    public bool NamesOwner => Version >= FIRST_VERSION_WITH_OWNER;

    public int[] Versions { get; } = new int[SECTIONS];
    public byte[]?[] Sections { get; } = new byte[]?[SECTIONS];

    public CloudSave() => Array.Fill(Versions, SERVER_SAVE_DATA_VERSION);

    /// <summary>
    /// No save, and the mark that the server keeps for a deleted island, stand for a new game. An empty file does not: it
    /// is a download that went wrong, and a new game in its place would replace the island.
    /// </summary>
    public static bool IsNewGame(byte[]? a_Blob) => a_Blob is null or [Constants.EMPTY_SAVE_BYTE];

    public byte[] Encode()
    {
        EngineSerializer stream = new();
        stream.Serialize(SERVER_SAVE_DATA_VERSION);
        stream.Serialize(OwnerStamp);
        stream.Serialize(SECTIONS);
        foreach (int version in Versions)
            stream.Serialize(version);
        foreach (byte[]? section in Sections)
            stream.Serialize(section);
        return [SERVER_SAVE_COMPRESSION_ID, .. HelperFunctions.Compress(stream.ByteArray)];
    }

    /// <summary>Reads a save that anybody may have made up; what is wrong with it is an <see cref="InvalidDataException"/>.</summary>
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
            throw new InvalidDataException("The save is not as long as it says.");

        EngineSerializer stream = new(bytes);
        int version = stream.DeserializeInt();
        if (version > SERVER_SAVE_DATA_VERSION)
        {
            throw new ServerSaveDataManagerException(
                $"Save Data global version [{version}] exceeds the app's {SERVER_SAVE_DATA_VERSION}"
            );
        }

        CloudSave save = new() { Version = version };
        if (save.NamesOwner)
            save.OwnerStamp = stream.DeserializeString();
        save.ReadVersions(stream);
        for (int section = 0; section < SECTIONS; section++)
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
        if (count is < 0 or > SECTIONS)
        {
            throw new InvalidDataException(
                $"There are too many version ints to load. Data has [{count}] but you are expecting [{SECTIONS}]."
            );
        }

        Array.Fill(Versions, Version);
        for (int section = 0; section < count; section++)
            Versions[section] = a_Stream.DeserializeInt();
    }
}

/// <summary>A save that only a newer version of the game can read.</summary>
public sealed class ServerSaveDataManagerException(string a_Message) : Exception(a_Message);
