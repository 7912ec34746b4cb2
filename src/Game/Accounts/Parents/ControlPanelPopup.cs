/*
 * Shows the settings of the selected child and sends each change to the server. A change handler
 * records the event and calls Send, which stores the new value in the child's settings only after
 * the server has accepted it. EndRequest then draws the controls again from those settings, so a
 * refused change falls back to the old value. Settings that are missing are loaded first, and the
 * controls stay hidden until then.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// Where a parent sets a child's play time, study mode, quiz mode and social play. Each change is sent at once, and the
/// controls always show what the server has accepted.
/// </summary>
public sealed class ControlPanelPopup : ChildScreen<ControlPanelPopup>
{
    /// <summary>In minutes; 0 means no limit.</summary>
    static readonly int[] s_UsualTimeLimits = [15, 30, 45, 60, 0];

    SceneObject m_NormalContentWindow;
    Toggle m_SocialSwitch,
        m_StudyModeSwitch;
    Text m_SocialState,
        m_StudyModeState;
    DropDown m_QuizModeDropdown,
        m_TimeLimitDropdown;
    /// <summary>
    /// Runs parallel to the choices of the time limit dropdown: the index of a choice is the index
    /// of its minutes. Both must be replaced together.
    /// </summary>
    int[] m_TimeLimitValues = s_UsualTimeLimits;

    public override void Open()
    {
        if (User == null)
        {
            Log.Error("Cannot load control panel settings. Current user is null!");
            return;
        }
        // Without children there is nothing to set, so the parent gets a message and the window
        // stays closed. A list that failed to load is refused in the same way if HasChildren is
        // false for it.
        if (!HasChildren)
        {
            ParentMessages.Tell("", NO_CHILDREN);
            return;
        }
        m_UIGroup.Open();
        m_ChildSelectionDropdown.Init();
        AnalyticsManager.ParentsMenu_ShowControlPanel();
    }

    public void Open(ScolaUser? a_Child)
    {
        if (a_Child == null)
            return;
        if (!IsParentOtherThan(a_Child))
        {
            Log.Error("Cannot open control panel");
            return;
        }
        // Must precede Open, which initialises the dropdown.
        ChildSelectionDropdown.Remember(a_Child.id);
        Open();
    }

    protected override void OnClosed() => AnalyticsManager.ParentsMenu_CloseControlPanel();

    protected override void ShowChild(ScolaUser a_Child)
    {
        // Hiding the controls while there are no settings also protects Send, which relies on the
        // child having settings when it stores a change.
        m_NormalContentWindow.SetActive(a_Child.settings != null);
        if (a_Child.settings is { } settings)
            DisplaySettings(settings);
        else
            LoadMissingSettings(a_Child);
    }

    /// <summary>
    /// Needed for children left without details when the loading in UIParentalMenu broke off.
    /// </summary>
    void LoadMissingSettings(ScolaUser a_Child)
    {
        UIPopup_LoadingScreen.Wait("Loading...");
        ScolaServerManager.GetUserSettings(
            a_Child.id,
            a_Settings =>
            {
                // The settings go to the child they were requested for, while EndRequest draws
                // whichever child is selected by now.
                a_Child.SetUserSettings(a_Settings);
                EndRequest();
            },
            _ =>
            {
                // EndRequest must not be used here: it would call ShowChild, find the settings
                // still missing and request them again, without end while the server fails.
                UIPopup_LoadingScreen.EndWait();
                ParentMessages.Error($"Error getting child {a_Child.userName} settings!", Close);
            }
        );
    }

    /// <summary>
    /// Sets the controls silently, because a display that counted as a change by the parent would
    /// be sent back to the server.
    /// </summary>
    void DisplaySettings(ScolaUserSettings a_Settings)
    {
        ShowSwitch(m_SocialSwitch, m_SocialState, a_Settings.social);
        ShowSwitch(m_StudyModeSwitch, m_StudyModeState, a_Settings.StudyModeEnabled);
        // Study mode shows quiz and locks the dropdown, but leaves the stored QuizMode alone. With
        // QuizMode false, the dropdown shows quiz while study mode is on and practice again once
        // it is off.
        m_QuizModeDropdown.SetSilently(
            (int)(a_Settings.StudyModeEnabled || a_Settings.QuizMode ? EQuizType.Quiz : EQuizType.Practice)
        );
        m_QuizModeDropdown.Interactable = !a_Settings.StudyModeEnabled;

        // A limit that was set elsewhere joins the list, which would show the previous child's limit otherwise.
        int minutes = Math.Max(0, a_Settings.timelimit);
        // A limit of 20 gives 15, 30, 45, 60, 0, 20 and selects index 5; a limit of 30 adds
        // nothing and selects index 1. Negative limits have become 0 and select "Unlimited" at
        // index 4.
        m_TimeLimitValues = [.. s_UsualTimeLimits.Union([minutes])];
        m_TimeLimitDropdown.Choices = [.. m_TimeLimitValues.Select(a_Limit => a_Limit == 0 ? "Unlimited" : $"{a_Limit} minutes")];
        // The union above contains the limit for certain, so the index is never -1.
        m_TimeLimitDropdown.SetSilently(Array.IndexOf(m_TimeLimitValues, minutes));
    }

    static void ShowSwitch(Toggle a_Switch, Text a_State, bool a_IsOn)
    {
        a_Switch.SetSilently(a_IsOn);
        a_State.Value = a_IsOn ? "On" : "Off";
    }

    void EnableSocialInteraction(bool a_Value)
    {
        Log.Info($"Setting social interaction to: {a_Value}");
        string text = ScolaUserSettings.TextOf(a_Value);
        // Recorded before the reply, so the event tells what the parent chose, even if the server
        // refuses it.
        Record("social", text);
        Send(
            "social setting",
            [(Constants.JSON_KEY_SETTINGS_SOCIAL_INTERACTION, text)],
            a_Settings => a_Settings.social = a_Value
        );
    }

    void EnableStudyMode(bool a_Value)
    {
        Log.Info($"Setting study mode setting to: {a_Value}");
        Record("studyMode", ScolaUserSettings.TextOf(a_Value));
        // This field has the opposite sense: turning study mode on sends the text for false.
        Send(
            "study mode setting",
            [(Constants.JSON_KEY_SETTINGS_GAME_PLAY, ScolaUserSettings.TextOf(!a_Value))],
            a_Settings => a_Settings.StudyModeEnabled = a_Value
        );
    }

    void OnQuizModeChanged(int a_Choice)
    {
        // The position in the dropdown is cast straight to the enum, so the choices must stay in
        // the order of the EQuizType values.
        EQuizType mode = (EQuizType)a_Choice;
        bool isQuiz = mode == EQuizType.Quiz;
        Log.Info($"Setting quiz mode to: {mode}");
        Record("solnMode", mode.ToString());
        Send(
            "quiz mode",
            [
                (Constants.JSON_KEY_SETTINGS_QUIZ, ScolaUserSettings.TextOf(isQuiz)),
                (Constants.JSON_KEY_SETTINGS_DRILL_PRACTICE, ScolaUserSettings.TextOf(!isQuiz)),
            ],
            a_Settings => a_Settings.QuizMode = isQuiz
        );
    }

    void OnTimeLimitChanged(int a_Choice)
    {
        // The index refers to the list built by the last DisplaySettings, which may hold an extra
        // limit for this child.
        int minutes = m_TimeLimitValues[a_Choice];
        // The invariant culture keeps the text for the server independent of the device's
        // language.
        string text = minutes.ToString(CultureInfo.InvariantCulture);
        Log.Info($"Setting time limit to: {text}");
        Record("playTime", text);
        Send("play time limit", [(Constants.JSON_KEY_SETTINGS_TIME_LIMIT, text)], a_Settings => a_Settings.timelimit = minutes);
    }

    void Record(string a_Setting, string a_Value)
    {
        ScolaUser child = SelectedChild!;
        AnalyticsManager.ParentsMenu_ChangeControlPanelSetting(child.userName, child.email, child.id, a_Setting, a_Value);
    }

    /// <summary>Sends the fields one after the other, and stores the change once the server has accepted them all.</summary>
    void Send(string a_What, (string Key, string Value)[] a_Fields, Action<ScolaUserSettings> a_Store)
    {
        // Held for the whole exchange, so that the remaining fields and the stored value belong to
        // the same child even if the selection changes.
        ScolaUser child = SelectedChild!;
        UIPopup_LoadingScreen.Wait("Changing setting...");
        SendField(0);

        // Calls itself from the reply to reach the next field. For the quiz mode with two fields,
        // index 0 is sent, its reply sends index 1, and the reply to that stores the change. There
        // must be at least one field.
        void SendField(int a_Index) =>
            ScolaServerManager.ChangeAUserSetting(
                child.id,
                a_Fields[a_Index].Key,
                a_Fields[a_Index].Value,
                (_, a_Response) =>
                {
                    if (a_Response.Failed)
                    {
                        EndRequest();
                        ParentMessages.Error($"Error occurred while trying to change {a_What}: {a_Response.Error}");
                    }
                    else if (a_Index + 1 < a_Fields.Length)
                    {
                        SendField(a_Index + 1);
                    }
                    else
                    {
                        // Stored before EndRequest, which redraws the controls from these
                        // settings.
                        a_Store(child.settings!);
                        EndRequest();
                    }
                }
            );
    }

    void EndRequest()
    {
        UIPopup_LoadingScreen.EndWait();
        // The window may be gone when a reply arrives; the wait is ended all the same, and only
        // the drawing is skipped.
        if (this.IsAlive() && SelectedChild is { } child)
            ShowChild(child);
    }

    void OnLeftArrowButtonClicked() => MoveOn(ChildrenPopup.Instance!.Open);

    void OnRightArrowButtonClicked() => MoveOn(DashboardPopup.Instance!.Open);
}
