namespace Mirad;

/// <summary>Sends the reports of crashes.</summary>
public static partial class CrashReporter
{
    public static void AsyncCrash() => Unbuilt.Report();
    public static void Update(float deltaTime) => Unbuilt.Report();
}
