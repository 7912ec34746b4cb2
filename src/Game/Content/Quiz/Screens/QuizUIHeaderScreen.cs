/*
 * Holds the heading's text and switches its parent object on and off. Closing the screen also
 * hides that parent, so ShowHeader is needed to bring it back.
 */
namespace Pobbles.Game;

/// <summary>The heading above the question.</summary>
public sealed class QuizUIHeaderScreen : QuizUIScreenBase
{
    SceneObject m_HeaderParent;
    Text m_HeaderHeading;

    public string GetHeaderText() => m_HeaderHeading.Value;

    /// <summary>
    /// Changes only the text; a hidden heading stays hidden.
    /// </summary>
    public void SetHeaderText(string a_Text)
    {
        Log.Info($"SetHeaderText({a_Text})");
        m_HeaderHeading.Value = a_Text;
    }

    public void ShowHeader()
    {
        Log.Info("Show Header!");
        m_HeaderParent.SetActive(true);
    }

    public void HideHeader()
    {
        Log.Info("Hide Header!");
        m_HeaderParent.SetActive(false);
    }

    public override void Close()
    {
        base.Close();
        HideHeader();
    }
}
