using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Pobbles.Game.Tests;

/// <summary>
/// Checks that scenes hold the popups and managers that their code calls. The calls are read from the game's source:
/// <c>X.Instance!</c> requires an X, and so does <c>X.Instance?.</c> if X is a popup, because the call would silently do
/// nothing. <c>X.Instance is { } x</c> says that it may be absent from the caller's scene.
/// </summary>
public sealed class SceneContentTests : EngineTest
{
    sealed record Call(string Caller, string Target, bool IsRequired);

    static readonly Lazy<Call[]> s_Calls = new(() => [.. ReadCalls().Distinct()]);

    [Fact]
    public void EachSceneHoldsWhatItsComponentsRequire()
    {
        List<string> faults = [];
        HashSet<string> persistent = ClassesOf(ObjectsOf(Constants.SCENE_PRE_MAIN_MENU).Where(IsPersistent));
        foreach (string scene in Templates.SceneNames.Except([Constants.SCENE_PRE_GAMEPLAY]))
        {
            List<SceneObject> objects = [.. ObjectsOf(scene).Where(a_Object => !IsPersistent(a_Object))];
            // The developer tools are only ever added to an island.
            if (scene == "scDeveloperTools")
                objects.AddRange(ObjectsOf("scAge01_StoneAge"));
            if (objects.Any(a_Object => a_Object.Get<SceneEraHelper>() != null))
                objects.AddRange(ObjectsOf(Constants.SCENE_PRE_GAMEPLAY));

            HashSet<string> classes = ClassesOf(objects);
            faults.AddRange(
                s_Calls
                    .Value.Where(a_Call => a_Call.IsRequired && classes.Contains(a_Call.Caller))
                    .Where(a_Call => !classes.Contains(a_Call.Target) && !persistent.Contains(a_Call.Target))
                    .Select(a_Call => $"{scene} lacks {a_Call.Target}, which {a_Call.Caller} calls.")
            );
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Covers the callers that belong to no one scene: static classes, the session, and objects made at run time.</summary>
    [Fact]
    public void EveryPopupThatIsCalledAndEveryRequiredManagerIsInSomeScene()
    {
        HashSet<string> classes = ClassesOf(Templates.SceneNames.SelectMany(ObjectsOf));
        HashSet<string> popups = SubclassesOf(typeof(UIPopup<>));
        Assert.Contains(s_Calls.Value, a_Call => a_Call.Target == nameof(UIPopup_GenericPopup));
        string[] faults =
        [
            .. s_Calls
                .Value.Where(a_Call => a_Call.IsRequired || popups.Contains(a_Call.Target))
                .Where(a_Call => !classes.Contains(a_Call.Target))
                .Select(a_Call => $"No scene holds {a_Call.Target}, which {a_Call.Caller} calls."),
        ];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    static IEnumerable<SceneObject> ObjectsOf(string a_Scene) =>
        Scenes.Reader(a_Scene)!.SelectMany(a_Root => a_Root.SelfAndDescendants());

    static bool IsPersistent(SceneObject? a_Object) =>
        a_Object != null && (a_Object.Get<PersistentScript>() != null || IsPersistent(a_Object.Parent));

    static HashSet<string> ClassesOf(IEnumerable<SceneObject> a_Objects) =>
        [.. a_Objects.SelectMany(a_Object => a_Object.Components).SelectMany(a_Component => NamesOf(a_Component.GetType()))];

    /// <summary>The names of a class and its base classes, without type parameters.</summary>
    static IEnumerable<string> NamesOf(Type? a_Type) =>
        a_Type == null ? [] : [a_Type.Name.Split('`')[0], .. NamesOf(a_Type.BaseType)];

    static HashSet<string> SubclassesOf(Type a_Base) =>
        [
            .. a_Base
                .Assembly.GetTypes()
                .Where(a_Type => NamesOf(a_Type).Contains(NamesOf(a_Base).First()))
                .Select(a_Type => a_Type.Name),
        ];

    static IEnumerable<Call> ReadCalls([CallerFilePath] string a_ThisFile = "")
    {
        // Persistent singletons create themselves on first use.
        HashSet<string> targets = [.. SubclassesOf(typeof(BehaviourSingleton<>)), .. SubclassesOf(typeof(PlayerManager))];
        targets.ExceptWith(SubclassesOf(typeof(BehaviourSingletonPersistent<>)));

        HashSet<string> popups = SubclassesOf(typeof(UIPopup<>));

        string source = Path.GetFullPath("../../../src/Game", a_ThisFile);
        foreach (string file in Directory.EnumerateFiles(source, "*.cs", SearchOption.AllDirectories))
        {
            SyntaxNode root = CSharpSyntaxTree.ParseText(File.ReadAllText(file)).GetRoot();
            foreach (MemberAccessExpressionSyntax access in root.DescendantNodes().OfType<MemberAccessExpressionSyntax>())
            {
                string target = access.Expression.ToString();
                if (!access.Name.Identifier.Text.EndsWith("Instance") || !targets.Contains(target))
                    continue;
                string caller = access.Ancestors().OfType<TypeDeclarationSyntax>().Last().Identifier.Text;
                bool isRequired =
                    access.Parent.IsKind(SyntaxKind.SuppressNullableWarningExpression)
                    || access.Parent is MemberAccessExpressionSyntax
                    || access.Parent is ConditionalAccessExpressionSyntax && popups.Contains(target);
                yield return new(caller, target, isRequired);
            }
        }
    }
}
