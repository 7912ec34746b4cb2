using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A model in assets/Models, with the parts of one level.</summary>
public readonly record struct BuildingModel(string Name, int Level = 1);

public partial class GameEntity_Building
{
    /// <summary>The width and depth of the construction site and the rubble as they are modelled.</summary>
    const float SITE_SIZE = 4;

    /// <summary>Flat decorations still get a box of this height to tap.</summary>
    const float MIN_HEIGHT = 1;
    const float BOUNCE_SECONDS = .5f;

    static readonly BuildingModel s_ConstructionModel = new("Scaffold");
    static readonly BuildingModel s_RubbleModel = new("Rubble");

    /// <summary>Seconds between two plays of the ambient effect.</summary>
    static readonly Constraint_Float s_EffectRandomInterval = new(6, 14);

    NavigationObstacle? m_ModelObstacle;
    EffectHelper? m_ModelEffect;
    Particles? m_WorkParticles;
    Routine? m_Bounce;
    Vector3 m_ModelScale = Vector3.One;
    float m_EffectTimer;
    bool m_Interrupted;
    bool m_IsFittedToModel;

    /// <summary>The building, its construction site or its rubble. Null until the building is first shown.</summary>
    public Model? Model { get; private set; }

    /// <summary>The model that pictures of this building show.</summary>
    public BuildingModel Icon => GetModelForLevel(Level);

    /// <summary>From the building's position to the tip of its bubble.</summary>
    public Vector3 IconOffset { get; private set; }

    public BuildingModel GetModelForLevel(int a_Level) => new(Data.m_Prefab, Math.Max(1, Math.Min(a_Level, Data.GetMaxLevel())));

    /// <summary>The scale that stretches a construction site or rubble over a footprint of this width and depth.</summary>
    public static Vector3 SiteScale(Vector2 a_Footprint) =>
        new Vector3(a_Footprint.X, MathF.Sqrt(a_Footprint.X * a_Footprint.Y), a_Footprint.Y) / SITE_SIZE;

    /// <summary>Starts to build a model on other threads, so that showing it later does not stall a frame.</summary>
    public static void PrepareModel(string a_TypeID, int a_Level)
    {
        if (BuildingsDatabase.Instance?.GetData(a_TypeID) is { } data && ModelLibrary.Current.Has(data.m_Prefab))
            _ = ModelLibrary.Current.Get(data.m_Prefab, Model.CommonPalette, Math.Max(1, Math.Min(a_Level, data.GetMaxLevel())));
    }

    /// <param name="a_DisableObstacles">Lets creatures walk through the building.</param>
    public void InstantiateModel(BuildingModel a_Model, bool a_DisableObstacles)
    {
        Model?.Owner.DestroyNow();
        Model = new SceneObject("Model", Owner).Add<Model>();
        Model.Level = a_Model.Level;
        Model.Name = a_Model.Name;
        Vector2 size = BuildingFootprint.Size;
        m_ModelScale = a_Model == s_ConstructionModel || a_Model == s_RubbleModel ? SiteScale(size) : Vector3.One;
        Model.Owner.LocalScale = m_ModelScale;

        m_ModelObstacle = Owner.GetOrAdd<NavigationObstacle>();
        m_ModelObstacle.Enabled = !a_DisableObstacles;
        m_WorkParticles = a_Model == s_ConstructionModel ? AddParticles("BuildingWork", Vector3.Zero) : null;
        m_ModelEffect = null;

        // The first model is waited for. While a later one is being built, the building keeps its height.
        m_IsFittedToModel = false;
        if (IconOffset == Vector3.Zero || Model.ReadyShape != null)
            FitToModel();
    }

    void FitToModel()
    {
        m_IsFittedToModel = true;
        Vector2 size = BuildingFootprint.Size;
        float height = MathF.Max(MIN_HEIGHT, (Model!.Shape?.High.Y ?? 0) * m_ModelScale.Y);
        IconOffset = new(0, height, 0);
        HintTarget!.WorldOffsetFromTarget = IconOffset / 2;
        BoxCollider box = Get<BoxCollider>()!;
        box.Size = new(size.X, height, size.Y);
        box.Centre = IconOffset / 2;
        m_ModelObstacle!.Size = box.Size;
        m_ModelEffect = Model.Name == Data.m_Prefab ? AddAmbientEffect() : null;
    }

    /// <summary>Shows the current level unless a model is shown already.</summary>
    public void ShowModel(bool a_DisableObstacles)
    {
        if (m_ModelObstacle == null)
            InstantiateModel(GetModelForLevel(Level), a_DisableObstacles);
        else
            m_ModelObstacle.Enabled = !a_DisableObstacles;
    }

    public void InstantiateRubble() => InstantiateModel(s_RubbleModel, false);

    /// <summary>Pauses the ambient effects until <see cref="Resume"/>.</summary>
    public void Interrupt()
    {
        m_Interrupted = true;
        m_ModelEffect?.StopEffects();
    }

    public void Resume()
    {
        m_Interrupted = false;
        m_ModelObstacle?.Enabled = true;
        OnEvent_BuildingDataChanged();
    }

    /// <summary>Squashes and stretches the model briefly.</summary>
    public void Bounce()
    {
        m_Bounce?.Stop();
        m_Bounce = StartRoutine(BounceSteps());
    }

    protected override void OnFrame()
    {
        if (!m_IsFittedToModel && Model?.ReadyShape != null)
            FitToModel();
        UpdateWorkParticles();
        if (m_ModelEffect == null || m_Interrupted || Level == 0)
            return;
        m_EffectTimer -= Clock.Delta;
        if (m_EffectTimer >= 0)
            return;
        m_ModelEffect.PlayEffects();
        m_EffectTimer = s_EffectRandomInterval.RandomValue;
    }

    /// <summary>Chips fly from a construction site only while its timer runs.</summary>
    void UpdateWorkParticles()
    {
        if (m_WorkParticles == null)
            return;
        bool isWorking = (RepairWaitTimer ?? UpgradeComponent.WaitTimer) is { HasTimeRemaining: true };
        if (!isWorking)
            m_WorkParticles.Stop();
        else if (!m_WorkParticles.IsPlaying)
            m_WorkParticles.Play();
    }

    /// <summary>Wonders sparkle. Smoke is part of the models that have a chimney.</summary>
    EffectHelper? AddAmbientEffect()
    {
        if (BuildingCategory != BuildingCategory.Special)
            return null;
        AddParticles("WonderSparkle", IconOffset);
        m_EffectTimer = Chance.Between(0, s_EffectRandomInterval.Max);
        return Model!.Owner.Add<EffectHelper>();
    }

    Particles AddParticles(string a_Effect, Vector3 a_Offset)
    {
        Particles particles = new SceneObject(a_Effect, Model!.Owner) { LocalPosition = a_Offset }.Add<Particles>();
        particles.Effect = a_Effect;
        return particles;
    }

    IEnumerator BounceSteps()
    {
        for (float left = 1; left > 0; left -= Clock.Delta / BOUNCE_SECONDS)
        {
            float height = 1 - .25f * left * left * MathF.Cos((1 - left) * 2 * MathF.Tau);
            float width = 1 / MathF.Sqrt(height);
            Model!.Owner.LocalScale = m_ModelScale * new Vector3(width, height, width);
            yield return null;
        }
        Model!.Owner.LocalScale = m_ModelScale;
    }
}
