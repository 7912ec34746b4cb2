namespace Pobbles.Game;

/// <summary>
/// Base class for the record of one save section. The constructor takes a reader at the section's first byte (null if nothing
/// was ever stored) and the version that wrote the section. Fields which that version lacks keep their defaults. Writing always
/// uses the current layout.
/// </summary>
public abstract class BaseSerializedData
{
    protected BaseSerializedData() { }

    protected BaseSerializedData(EngineSerializer? a_Reader, int a_Version) { }

    /// <summary>Returns an empty writer. Overrides append their fields to it and return it.</summary>
    public virtual EngineSerializer GetEngineSerializer() => new();
}
