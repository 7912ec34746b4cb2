namespace Pobbles.Desktop;

/// <summary>Uploads shapes when they are first drawn, and unloads those that are no longer drawn.</summary>
sealed class MeshCache
{
    sealed class Entry(GpuMesh[] a_Meshes)
    {
        public readonly GpuMesh[] Meshes = a_Meshes;
        public bool IsUsed;
    }

    readonly record struct Key(Shape Shape, uint Parts, int Copies);

    readonly Dictionary<Key, Entry> m_Entries = [];

    /// <summary>The parts whose bits are set. Each vertex carries the index of its part.</summary>
    public GpuMesh[] Parts(Shape a_Shape, uint a_Parts) => Find(new(a_Shape, a_Parts, 1));

    /// <summary>Copies of the whole shape. Each vertex carries the index of its copy.</summary>
    public GpuMesh[] Copies(Shape a_Shape, int a_Count) => Find(new(a_Shape, a_Shape.AtRest, a_Count));

    GpuMesh[] Find(Key a_Key)
    {
        if (!m_Entries.TryGetValue(a_Key, out Entry? entry))
            m_Entries[a_Key] = entry = new(Upload(a_Key));
        entry.IsUsed = true;
        return entry.Meshes;
    }

    static GpuMesh[] Upload(Key a_Key)
    {
        IEnumerable<(int Index, MeshData Mesh)> parts = a_Key
            .Shape.Parts.Select(a_Part => a_Part.Mesh)
            .Index()
            .Where(a_Part => (a_Key.Parts >> a_Part.Index & 1) != 0);
        if (a_Key.Copies == 1)
            return GpuMesh.Join(parts);
        return GpuMesh.Join(
            Enumerable.Range(0, a_Key.Copies).SelectMany(a_Copy => parts.Select(a_Part => (a_Copy, a_Part.Mesh)))
        );
    }

    /// <summary>Unloads what has not been drawn since the last call, except for the given shapes.</summary>
    public void Sweep(HashSet<Shape> a_Keep)
    {
        foreach ((Key key, Entry entry) in m_Entries)
        {
            if (!entry.IsUsed && !a_Keep.Contains(key.Shape))
                Unload(key);
            entry.IsUsed = false;
        }
    }

    public void Clear()
    {
        foreach (Key key in m_Entries.Keys)
            Unload(key);
    }

    void Unload(Key a_Key)
    {
        m_Entries.Remove(a_Key, out Entry? entry);
        foreach (GpuMesh mesh in entry!.Meshes)
            mesh.Dispose();
    }
}
