namespace Pobbles.Game;

/// <summary>
/// One section of the save as a record. It is built from a reader at the section's first byte, or none when nothing was
/// ever stored, and from the version under which the section was written; it reads what that version holds and keeps its
/// defaults for the rest. It always writes the present layout.
/// </summary>
public abstract class BaseSerializedData
{
    protected BaseSerializedData() { }

    protected BaseSerializedData(EngineSerializer? a_Reader, int a_Version) { }

    /// <summary>An override takes the empty writer from here, appends its fields and hands it on.</summary>
    public virtual EngineSerializer GetEngineSerializer() => new();
}
