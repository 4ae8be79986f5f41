using System.Diagnostics;
using System.Net.NetworkInformation;
using Common;
using Launcher;
using PlatformHelper;
using Tamsik.UpdateForm.Hardware;

namespace Mirad;

/// <summary>
/// Replaces a phone's host application on a desktop. There is no publisher: players log in with a name, nothing is for sale, and
/// events are discarded. Functions that only phones have respond like a phone without them.
/// </summary>
public sealed class DesktopHost : IHostApplication
{
    private const int Kilobytes = 1024;
    private const double Megabyte = 1 << 20;

    public object? Call(string className, string method, object?[] arguments) => className switch
    {
        DeviceBridge.SDK_JAVA_CLASS => CallActivity(method, arguments),
        PlatformInterface.SDK_JAVA_CLASS => CallSdk(method, arguments),
        AndroidDeviceInfo.CN_PLUGIN_DEVICE_INFO_CLASS_NAME => DescribeDevice(method),
        AndroidMemoryInfo.CN_PLUGIN_MEMORY_CLASS_NAME => (int?)CallActivity(method, arguments) * Kilobytes,
        _ when className == PlatformHelper.AndroidPlayer.GetAndroidKivoPlayer().Name => DeviceBridge.SDK_JAVA_CLASS,
        _ => throw new TypeLoadException($"The host has no class {className}."),
    };

    private static object? CallActivity(string method, object?[] arguments) => method switch
    {
        "getVersinName" => App.Version,
        "getVersionCode" => Version.TryParse(App.Version, out var version) ? (version.Major * 100 + version.Minor) * 100 + Math.Max(0, version.Build)
            : 0,
        "getIMEI" => InstallationId(),
        "getDeviceInfo" => $"{Device.Model} {Device.OperatingSystem}",
        "getCPUABI" => Device.Processor.ToLowerInvariant(),
        "getSoFilePath" => AppPaths.Data,
        "getObbFilePath" => AppPaths.PersistentData + "/Expansion/main.obb",
        "getIsMp4Playing" => Movie.IsPlaying,
        "getCutout" => (int)Cutout.Absent,
        "GetSystemLanguage" => LanguageSelector.GetDefaultSystemLanguage(),
        "getConnectedType" => (int)(Device.Reachability == Reachability.None ? Connection.None : Connection.Local),
        "getSystemFreeMemory" => Math.Max(0, Device.Memory - Device.UsedMemory),
        "getUsedMemoryBySelf" => Device.UsedMemory,
        "GetFreeDiskspaceMByte" => new DriveInfo(AppPaths.PersistentData).AvailableFreeSpace / Megabyte,
        "cheakAudioPermission" or "cheakExternalPermission" => true,
        _ => Execute(method, arguments is [string text, ..] ? text : ""),
    };

    private static object? Execute(string command, string text)
    {
        switch (command)
        {
            case "excitGame" or "showExitDialog":
                App.Quit();
                break;
            case "findLoginType":
                // The game's receivers exist from here on. A desktop has mains power and a stable connection, so one report is enough.
                Host.Send("setBatteryToKivo", """{"battery":100}""");
                Host.Send("setSignalStrength", """{"type":1,"level":4}""");
                break;
            case "restarAPP":
                Restart();
                break;
            case "installPackage":
                // A running program can't replace itself, so the folder with the new version is opened for the player.
                App.ShowFolder(Path.GetDirectoryName(text)!);
                App.Quit();
                break;
            case "jumpToStorageActivity":
                App.ShowFolder(AppPaths.PersistentData);
                Host.Send("onClearStoregeResult");
                break;
            case "CopyToClipboard":
                Hardware.Current.Window.Clipboard = text;
                break;
            case "RefreshPhoto":
                CopyToPictures(text);
                break;
            case "CrashReport":
                // Only for the operator: the caller has already logged the crash in the engine's log.
                ULogFile.sharedInstance.LogEx(LogFile.UnHandleException, text);
                break;
        }
        return null;
    }

    // On a desktop, photos are stored in the player's pictures folder instead of a gallery.
    private static void CopyToPictures(string photo)
    {
        try
        {
            var pictures = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.Create);
            var own = Directory.CreateDirectory(Path.Combine(pictures, App.ProductName)).FullName;
            File.Move(photo, Path.Combine(own, Path.GetFileName(photo)), true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The photo stays at {photo}: {e.Message}");
        }
    }

    private static object? CallSdk(string method, object?[] arguments)
    {
        if (method == "openUrl")
            App.OpenUrl((string)arguments[0]!);
        else if (method == "doSdkLogin")
            Host.Send("LoginCancel");
        return null;
    }

    private static object? DescribeDevice(string method) => method switch
    {
        "getNumCores" => Device.ProcessorCount,
        "GetBatteryRemain" => 1f,
        "GetMacAddress" => NetworkInterface.GetAllNetworkInterfaces()
            .FirstOrDefault(card => card.NetworkInterfaceType != NetworkInterfaceType.Loopback)?.GetPhysicalAddress().ToString(),
        _ => null,
    };

    // The launcher asks for the id before the game has loaded it.
    private static string InstallationId()
    {
        if (SoftID.id.Length == 0) SoftID.Init();
        return SoftID.id;
    }

    private static void Restart()
    {
        if (Environment.ProcessPath is { } program)
        {
            // When started as "dotnet Game.dll", the name of the DLL has to be passed on too.
            var isOwnProgram = Path.GetFileNameWithoutExtension(program) != "dotnet";
            var words = Environment.GetCommandLineArgs().Skip(isOwnProgram ? 1 : 0).ToArray();
            App.Quitting += StartNext;

            void StartNext()
            {
                App.Quitting -= StartNext;
                // Saved now, because the next process reads the settings at once.
                StoredSettings.Save();
                using var next = Process.Start(program, words);
                // Tells a process that waits for this game to end which process replaces it.
                File.WriteAllText(Path.Combine(AppPaths.PersistentData, "successor"), $"{next.Id}");
            }
        }
        App.Quit();
    }
}
