/*
 * Builds the rows of the server form that create, look up, update, flag, delete, rate and list
 * game content, and a row that checks the names for an upload. ShowForm calls the three Add
 * methods once a login has succeeded. The controls write each change straight into the fields of
 * this class, and the buttons read those fields when clicked, so a request carries what the form
 * holds at that moment. Because the controls also take their starting values from the fields,
 * edits survive when the form is rebuilt. The listing request is one shared object, whose filter
 * the create and update requests send too.
 */
using Pobbles.GameNet;
using static Pobbles.GameNet.ContentListReq;

namespace Pobbles.Game;

public sealed partial class GPBTestQorin
{
    /// <summary>Resource names.</summary>
    [Authored]
    string m_ThumbnailToUpload = "",
        m_ContentToUpload = "";

    /// <summary>
    /// These hold what is typed, not the text controls, which are destroyed with their rows
    /// whenever ShowForm runs.
    /// </summary>
    string m_GameContentID = "",
        m_GameContentTitle = "",
        m_GameContentDesc = "",
        m_GameContentType = "",
        m_GameContentVideoURL = "",
        m_GameContentFlagMessage = "",
        m_RatingMessage = "";
    Visibility m_GameContentVisibility = Visibility.PRIVATE;
    /// <summary>
    /// The slider's position from 0 to 1. Requests send the rounded Rating instead.
    /// </summary>
    float m_RatingValue;
    bool m_GameContentDraft,
        m_PromoteDraftContent;

    /// <summary>The list request as edited. Its filter is also that of created and updated items.</summary>
    readonly ContentListReq m_Listing = new()
    {
        pageNumber = 1,
        pageSize = 20,
        sortOrder = SortField.CREATED_DATE,
        sortSequence = SortSequence.DESCENDING,
        filterMatch = FilterMatch.ANY,
    };

    /// <summary>
    /// Rounds to a whole number, so 0.3 gives 0 and 0.7 gives 1. Exactly 0.5 gives 0, because
    /// MathF.Round takes the even neighbour of a tie.
    /// </summary>
    int Rating => (int)MathF.Round(m_RatingValue);

    /// <summary>
    /// The first row holds the texts, the second the visibility and filter, the third the requests
    /// that use them, and the last the rating. Each section has to begin with Row, or its controls
    /// would land in the last row of the section before.
    /// </summary>
    void AddContentRequests(DeveloperForm a_Form)
    {
        a_Form.Row();
        // Get, Ratings, Update, Flag, Delete and Rate all take their target from this one field,
        // so check it before clicking Delete.
        a_Form.Field("Game Content ID:", m_GameContentID, a_Text => m_GameContentID = a_Text);
        a_Form.Field("Game Content Title:", m_GameContentTitle, a_Text => m_GameContentTitle = a_Text);
        a_Form.Field("Game Content Desc:", m_GameContentDesc, a_Text => m_GameContentDesc = a_Text);
        a_Form.Field("Game Content Type:", m_GameContentType, a_Text => m_GameContentType = a_Text);
        a_Form.Field("Game Content Video URL:", m_GameContentVideoURL, a_Text => m_GameContentVideoURL = a_Text);
        a_Form.Field("Game Content Flag Msg:", m_GameContentFlagMessage, a_Text => m_GameContentFlagMessage = a_Text);
        a_Form.Row();
        a_Form.Choice(
            m_GameContentVisibility,
            a_Value => m_GameContentVisibility = a_Value,
            ("Private", Visibility.PRIVATE),
            ("Protected", Visibility.PROTECTED),
            ("Public", Visibility.PUBLIC)
        );
        // Changing this also changes what Create and Update send, not just the listing. Text that
        // does not parse leaves the previous filter in force.
        a_Form.Number("Game Content Filter", m_Listing.filter, a_Value => m_Listing.filter = a_Value);
        // Only the list request uses the match mode. Create and Update pass the filter without it.
        a_Form.Choice(
            m_Listing.filterMatch,
            a_Value => m_Listing.filterMatch = a_Value,
            ("Exact", FilterMatch.EXACT),
            ("Any", FilterMatch.ANY),
            ("All", FilterMatch.ALL)
        );
        a_Form.Row();
        // Several IDs can be given with semicolons: "a;b" asks for a and b. Spaces are not
        // trimmed, and an empty field still yields an array with one empty ID.
        a_Form.Button("Game Content Get", () => ServerManager.GameContentGet(m_GameContentID.Split(';'), null));
        // Unlike Get, this passes the field unsplit, so "a;b" would count as a single ID.
        a_Form.Button("Game Content Ratings", () => ServerManager.GameContentRatings(m_GameContentID, 1, 20, null));
        // Takes no ID. The ID field is neither read nor filled in by creating an item.
        a_Form.Button(
            "Game Content Create",
            () =>
                ServerManager.GameContentCreate(
                    m_GameContentTitle,
                    m_GameContentDesc,
                    m_GameContentType,
                    m_GameContentVideoURL,
                    m_GameContentVisibility,
                    m_Listing.filter,
                    null
                )
        );
        // Sends the same values as Create, plus the ID. Fields left untouched are sent as well, so
        // an empty title goes out as an empty title.
        a_Form.Button(
            "Game Content Update",
            () =>
                ServerManager.GameContentUpdate(
                    m_GameContentID,
                    m_GameContentTitle,
                    m_GameContentDesc,
                    m_GameContentType,
                    m_GameContentVideoURL,
                    m_GameContentVisibility,
                    m_Listing.filter,
                    null
                )
        );
        a_Form.Button("Game Content Flag", () => ServerManager.GameContentFlag(m_GameContentID, m_GameContentFlagMessage, null));
        a_Form.Button("Game Content Delete", () => ServerManager.GameContentDelete(m_GameContentID, null));
        a_Form.Row();
        // The label is a function because the slider asks for it again after storing the new
        // value. Moving to 0.8 therefore shows "Rating (1):", the number that would be sent.
        a_Form.Slider(() => $"Rating ({Rating}):", m_RatingValue, a_Value => m_RatingValue = a_Value);
        a_Form.Field("Rating Message:", m_RatingMessage, a_Text => m_RatingMessage = a_Text);
        a_Form.Button("Game Content Rate", () => ServerManager.GameContentRate(m_GameContentID, m_RatingMessage, Rating, null));
    }

    /// <summary>
    /// Edits m_Listing in place. The field is readonly, but that fixes only the reference, so the
    /// properties can change and the next click sends them.
    /// </summary>
    void AddListRequest(DeveloperForm a_Form)
    {
        a_Form.Row();
        a_Form.Field("Listing Creator:", m_Listing.creator, a_Value => m_Listing.creator = a_Value);
        a_Form.Field("Listing Content Type:", m_Listing.contentType, a_Value => m_Listing.contentType = a_Value);
        a_Form.Field("Title Search:", m_Listing.title, a_Value => m_Listing.title = a_Value);
        a_Form.Choice(
            m_Listing.sortSequence,
            a_Value => m_Listing.sortSequence = a_Value,
            ("Ascending", SortSequence.ASCENDING),
            ("Descending", SortSequence.DESCENDING)
        );
        a_Form.Row();
        // No range is checked here, so a page of 0 is stored and sent. Typing "2x" after "2" keeps
        // 2, because the longer text does not parse.
        a_Form.Number("Page:", m_Listing.pageNumber, a_Value => m_Listing.pageNumber = a_Value);
        a_Form.Number("Results:", m_Listing.pageSize, a_Value => m_Listing.pageSize = a_Value);
        a_Form.Row();
        a_Form.Choice(
            m_Listing.sortOrder,
            a_Value => m_Listing.sortOrder = a_Value,
            ("Created Date", SortField.CREATED_DATE),
            ("Last Updated", SortField.LAST_UPDATED),
            ("Rating", SortField.RATING),
            ("Votes", SortField.VOTES),
            ("Downloads", SortField.DOWNLOADS),
            ("Play Count", SortField.PLAY_COUNT),
            ("Title", SortField.TITLE),
            ("Creator", SortField.CREATOR)
        );
        a_Form.Row();
        // The request also carries the filter and match mode, which are edited among the content
        // requests above.
        a_Form.Button("Game Content List", () => ServerManager.GameContentList(m_Listing, null));
    }

    /// <summary>
    /// The toggles only store their state. The button runs a local check and sends no request.
    /// </summary>
    void AddUpload(DeveloperForm a_Form)
    {
        a_Form.Row();
        a_Form.Toggle("Upload as Draft", m_GameContentDraft, a_On => m_GameContentDraft = a_On);
        a_Form.Toggle("Promote draft content to live", m_PromoteDraftContent, a_On => m_PromoteDraftContent = a_On);
        a_Form.Button("Game Content Upload", CheckUpload);
    }

    /// <summary>Only checks that the files are named. The form never uploads.</summary>
    void CheckUpload()
    {
        // One missing name is enough for the error. Both names are authored values without a field
        // in the form, which is why the message points to the inspector.
        if (m_ContentToUpload == "" || m_ThumbnailToUpload == "")
            Log.Error("Error - please set the content and thumbnail to upload in the inspector!");
    }
}
