using System.Diagnostics;

namespace Mirad.Engine;

/// <summary>Platform numbers as the game's servers know them.</summary>
public enum PlatformId
{
    MacOSEditor = 0, MacOS = 1, Windows = 2, WindowsEditor = 7, IPhone = 8, Android = 11, Linux = 13, LinuxEditor = 16, Web = 17,
    WindowsStoreX86 = 18, WindowsStoreX64 = 19, WindowsStoreArm = 20, Tizen = 23,
    PlayStationVita = 24, PlayStation4 = 25, PlayStationMobile = 26, XboxOne = 27, WiiU = 30, TvOS = 31, Switch = 32,
}

public enum SystemLanguage
{
    Unknown, Arabic, Chinese, ChineseSimplified, ChineseTraditional, Dutch, English, French, German, Indonesian, Italian,
    Japanese, Korean, Polish, Portuguese, Russian, Spanish, Thai, Turkish, Vietnamese,
}

/// <summary>The running program: focus, pause, quit.</summary>
public static class App
{
    /// <summary>Frames per second; 0 means unlimited. Game code also computes times from it, so it keeps the set value even when headless.</summary>
    public static int TargetFrameRate { get; set; } = 60;

    public static bool RunInBackground { get; set; } = true;

    public static string Version { get; set; } = "1.0.0";

    public static SystemLanguage Language { get; set; } = SystemLanguage.Unknown;

    public static PlatformId Platform { get; set; } = OperatingSystem.IsWindows() ? PlatformId.Windows : OperatingSystem.IsMacOS() ? PlatformId.MacOS
        : PlatformId.Linux;

    /// <summary>The higher, the more time of each frame goes into finishing background loads.</summary>
    public static ThreadPriority LoadingPriority { get; set; } = ThreadPriority.BelowNormal;

    public static bool HasFocus { get; private set; } = true;

    /// <summary>The game ends after this frame unless <see cref="CancelQuit"/> is called.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>Raised last, after the quit hooks.</summary>
    public static event Action? Quitting;

    /// <summary>True when the program goes to the background, false when it returns.</summary>
    public static event Action<bool>? Pausing;

    public static event Action? LowMemory;

    /// <summary>Raised each frame before the cameras draw.</summary>
    public static event Action? BeforeRender;

    public static void Quit() => IsQuitting = true;

    public static void CancelQuit() => IsQuitting = false;

    /// <summary>Opens a web address in the player's browser. Anything else is refused.</summary>
    public static void OpenUrl(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Log.Warning($"Not a web address: \"{url}\"");
            return;
        }
        Open(address.AbsoluteUri);
    }

    /// <summary>Opens a folder in the player's file manager. Anything else is refused.</summary>
    public static void ShowFolder(string folder)
    {
        if (Directory.Exists(folder)) Open(Path.GetFullPath(folder));
    }

    // Passed as a single argument and without a shell, so that nothing in it can run as a command.
    private static void Open(string target)
    {
        try
        {
            var opener = OperatingSystem.IsWindows() ? "explorer" : OperatingSystem.IsMacOS() ? "open" : "xdg-open";
            Process.Start(opener, [target]).Dispose();
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or PlatformNotSupportedException)
        {
            Log.Warning($"{target} can't be opened: {e.Message}");
        }
    }

    /// <summary>Called by the device when the program goes to the background or returns.</summary>
    public static void ReportPause(bool paused)
    {
        HasFocus = !paused;
        World.Current.RunPause(paused);
        Pausing?.Invoke(paused);
    }

    public static void ReportLowMemory() => LowMemory?.Invoke();

    internal static void RaiseBeforeRender() => BeforeRender?.Invoke();

    internal static void RaiseQuitting() => Listeners.Tell(Quitting);

    internal static void Restart() => IsQuitting = false;

    // Facts about the program that scripts ask for. On a desktop it is a plain folder: not installed by a store, and nothing is streamed.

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

public enum InstallMode { Unknown, Store, Folder }

public enum SandboxKind { Unknown, None, Sandboxed }

/// <summary>Permissions that a phone asks its user for.</summary>
public enum Permission { Camera = 1, Microphone = 2 }
