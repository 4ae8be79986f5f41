using Mirad.Sample;

namespace Mirad.Tests;

/// <summary>A test in the sample world, without its servers and with the scripts that the test writes.</summary>
public abstract class SampleWorldTest : ClientTest
{
    static readonly Lazy<FileSet> s_files = new(() => SampleWorld.Build(new SourceFolder(Path.GetFullPath(Path.Combine(PanelWorld.Templates, ".."))), new()));

    protected SampleWorldTest()
    {
        Device = Devices.HeadlessDevice.Use();
        foreach (var (path, bytes) in s_files.Value.Files) Write(path, bytes);
    }

    protected Devices.HeadlessDevice Device { get; }
}
