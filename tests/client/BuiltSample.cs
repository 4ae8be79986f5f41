using Mirad.Sample;

namespace Mirad.Tests;

/// <summary>The sample world, built once for all tests.</summary>
internal static class BuiltSample
{
    private static readonly Lazy<FileSet> s_files = new(() => SampleWorld.Build(Sources, new()));
    private static readonly Lazy<WorldPlan> s_plan = new(() => ServerSources.Read(Sources));

    public static SourceFolder Sources => new(Path.GetDirectoryName(PanelWorld.Templates)!);

    public static FileSet Files => s_files.Value;

    /// <summary>What the servers know of it.</summary>
    public static WorldPlan Plan => s_plan.Value;
}
