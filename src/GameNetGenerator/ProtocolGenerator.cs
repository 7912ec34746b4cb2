/*
 * Runs inside the compiler and adds one source file, Protocol.g.cs, built from the project's
 * .proto files. Initialize registers the inputs, and Generate parses them into one shared schema
 * that MessageSource turns into code.
 */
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
    /// <summary>
    /// The placeholder receives the message of the SchemaException.
    /// </summary>
    static readonly DiagnosticDescriptor s_SchemaError = new(
        "PROTO1",
        "Protocol schema",
        "{0}",
        "Protocol",
        DiagnosticSeverity.Error,
        true
    );

    public void Initialize(IncrementalGeneratorInitializationContext a_Context)
    {
        // Collect hands over all files together, because the output is a single file; a change in
        // one regenerates the whole.
        IncrementalValueProvider<ImmutableArray<(string Path, string Text)>> files = a_Context
            .AdditionalTextsProvider.Where(a_File => a_File.Path.EndsWith(".proto"))
            .Select((a_File, a_Cancel) => (a_File.Path, a_File.GetText(a_Cancel)?.ToString() ?? ""))
            .Collect();
        a_Context.RegisterSourceOutput(files, Generate);
    }

    static void Generate(SourceProductionContext a_Context, ImmutableArray<(string Path, string Text)> a_Files)
    {
        try
        {
            ProtocolSchema schema = new();
            // Ordinal order by path makes the output independent of the order in which the
            // compiler lists the files.
            foreach ((string path, string text) in a_Files.OrderBy(a_File => a_File.Path, System.StringComparer.Ordinal))
            {
                new SchemaReader(path, text, schema).Read();
            }
            a_Context.AddSource("Protocol.g.cs", SourceText.From(new MessageSource(schema).Write(), Encoding.UTF8));
        }
        catch (SchemaException error)
        {
            // AddSource was not reached, so a schema error yields this diagnostic and no partial
            // code.
            a_Context.ReportDiagnostic(Diagnostic.Create(s_SchemaError, Location.None, error.Message));
        }
    }
}
