namespace Pobbles.Game;

/// <summary>A place on the island that can be tapped and pointed at, with an optional model.</summary>
public class GameEntity_PointOfInterest : GameEntity
{
    /// <summary>The name of a model in the assets.</summary>
    [Authored]
    string m_DefaultWorldModel = "";

    /// <summary>For a place whose model is part of the island's scenery.</summary>
    [Authored]
    bool m_BypassModelInstantiation;

    public Model? WorldModel { get; private set; }

    /// <param name="a_HintTargetID">Empty keeps the present id.</param>
    /// <param name="a_Model">Null shows the default model.</param>
    public void Initialise(string a_HintTargetID, Action<Component?>? a_OnClick, string? a_Model = null)
    {
        if (a_HintTargetID != "")
            SetHintTargetID(a_HintTargetID);
        if (a_OnClick != null)
            RegisterOnClickCallback(a_OnClick);
        InstantiateModel(a_Model);
    }

    public void SetPointOfInterestHintTargetID(string a_HintTargetID) => SetHintTargetID(a_HintTargetID);

    /// <summary>Replaces the model. Null shows the default one.</summary>
    public void InstantiateModel(string? a_Model)
    {
        if (m_BypassModelInstantiation)
            return;
        string name = a_Model ?? m_DefaultWorldModel;
        if (name == "")
        {
            Log.Error($"[{Owner.Name}] Attempting to instantiate model from a prefab which is null!");
            return;
        }
        WorldModel?.Owner.Destroy();
        WorldModel = new SceneObject(name, Owner).Add<Model>();
        WorldModel.Name = name;
    }
}
