namespace Mirad.Engine;

public enum InstallMode { Unknown, Store, Folder }

public enum SandboxKind { Unknown, None, Sandboxed }

/// <summary>Permissions that a phone asks its user for.</summary>
public enum Permission { Camera = 1, Microphone = 2 }

// Facts about the program that scripts ask for. On a desktop it is a plain folder: not installed by a store, and nothing is streamed.
public static partial class App
{
    public delegate void AdvertisingIdListener(string id, bool mayTrack, string error);

    public static string ProductName => "Mirad";
    public static string CompanyName => "Mirad";
    public static string Identifier => "mirad.client";

    /// <summary>Differs from one build of the engine to the next.</summary>
    public static string BuildId => typeof(App).Module.ModuleVersionId.ToString("N");

    public static string EngineVersion => $"{typeof(App).Assembly.GetName().Version}";
    public static string Url => new Uri(AppPaths.Data).AbsoluteUri;

    public static bool IsPlaying => Game.Current != null;
    public static bool IsEditor => Platform is PlatformId.MacOSEditor or PlatformId.WindowsEditor or PlatformId.LinuxEditor;
    public static bool IsMobile => Platform is PlatformId.Android or PlatformId.IPhone or PlatformId.Tizen;
    public static bool IsConsole => Platform >= PlatformId.PlayStationVita;
    public static Reachability Reachability => Device.Reachability;

    public static InstallMode InstallMode => InstallMode.Folder;
    public static SandboxKind Sandbox => SandboxKind.None;
    public static string Store => "";
    public static string CloudProject => "";
    public static int StreamedBytes => 0;

    /// <summary>Desktop systems have no such permissions, so it is always granted.</summary>
    public static bool HasPermission(Permission permission) => true;

    public static AsyncOperation AskPermission(Permission permission) => AsyncOperation.Finished(HasPermission(permission));

    /// <summary>Always false: there is no advertising id, and the listener is never called.</summary>
    public static bool AskAdvertisingId(AdvertisingIdListener? listener) => false;

    /// <summary>1 for an existing scene, else 0.</summary>
    public static float StreamProgress(string scene) => CanLoad(scene) ? 1 : 0;

    /// <summary>Always 0: scenes have names and no numbers.</summary>
    public static float StreamProgress(int scene) => 0;

    public static bool CanLoad(string scene) => Scenes.Exists(scene);

    public static bool CanLoad(int scene) => false;
}
