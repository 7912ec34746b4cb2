namespace Pobbles.Game;

// Credits (DE radevus) stored by the learning platform. Each request sends the token returned by the previous one.
public sealed partial class ScolaServerManager
{
    public static void GetKQCreditsBalance(Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        PostCredit("show", ["userName", currentUser?.id], a_OnComplete, a_OnError);

    /// <summary>Lets the server give back what was spent beyond this sum, for which the saved island has received something.</summary>
    public static void ReclaimKQCredits(int a_Delivered) =>
        PostCredit("show", ["userName", currentUser?.id, "delivered", $"{a_Delivered}"], null, null);

    public static void ConsumeKQCredits(
        int a_Credits,
        string a_Message,
        string a_Label,
        Action<string>? a_OnComplete,
        Action<string>? a_OnError
    ) =>
        PostCredit(
            $"consume/{currentUser?.id}",
            ["credit", $"{a_Credits}", "label", a_Label, "message", a_Message],
            a_OnComplete,
            a_OnError
        );

    public static void AwardKQCreditsExplore(Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        PostCredit("award/explore", ["userName", currentUser?.id], a_OnComplete, a_OnError);

    public static void AwardKQCreditsQuiz(Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        PostCredit("award/quiz", ["userName", currentUser?.id], a_OnComplete, a_OnError);

    static void PostCredit(string a_Path, string?[] a_Fields, Action<string>? a_OnComplete, Action<string>? a_OnError)
    {
        // Capture the settings now, because the current user may change before the reply arrives.
        ScolaUserSettings? settings = currentUser?.settings;
        postTo(
            $"{aleUrl}/credit/{a_Path}",
            [.. a_Fields, "token", settings?.token],
            a_Text =>
            {
                if (settings != null && MiniJSON.jsonDecode(a_Text) is ReplyObject reply)
                {
                    settings.token = reply.Text("token", settings.token);
                }
                a_OnComplete?.Invoke(a_Text);
            },
            a_OnError
        );
    }
}
