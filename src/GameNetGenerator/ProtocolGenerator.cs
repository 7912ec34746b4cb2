using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Pobbles.GameNetGenerator;

/// <summary>Turns the .proto files of a project into its message classes, so that each field is described once.</summary>
[Generator(LanguageNames.CSharp)]
public sealed class ProtocolGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor s_schemaError = new(
        "PROTO1", "Protocol schema", "{0}", "Protocol", DiagnosticSeverity.Error, true);

    public void Initialize(IncrementalGeneratorInitializationContext a_context)
    {
        IncrementalValueProvider<ImmutableArray<(string Path, string Text)>> files = a_context.AdditionalTextsProvider
            .Where(a_file => a_file.Path.EndsWith(".proto"))
            .Select((a_file, a_cancel) => (a_file.Path, a_file.GetText(a_cancel)?.ToString() ?? ""))
            .Collect();
        a_context.RegisterSourceOutput(files, Generate);
    }

    private static void Generate(SourceProductionContext a_context, ImmutableArray<(string Path, string Text)> a_files)
    {
        try
        {
            ProtocolSchema schema = new();
            foreach ((string path, string text) in a_files.OrderBy(a_file => a_file.Path, System.StringComparer.Ordinal))
            {
                new SchemaReader(path, text, schema).Read();
            }
            a_context.AddSource("Protocol.g.cs", SourceText.From(new MessageSource(schema).Write(), Encoding.UTF8));
        }
        catch (SchemaException error)
        {
            a_context.ReportDiagnostic(Diagnostic.Create(s_schemaError, Location.None, error.Message));
        }
    }
}
