/*
 * Parses a guided lesson from XML, downloads its page images and tracks which page is showing. The
 * constructor reads the sections, DownloadAllTextures then fills the image cache, and GetImage
 * serves from that cache alone. The current page results from two independent values, the section
 * number and the choice of question or answer page. ReleaseImages empties the cache, after which
 * the lesson no longer counts as downloaded.
 */
using System.Collections;
using System.Globalization;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>A box to type into, in page units from the top left of the page.</summary>
public sealed record ScolaGLInput(float x, float y, float w, float h)
{
    /// <summary>
    /// Holds the child's text while the screen destroys and recreates its fields.
    /// </summary>
    public string userInputStr { get; set; } = "";
}

/// <param name="imgURL">The image's name, relative to the document.</param>
public sealed record ScolaGLPage(string imgURL, ScolaGLInput[] inputs);

/// <summary>A question page followed by its answer page.</summary>
public sealed record ScolaGLSection(ScolaGLPage[] Pages);

/// <summary>A guided lesson: its sections of page images, and the page that the child is on.</summary>
public sealed class ScolaGL : ScolaContentBase
{
    public const int PAGE_TEXTURE_WIDTH = 800;
    public const int PAGE_TEXTURE_HEIGHT = 560;

    readonly List<ScolaGLSection> m_Sections = [];
    readonly Dictionary<string, Texture> m_LoadedImages = [];
    /// <summary>
    /// 0 for the question page, 1 for the answer page. It applies to whichever section is current.
    /// </summary>
    int m_Page;

    /// <summary>Throws <see cref="InvalidDataException"/> if the document is unreadable or has no pages.</summary>
    public ScolaGL(string a_Document, string a_Id, string a_RemoteURL)
        : base(a_RemoteURL, a_Id)
    {
        foreach (XElement section in QuestionXml.Parse(a_Document).Descendants("section"))
        {
            ScolaGLPage[] pages = [.. section.Elements("page").Select(ReadPage)];
            // A wrong count is logged but tolerated: a single page serves as both question and
            // answer, and pages after the second are never shown.
            if (pages.Length != 2)
                Log.Error("Guided Learning section does not contain 2 pages!");
            // Skipping empty sections guarantees that currentPage finds at least one page in each.
            if (pages.Length > 0)
                m_Sections.Add(new(pages));
        }
        // At least one section must exist, or currentPage would have nothing to index and the
        // section arithmetic would divide by zero.
        if (m_Sections.Count == 0)
            throw new InvalidDataException("The lesson has no pages.");
    }

    public int currentSectionNumber { get; private set; }
    public int totalSections => m_Sections.Count;

    /// <summary>A section without an answer page keeps showing its question page.</summary>
    public ScolaGLPage currentPage
    {
        get
        {
            ScolaGLPage[] pages = m_Sections[currentSectionNumber].Pages;
            // With one page and answers on, Min(1, 0) gives 0, the question page.
            return pages[Math.Min(m_Page, pages.Length - 1)];
        }
    }

    /// <summary>
    /// Pages may share an image. Without Distinct, the repeated name would make ToDictionary throw
    /// in Download.
    /// </summary>
    IEnumerable<string> ImageNames =>
        m_Sections.SelectMany(a_Section => a_Section.Pages).Select(a_Page => a_Page.imgURL).Distinct();

    /// <summary>
    /// Wraps from the last section to the first: with 3 sections, 2 becomes 3 % 3 = 0.
    /// </summary>
    public void NextSection() => currentSectionNumber = (currentSectionNumber + 1) % totalSections;

    /// <summary>
    /// Adding the total keeps the number from going negative: with 3 sections, 0 becomes (0 + 3 -
    /// 1) % 3 = 2.
    /// </summary>
    public void PrevSection() => currentSectionNumber = (currentSectionNumber + totalSections - 1) % totalSections;

    public void ShowAnswers() => m_Page = 1;

    public void HideAnswers() => m_Page = 0;

    /// <summary>
    /// Checks the cache rather than a flag, so it turns false again once ReleaseImages has run.
    /// </summary>
    public bool HasDownloadedAllTextures() => ImageNames.All(m_LoadedImages.ContainsKey);

    /// <summary>Downloads all page images side by side, and calls back once with whether all of them arrived.</summary>
    public void DownloadAllTextures(Action<bool> a_Callback) =>
        StaticBehaviourEvents.Instance?.StartRoutine(Download(a_Callback));

    public Texture? GetImage(string a_Name)
    {
        if (m_LoadedImages.TryGetValue(a_Name, out Texture? image))
            return image;
        Log.Error(
            $"ScolaGL does not contain image for URL: [{a_Name}]. "
                + "Make sure to call DownloadAllTextures() function before trying to get image contents."
        );
        return null;
    }

    public void ReleaseImages()
    {
        foreach (Texture image in m_LoadedImages.Values)
            image.Dispose();
        // Clearing keeps GetImage from handing out disposed textures and makes a repeated release
        // do nothing.
        m_LoadedImages.Clear();
    }

    IEnumerator Download(Action<bool> a_Callback)
    {
        // ToDictionary creates every request before the first wait, which is what lets the
        // downloads overlap. The loop then only collects them in turn.
        Dictionary<string, WebRequest> requests = ImageNames.ToDictionary(a_Name => a_Name, RequestImage);
        foreach ((string name, WebRequest request) in requests)
        {
            yield return request;
            // Bytes that arrive but cannot be decoded count as a failure, just like a failed
            // request.
            Texture? image = request.Error == null ? Texture.Decode(request.Bytes) : null;
            if (image == null)
            {
                Log.Error($"Error downloading texture from {AddressOf(name)}. Error = [ {request.Error ?? "Not an image"} ]");
                a_Callback(false);
                // The first failure ends the routine, so the callback cannot run a second time.
                // Images stored before it stay cached until ReleaseImages.
                yield break;
            }
            m_LoadedImages[name] = image;
        }
        a_Callback(true);
    }

    WebRequest RequestImage(string a_Name)
    {
        Log.Info("ScolaGL: Downloading texture from " + AddressOf(a_Name));
        return WebRequest.Get(AddressOf(a_Name));
    }

    /// <summary>
    /// The name is appended directly, with no separator added, so the base URL has to end where the
    /// name begins. Only spaces are escaped.
    /// </summary>
    string AddressOf(string a_ImageName) => url + a_ImageName.Replace(" ", "%20");

    static ScolaGLPage ReadPage(XElement a_Page) => new(a_Page.Value("img"), [.. a_Page.Elements("input").Select(ReadInput)]);

    static ScolaGLInput ReadInput(XElement a_Input) =>
        new(Number(a_Input, "x"), Number(a_Input, "y"), Number(a_Input, "w"), Number(a_Input, "h"));

    /// <summary>
    /// The invariant culture reads "2.5" alike on every device, even where the decimal sign is a
    /// comma. Infinity and NaN parse as floats but would give unusable anchors, so they are
    /// rejected too. The exception leaves through the constructor, and GuidedLearningContent
    /// reports it as a failed download.
    /// </summary>
    static float Number(XElement a_Element, string a_Attribute) =>
        float.TryParse(a_Element.Value(a_Attribute), CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number
            : throw new InvalidDataException($"[{a_Attribute}] of an input box is not a number.");
}
