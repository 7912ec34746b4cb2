namespace Pobbles.Gallery;

/// <summary>Something that the gallery can open by name. The gallery finds every subclass by itself.</summary>
abstract class Exhibit
{
    /// <summary>The class name, unless the class offers several views.</summary>
    public virtual IEnumerable<string> Names => [GetType().Name];

    /// <summary>If two exhibits offer the same name, the one with the lower order is opened.</summary>
    public virtual int Order => 0;

    public abstract void Open(string a_Name);
}

/// <summary>An exhibit does not exist, or one of its steps failed.</summary>
sealed class ExhibitException(string a_Message) : Exception(a_Message);
