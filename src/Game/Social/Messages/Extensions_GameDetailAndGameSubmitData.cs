using Pobbles.GameNet;

namespace Pobbles.Game;

public enum GameMessageType : byte
{
    Invalid,
    CollaborativeBuildingRequest,
}

/// <summary>The payload of a request for help with a building, and of the answer to it.</summary>
/// <param name="m_BuildingID">The building's unique id: its type id, a colon and its number.</param>
/// <param name="m_UpgradeLevel">The level that the building is to reach.</param>
public sealed record GameDetailData_CollaborativeBuilding(string m_BuildingID, int m_UpgradeLevel, bool m_HelpProvided);

/// <summary>
/// Reads and writes the data of the game records that players exchange: a header (version, message type, expiry) and a payload.
/// The bytes come from other players, so no reader throws.
/// </summary>
public static class Extensions_GameDetailAndGameSubmitData
{
    const ushort MESSAGING_DATA_VERSION = 1;
    const int TYPE_INDEX = 2,
        EXPIRY_INDEX = 3,
        PAYLOAD_INDEX = 11;
    const int MAX_UPGRADE_LEVEL = 3;

    /// <summary>-1 if the data is too short.</summary>
    public static int GetGameDataVersion(this GameDetail a_Record) =>
        a_Record.data is { Length: >= TYPE_INDEX } data ? PLXBitConverter.ToUInt16(data, 0) : -1;

    public static GameMessageType GetGameMessageType(this GameDetail a_Record) =>
        a_Record.data is { Length: >= EXPIRY_INDEX } data ? (GameMessageType)data[TYPE_INDEX] : GameMessageType.Invalid;

    /// <summary>The minimum date if the data is too short or holds no valid date.</summary>
    public static DateTime GetGameExpireDate(this GameDetail a_Record)
    {
        if (a_Record.data is not { Length: >= PAYLOAD_INDEX } data)
            return DateTime.MinValue;
        try
        {
            return new EngineSerializer(data, EXPIRY_INDEX).DeserializeDateTime();
        }
        catch (InvalidDataException)
        {
            return DateTime.MinValue;
        }
    }

    /// <summary>Null if the record is of another type or cannot be read.</summary>
    public static GameDetailData_CollaborativeBuilding? GetDeserialisedData(this GameDetail a_Record)
    {
        if (a_Record.data is not { Length: > PAYLOAD_INDEX } data)
            return null;
        if (a_Record.GetGameMessageType() != GameMessageType.CollaborativeBuildingRequest)
            return null;
        if (a_Record.GetGameDataVersion() == 0)
            return new("", -1, false);
        try
        {
            EngineSerializer reader = new(data, PAYLOAD_INDEX);
            return new(reader.DeserializeString(), reader.DeserializeInt(), reader.DeserializeBool());
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"Unable to deserialise bytes as GameDetailData_CollaborativeBuilding. Error:\n{error.Message}");
            return null;
        }
    }

    /// <summary>Returns false, and leaves the record alone, if the building id is empty or the level is not 1 to 3.</summary>
    public static bool SetCollaborativeBuildingData(
        this GameSubmitData a_Record,
        DateTime a_Expiry,
        GameDetailData_CollaborativeBuilding a_Payload
    )
    {
        if (a_Payload.m_BuildingID == "" || a_Payload.m_UpgradeLevel is < 1 or > MAX_UPGRADE_LEVEL)
            return false;
        EngineSerializer writer = new();
        writer.Serialize(MESSAGING_DATA_VERSION);
        writer.Serialize((byte)GameMessageType.CollaborativeBuildingRequest);
        writer.Serialize(a_Expiry);
        writer.Serialize(a_Payload.m_BuildingID);
        writer.Serialize(a_Payload.m_UpgradeLevel);
        writer.Serialize(a_Payload.m_HelpProvided);
        a_Record.gameData = writer.ByteArray;
        return true;
    }
}
