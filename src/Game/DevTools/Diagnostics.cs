using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>When opened, logs every distinct text of the loaded scenes and where it first occurs, as material for translators.</summary>
public sealed partial class LocalizationManager : UIPopup<LocalizationManager>
{
    public override void Open()
    {
        Log.Info("Open");
        Text[] texts =
        [
            .. Scenes.FindAll<Text>(true).Where(a_Text => Word().IsMatch(a_Text.Value)).DistinctBy(a_Text => a_Text.Value),
        ];
        Log.Info(string.Concat(texts.Select(a_Text => a_Text.Value + "\n")));
        Log.Info(string.Concat(texts.Select(a_Text => getObjectResidePath(a_Text.Owner) + "\n")));
        m_UIGroup.Open();
    }

    public override void Close()
    {
        Log.Info("Close");
        m_UIGroup.Close();
    }

    /// <summary>There are no translations yet, so the sentence is returned unchanged.</summary>
    public static string localize(string a_Sentence) => a_Sentence;

    public static string getObjectResidePath(SceneObject a_Object) =>
        a_Object.Parent == null ? a_Object.Name : $"{getObjectResidePath(a_Object.Parent)}->{a_Object.Name}";

    [GeneratedRegex("[a-z|A-Z]{2,}")]
    private static partial Regex Word();
}

/// <summary>Shows a texture for inspection, across scene loads. The instance created last is used.</summary>
public sealed class SSTestCamera : Component
{
    static SSTestCamera? s_Instance;

    RawImage m_SSRenderer;

    protected override void OnCreated()
    {
        s_Instance = this;
        Owner.KeepAcrossScenes = true;
    }

    public static void SetSSTexture(Texture a_Texture)
    {
        if (s_Instance.IsAlive())
            s_Instance.m_SSRenderer.Texture = a_Texture;
    }

    static SSTestCamera() => Statics.OnReset(() => s_Instance = null);
}

/// <summary>Logs errors for as long as its object, which is due for deletion, is still in a scene.</summary>
public sealed class DeprecatedGameobject : Component
{
    [Authored]
    bool m_ReportOnStart = true;

    [Authored]
    bool m_ReportOnUpdate = true;

    protected override void OnFirstFrame()
    {
        if (m_ReportOnStart)
            WriteLogMessage();
    }

    protected override void OnFrame()
    {
        if (m_ReportOnUpdate)
            WriteLogMessage();
    }

    public void WriteLogMessage() =>
        Log.Error($"[{Owner.Name}] This gameobject has been deprecated and is marked for deletion!", Owner);
}
