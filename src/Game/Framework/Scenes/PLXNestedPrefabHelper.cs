/*
 * Holds a table of named, coloured layers keyed by GUID, filled from a JSON resource when Instance
 * is first read and kept from then on. The constructor checks that the version and layer keys
 * exist before it reads entries; if the file or either key is missing, only the default layer
 * remains.
 */
namespace Pobbles.Game;

/// <summary>The layers by which scene-editing tools group nested templates.</summary>
[ProcessWide]
public sealed class PLXNestedPrefabHelper
{
    public const string SAVE_PATH = "PLXNestedPrefab/Settings/";
    public const string LAYERS_FILE_NAME = "Layers";
    public const int LAYER_FILE_VERSION = 1;

    public sealed record PLXNestedPrefabLayer(Colour color, string name = "Default", bool isVisible = true);

    public static PLXNestedPrefabHelper Instance => field ??= new(plxResources.Load<string>(SAVE_PATH + LAYERS_FILE_NAME));

    /// <summary>
    /// Starts with a red layer under Guid.Empty; a file entry with that GUID replaces it.
    /// </summary>
    public Dictionary<Guid, PLXNestedPrefabLayer> m_Layers { get; } = new() { [Guid.Empty] = new(new Colour(255, 0, 0)) };

    /// <param name="a_Settings">The JSON text of the layers file, or null if there is none.</param>
    internal PLXNestedPrefabHelper(string? a_Settings)
    {
        if (a_Settings == null)
            return;
        if (a_Settings.FromJSON() is not ReplyObject settings || !settings.ContainsKey("Version"))
        {
            Log.Error("Cannot load PLX Nested Prefab layers. Version is missing from layer settings file!");
            return;
        }
        if (!settings.ContainsKey("Layers"))
        {
            Log.Error("Cannot load PLX Nested Prefab layers. Layers are missing in dictionary!");
            return;
        }
        foreach (ReplyObject layer in settings.NeededArray("Layers").OfType<ReplyObject>())
        {
            // The colour is packed as 0xRRGGBB, and each byte cast keeps the low eight bits:
            // 0xFF8000 gives 255, 128, 0. A missing colour gives black.
            int rgb = layer.Optional("color", 0);
            m_Layers[Guid.Parse(layer.Text("guid"))] = new(
                new Colour((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb),
                layer.Text("name")
            );
        }
        Log.Info("Finished loading PLX Nested Prefab Layers file");
    }
}
