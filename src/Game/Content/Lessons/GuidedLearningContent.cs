/*
 * Fetches a guided lesson in two stages: first the document, which becomes a ScolaGL, then the
 * images it names. DownloadFinishedCallback receives the outcome of whichever stage ends the
 * download.
 */
namespace Pobbles.Game;

/// <summary>A guided lesson. It is ready once its document and all page images have downloaded.</summary>
public sealed class GuidedLearningContent(ScolaContentAddress a_Address) : QuizOrInterventionContent(a_Address)
{
    public ScolaGL? gl { get; set; }

    /// <summary>
    /// A lesson that has not been parsed is null and counts as not ready.
    /// </summary>
    public override bool IsContentDownloadedAndReady() => gl?.HasDownloadedAllTextures() == true;

    protected override void StartDownloadingContent() => ScolaServerManager.GetGuidedLearningContent(url, OnContentDownloaded);

    void OnContentDownloaded(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
    {
        if (a_Response is not ScolaServerResponse_GetGuidedLearning reply)
        {
            DownloadFinishedCallback(false, a_Response.Error ?? "");
            return;
        }
        try
        {
            gl = new(reply.document, resourceId, reply.folder);
        }
        catch (InvalidDataException error)
        {
            DownloadFinishedCallback(false, error.Message);
            return;
        }
        // The lesson is assigned already, but IsContentDownloadedAndReady stays false until the
        // last image is stored.
        gl.DownloadAllTextures(a_Success => DownloadFinishedCallback(a_Success, ""));
    }
}
