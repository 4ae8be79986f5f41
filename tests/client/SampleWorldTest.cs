namespace Mirad.Tests;

/// <summary>A test in the sample world, without its servers and with the scripts that the test writes.</summary>
public abstract class SampleWorldTest : ClientTest
{
    protected SampleWorldTest()
    {
        Device = Devices.HeadlessDevice.Use();
        foreach (var (path, bytes) in BuiltSample.Files.Files) Write(path, bytes);
    }

    protected Devices.HeadlessDevice Device { get; }
}
