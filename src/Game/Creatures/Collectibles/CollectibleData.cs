/*
 * Holds the uncollected items by era and converts them to and from the save. Writing puts the
 * total count first, then each record: era, type, position and the fields of its subclass. The
 * CollectibleData constructor reads the same sequence back, so a change to either side must be
 * matched in the other.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Saved as a number, so the order matters: None is 0, Tome 1 and Currency 2. Inserting a member
/// before these would change the meaning of existing saves.
/// </summary>
public enum CollectibleType
{
    None,
    Tome,
    Currency,
}

/// <summary>An item that lies on an island until the child taps it.</summary>
public abstract class SingleCollectibleData(Era a_Age, CollectibleType a_Type, Vector3 a_Position)
{
    public Era Age { get; } = a_Age;
    public CollectibleType CollectibleType { get; } = a_Type;
    public Vector3 Position { get; } = a_Position;

    public virtual void Serialize(EngineSerializer a_Writer)
    {
        a_Writer.Serialize(Age.ToString());
        a_Writer.Serialize((int)CollectibleType);
        a_Writer.Serialize(Position);
    }
}

/// <summary>A pouch with coins.</summary>
public sealed class SingleCollectibleLootData(Era a_Age, Vector3 a_Position, string a_CurrencyType, int a_CurrencyValue)
    : SingleCollectibleData(a_Age, CollectibleType.Currency, a_Position)
{
    public string CurrencyType { get; } = a_CurrencyType;
    public int CurrencyValue { get; } = a_CurrencyValue;

    public override void Serialize(EngineSerializer a_Writer)
    {
        // The shared fields go first, because the reader needs the type to know which fields
        // follow.
        base.Serialize(a_Writer);
        a_Writer.Serialize(CurrencyType);
        a_Writer.Serialize(CurrencyValue);
    }
}

public sealed class SingleCollectibleTomeData(Era a_Age, Vector3 a_Position, string a_TomeID)
    : SingleCollectibleData(a_Age, CollectibleType.Tome, a_Position)
{
    public string TomeID { get; } = a_TomeID;

    public override void Serialize(EngineSerializer a_Writer)
    {
        base.Serialize(a_Writer);
        a_Writer.Serialize(TomeID);
    }
}

/// <summary>The uncollected items on a player's islands.</summary>
public sealed class CollectibleData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_ERAS = 26;

    public OrderedDictionary<Era, List<SingleCollectibleData>> m_CollectiblesDataDict { get; } = [];

    public CollectibleData(EngineSerializer? a_Reader, int a_Version)
    {
        // Without a reader the count is 0 and the collection stays empty.
        for (int left = a_Reader?.DeserializeCount() ?? 0; left > 0; left--)
        {
            // Records before version 26 hold no era, so reading one would consume the bytes of the
            // type. Version 25 yields StoneAge unread, while version 26 reads a name. A name that
            // is not a valid era gives the enum's default value.
            Era age =
                a_Version < FIRST_VERSION_WITH_ERAS
                    ? Era.StoneAge
                    : EnumValidationHelper.ValidEras.GetValueOrDefault(a_Reader!.DeserializeString());
            CollectibleType type = (CollectibleType)a_Reader!.DeserializeInt();
            if (type is not (CollectibleType.Tome or CollectibleType.Currency))
            {
                // The length of an unknown record is unknown too, so the records after it cannot be read.
                Log.Error($"Invalid collectible type detected during deserialisation! Type value is [{(int)type}]");
                // Records read before this one are kept.
                return;
            }
            Vector3 position = a_Reader.DeserializeVector3();
            // Arguments are evaluated from left to right, so the currency type is read before its
            // value, as Serialize writes them.
            SingleCollectibleData found =
                type == CollectibleType.Tome
                    ? new SingleCollectibleTomeData(age, position, a_Reader.DeserializeString())
                    : new SingleCollectibleLootData(age, position, a_Reader.DeserializeString(), a_Reader.DeserializeInt());
            // Tested only after the whole record is read, so that the reader stands at the next
            // record even when this one is dropped.
            if (age != Era.None)
                m_CollectiblesDataDict.OfEra(age).Add(found);
        }
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        // One total for all eras: two items in one era and one in another write 3. The era itself
        // is stored in each record.
        writer.Serialize(m_CollectiblesDataDict.Values.Sum(a_Collectibles => a_Collectibles.Count));
        foreach (SingleCollectibleData collectible in m_CollectiblesDataDict.Values.SelectMany(a_Collectibles => a_Collectibles))
            collectible.Serialize(writer);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public CollectibleData CollectiblesData
    {
        get => Read(SaveDataType.Collectibles, static (a_Reader, a_Version) => new CollectibleData(a_Reader, a_Version));
        set => Store(SaveDataType.Collectibles, value);
    }
}
