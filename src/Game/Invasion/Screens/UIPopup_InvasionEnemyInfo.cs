/*
 * Shows a list of monster groups beside the name, description and models of the chosen one. Open
 * fills the list and selects the first group. A press on a row returns through the callback given
 * to Init and ends in the same SelectEnemyGroupByID. ModelsOf turns a group into its line-up for
 * the stage and also supplies the picture on the group's button. Nothing opens while an invasion
 * is being fought.
 */
namespace Pobbles.Game;

/// <summary>Presents the families of monsters, each with its members side by side.</summary>
public sealed class UIPopup_InvasionEnemyInfo : UIPopup<UIPopup_InvasionEnemyInfo>
{
    /// <summary>The words in an enemy's id that give it a place on the stage, from left to right.</summary>
    static readonly string[] s_Ranks = ["basic", "special", "boss"];

    Column m_Groups;
    Text m_GroupName,
        m_Description;
    ModelView m_Members;

    static InvasionDatabase Table => InvasionDatabase.Instance!;

    public override void Open()
    {
        if (InvasionManager.IsDoingInvasion)
            return;
        DBData_InvasionEnemyGroup[] groups = Table.GetAllEnemyGroups();
        m_Groups.Fill<DBData_InvasionEnemyGroup, UIInvasionEnemyGroupButton>(
            groups,
            (a_Button, a_Group) => a_Button.Init(a_Group, OnEnemyButtonClicked)
        );
        m_UIGroup.Open();
        SelectEnemyGroupByID(groups.FirstOrDefault()?.groupID ?? "");
    }

    public override void Close() => m_UIGroup.Close();

    public void SelectEnemyGroupByID(string a_GroupID)
    {
        // An unknown id returns before anything is touched, so the previous group stays on show.
        if (Table.GetEnemyGroup(a_GroupID) is not { } group)
            return;
        foreach (UIInvasionEnemyGroupButton button in m_Groups.Rows<UIInvasionEnemyGroupButton>())
            button.Get<Button>()!.Chosen = button.EnemyGroupID == a_GroupID;
        m_GroupName.Value = group.name;
        m_Description.Value = group.description;
        m_Members.Show(ModelsOf(a_GroupID));
    }

    /// <summary>One model for each rank that the group has.</summary>
    public static string[] ModelsOf(string a_GroupID)
    {
        string[] members = [.. Table.GetAllEnemiesOfGroup(a_GroupID).Select(a_Enemy => a_Enemy.enemyID)];
        // The order comes from s_Ranks, not from the table. If several ids hold the same word, the
        // last one wins, and a rank without a match is dropped as null: "boss1", "basic1",
        // "basic2" give "basic2", "boss1".
        return
        [
            .. s_Ranks
                .Select(a_Rank => members.LastOrDefault(a_ID => a_ID.Contains(a_Rank, StringComparison.OrdinalIgnoreCase)))
                .OfType<string>(),
        ];
    }

    void OnEnemyButtonClicked(UIInvasionEnemyGroupButton a_Button) => SelectEnemyGroupByID(a_Button.EnemyGroupID);
}

public sealed class UIInvasionEnemyGroupButton : Component
{
    Text m_GroupLabel;
    ModelThumbnail m_Picture;
    Action<UIInvasionEnemyGroupButton>? m_Callback;

    public string EnemyGroupID { get; private set; } = "";

    public void Init(DBData_InvasionEnemyGroup a_Group, Action<UIInvasionEnemyGroupButton> a_Callback)
    {
        EnemyGroupID = a_Group.groupID;
        m_Callback = a_Callback;
        m_GroupLabel.Value = a_Group.name;
        // The picture is the leftmost model of the group's line-up.
        m_Picture.Show(UIPopup_InvasionEnemyInfo.ModelsOf(EnemyGroupID).FirstOrDefault() ?? "");
    }

    void OnClick() => m_Callback?.Invoke(this);
}
