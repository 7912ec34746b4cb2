/*
 * Keeps story progress as a bit array indexed by the numeric value of EProgressionPoint. Reads go
 * straight to the array, while each change passes through Set, which also hands the whole record
 * to the local player's save. The constructor makes the array long enough for every valid index,
 * and HasBit keeps all other values away from it.
 */
using System.Collections;

namespace Pobbles.Game;

/// <summary>The save section that holds one bit per completed <see cref="EProgressionPoint"/>.</summary>
public sealed class ProgressionPointData : BaseSerializedData
{
    /// <summary>
    /// Saved bits are found by enum value, so renumbering existing points would give their progress
    /// to others. Last is the count and has no bit of its own.
    /// </summary>
    const int COUNT = (int)EProgressionPoint.Last;

    readonly BitArray m_ProgressionpointProgress;

    public ProgressionPointData(EngineSerializer? a_Reader)
    {
        // Without saved data every point starts out as not completed.
        m_ProgressionpointProgress = a_Reader?.DeserializeBitArray() ?? new(COUNT);
        // A longer array is kept whole, so its extra bits are written back on the next save.
        if (m_ProgressionpointProgress.Length >= COUNT)
            return;
        Log.Warning(
            "The length of the deserialized bit array for Progression Points is less than the total number of progression points "
                + "that exist. Going to resize the bit array to be the correct size..."
        );
        // Lengthening keeps the old bits and adds false ones, so points new to this save are
        // pending.
        m_ProgressionpointProgress.Length = COUNT;
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_ProgressionpointProgress);
        return writer;
    }

    /// <summary>
    /// A value outside the range reads as not completed instead of throwing.
    /// </summary>
    public bool IsProgressionPointCompleted(EProgressionPoint a_Point) =>
        HasBit(a_Point) && m_ProgressionpointProgress[(int)a_Point];

    /// <summary>Also stores the record in the local player's save.</summary>
    public void SetProgressionPointAsCompleted(EProgressionPoint a_Point) => Set(a_Point, true);

    /// <summary>Also stores the record in the local player's save.</summary>
    public void SetProgressionPointAsIncomplete(EProgressionPoint a_Point) => Set(a_Point, false);

    static bool HasBit(EProgressionPoint a_Point) => (int)a_Point is >= 0 and < COUNT;

    void Set(EProgressionPoint a_Point, bool a_IsCompleted)
    {
        // A value without a bit is ignored, and nothing is stored.
        if (!HasBit(a_Point))
            return;
        m_ProgressionpointProgress[(int)a_Point] = a_IsCompleted;
        Log.Info("Saving progression point data");
        ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData = this;
    }
}

public sealed partial class ServerSaveDataManager
{
    public ProgressionPointData ProgressionPointData
    {
        get => Read(SaveDataType.ProgressionPoints, static (a_Reader, _) => new ProgressionPointData(a_Reader));
        set => Store(SaveDataType.ProgressionPoints, value);
    }
}
