using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pobbles.Analyzers;

/// <summary>
/// Suppresses "never used", "never assigned" and "may be null" for the fields that templates fill by reflection, and for no
/// others. The rule mirrors <c>ComponentTypes.Fields</c> in the engine.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class TemplateFieldSuppressor : DiagnosticSuppressor
{
    const string COMPONENT = "Pobbles.Engine.Component";
    const string SCENE_OBJECT = "Pobbles.Engine.SceneObject";
    const string AUTHORED = "Pobbles.Engine.AuthoredAttribute";
    const string REASON = "Templates fill this field.";

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions { get; } =
        ImmutableArray.Create(
            new SuppressionDescriptor("PS0169", "CS0169", REASON),
            new SuppressionDescriptor("PS0649", "CS0649", REASON),
            new SuppressionDescriptor("PS8618", "CS8618", REASON)
        );

    public override void ReportSuppressions(SuppressionAnalysisContext a_Context)
    {
        foreach (Diagnostic diagnostic in a_Context.ReportedDiagnostics)
        {
            if (FindMember(a_Context, diagnostic) is not IFieldSymbol field || !IsFilledByTemplates(field))
                continue;
            SuppressionDescriptor suppression = SupportedSuppressions.First(a_One =>
                a_One.SuppressedDiagnosticId == diagnostic.Id
            );
            a_Context.ReportSuppression(Suppression.Create(suppression, diagnostic));
        }
    }

    static ISymbol? FindMember(SuppressionAnalysisContext a_Context, Diagnostic a_Diagnostic)
    {
        // If the class has a constructor, CS8618 points at it and gives the field as an additional location.
        Location location = a_Diagnostic.AdditionalLocations.FirstOrDefault() ?? a_Diagnostic.Location;
        if (location.SourceTree is not { } tree)
            return null;
        SyntaxNode node = tree.GetRoot(a_Context.CancellationToken).FindNode(location.SourceSpan);
        return a_Context.GetSemanticModel(tree).GetDeclaredSymbol(node, a_Context.CancellationToken);
    }

    static bool IsFilledByTemplates(IFieldSymbol a_Field)
    {
        if (a_Field.IsStatic || !a_Field.Name.StartsWith("m_", StringComparison.Ordinal))
            return false;
        if (!Is(a_Field.ContainingType, COMPONENT))
            return false;
        ITypeSymbol type = ItemType(a_Field.Type) ?? a_Field.Type;
        return Is(type, COMPONENT)
            || Is(type, SCENE_OBJECT)
            || a_Field.GetAttributes().Any(a_Attribute => Is(a_Attribute.AttributeClass, AUTHORED));
    }

    /// <summary>The element type of an array or list; null for other types.</summary>
    static ITypeSymbol? ItemType(ITypeSymbol a_Type) =>
        a_Type switch
        {
            IArrayTypeSymbol array => array.ElementType,
            INamedTypeSymbol { MetadataName: "List`1" } list => list.TypeArguments[0],
            _ => null,
        };

    /// <summary>Whether the type has that full name or derives from a type that has.</summary>
    static bool Is(ITypeSymbol? a_Type, string a_FullName)
    {
        if (a_Type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(a_Constraint => Is(a_Constraint, a_FullName));
        return a_Type != null && ($"{a_Type.ContainingNamespace}.{a_Type.Name}" == a_FullName || Is(a_Type.BaseType, a_FullName));
    }
}
