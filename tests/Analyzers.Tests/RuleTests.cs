/*
 * Runs the project's analyzers over small pieces of source and compares what they report with the
 * rule expected. The single-line tests wrap their line in a method of a class Pond, while the
 * folder, column and field tests hand over whole sources with their paths. Both ways end in the
 * Check that compiles in memory with five analyzers, so a sample meant for one rule must also keep
 * the others.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Quorrin.Engine;

namespace Quorrin.Analyzers.Tests;

public class RuleTests
{
    /// <summary>
    /// The advice is only a fragment that the message has to contain. In chained assignments the
    /// inner one is reported: 'duck = pond = null' names 'pond', and 'both = name += name' names
    /// 'name'.
    /// </summary>
    [Theory]
    [InlineData("duck?.Destroy();", "QRN001", "if (duck != null) duck.Destroy()")]
    [InlineData("var other = duck ?? pond;", "QRN002", "duck != null")]
    [InlineData("duck ??= pond;", "QRN002", "duck == null")]
    [InlineData("if (duck is null) return;", "QRN003", "Write 'duck == null'")]
    [InlineData("if (duck is not null) return;", "QRN003", "Write 'duck != null'")]
    [InlineData("if (duck is { } found) found.Destroy();", "QRN003", "Write 'duck != null'")]
    [InlineData("if (duck is not { Enabled: true }) return;", "QRN003", "Write 'duck == null'")]
    [InlineData("if (duck is Component same) same.Destroy();", "QRN009", "duck.IsAlive(out var same)")]
    [InlineData("if (duck is not Component { Enabled: true }) return;", "QRN009", "duck.IsAlive(")]
    [InlineData("(duck, name) = (pond, \"Ana\");", "QRN006", "one assignment a line")]
    [InlineData("duck = pond = null;", "QRN010", "'pond' is set inside another assignment")]
    [InlineData("var other = (duck = pond);", "QRN010", "'duck' is set inside another assignment")]
    [InlineData("string both; both = name += name;", "QRN010", "'name' is set inside another assignment")]
    [InlineData("work.Wait();", "QRN004", "await")]
    [InlineData("var two = work.Result;", "QRN004", "await")]
    [InlineData("work.GetAwaiter().GetResult();", "QRN004", "await")]
    [InlineData("System.Threading.Thread.Sleep(5);", "QRN005", "Wait.Seconds")]
    public async Task What_goes_wrong_with_scene_objects_is_refused_and_the_way_out_named(string line, string rule, string advice)
    {
        // Exactly one report is allowed, so a line that breaks two rules, or the same rule twice,
        // fails here.
        var found = Assert.Single(await Check(line));
        Assert.Equal(rule, found.Id);
        Assert.Contains(advice, found.GetMessage());
    }

    /// <summary>
    /// These stand close to refused lines. A test for the narrower Script passes where one for
    /// Component, the declared type, does not; '?.', '??' and 'is null' are fine on a string; and a
    /// swap of two variables may stay a tuple.
    /// </summary>
    [Theory]
    [InlineData("if (duck == null || duck != pond) return;")]
    [InlineData("if (duck is Script script) script.Destroy();")]
    [InlineData("var length = name?.Length ?? 0; if (name is null) return;")]
    [InlineData("(duck, pond) = (pond, duck); var (row, column) = (1, 2);")]
    [InlineData("await work; var two = await work;")]
    public async Task Everything_else_passes(string line) => Assert.Empty(await Check(line));

    [Theory]
    [InlineData("UI", "World", true)]
    [InlineData("World", "Character", true)]
    [InlineData("World", "UI", false)]
    [InlineData("Editor", "Online", false)]
    public async Task A_folder_uses_its_own_layer_and_those_below(string user, string owner, bool isAllowed)
    {
        // The folder after Game decides the layer, so Pond in the user's folder names a Duck that
        // lies in the owner's.
        var found = await Check(
            ("class Pond { public Duck duck; }", $"/src/Game/{user}/Pond.cs"), ("class Duck;", $"/src/Game/{owner}/Duck.cs"));
        Assert.Equal(isAllowed ? [] : ["QRN008"], found.Select(one => one.Id));
    }

    [Fact]
    public async Task A_line_ends_at_column_140()
    {
        // A row of slashes is a comment, so the source compiles without any type and its length
        // alone matters: 140 pass, 141 do not.
        Assert.Empty(await Check((new string('/', 140), "Pond.cs")));
        Assert.Equal("QRN007", Assert.Single(await Check((new string('/', 141), "Pond.cs"))).Id);
    }

    [Theory]
    [InlineData("int _depth; static int s_ponds; const int Deepest = 3; public int max_depth;", 0)]
    [InlineData("int depth; int max_depth; int _max_depth; static int _ponds;", 4)]
    public async Task Private_fields_look_alike(string fields, int refused)
    {
        // In the second row all four private names are refused; in the first, 'max_depth' passes
        // because it is public.
        var found = await Check(($"class Pond {{ {fields} }}", "Pond.cs"));
        Assert.Equal(Enumerable.Repeat("QRN011", refused), found.Select(one => one.Id));
    }

    private static async Task<IReadOnlyList<Diagnostic>> Check(string line)
    {
        // The line lands in an async method, where 'await' compiles and the four parameters are in
        // scope. It has 24 columns before it and 4 after it, so beyond 112 characters it would
        // break the column rule as well.
        var code = $$"""
            using Quorrin.Engine;
            using System.Threading.Tasks;
            class Pond { async Task Swim(Component duck, Component pond, string name, Task<int> work) {
                await Task.Yield(); {{line}} } }
            """;
        return await Check((code, "Pond.cs"));
    }

    private static async Task<IReadOnlyList<Diagnostic>> Check(params (string Code, string Path)[] files)
    {
        // The runtime lists the paths of its assemblies here, which gives the sample the same
        // platform types that the test runs on.
        var platform = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator);
        // The engine's assembly may already be in the runtime's list, hence Distinct. A library
        // needs no Main.
        var compilation = CSharpCompilation.Create(
            "Pond",
            files.Select(file => CSharpSyntaxTree.ParseText(file.Code, path: file.Path)),
            platform.Append(typeof(Component).Assembly.Location).Distinct().Select(path => MetadataReference.CreateFromFile(path)),
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        // A sample that does not compile would prove nothing, so errors stop the test before the
        // analyzers run. Warnings, such as one for an unused variable, are let through.
        Assert.Empty(compilation.GetDiagnostics().Where(found => found.Severity == DiagnosticSeverity.Error));
        return await compilation.WithAnalyzers(
                [new SceneNullAnalyzer(), new WaitingAnalyzer(), new LineAnalyzer(), new LayerAnalyzer(), new FieldNameAnalyzer()])
            .GetAnalyzerDiagnosticsAsync();
    }
}
