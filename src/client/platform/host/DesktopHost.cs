using System.Diagnostics;
using System.Net.NetworkInformation;
using Common;
using Launcher;
using PlatformHelper;
using Tamsik.UpdateForm.Hardware;

namespace Mirad;

/// <summary>
/// Stands in for a phone's host application on a desktop. It has no publisher: players log in with a name, nothing is for sale, and what is
/// reported goes nowhere. What only a phone has is answered as by a phone without it.
/// </summary>
public sealed class DesktopHost : IHostApplication
{
    private const int Kilobytes = 1024;
    private const double Megabyte = 1 << 20;

    public object? Call(string className, string method, object?[] arguments) => className switch
    {
        DeviceBridge.SDK_JAVA_CLASS => AnswerAsActivity(method, arguments),
        PlatformInterface.SDK_JAVA_CLASS => AnswerAsSdk(method, arguments),
        AndroidDeviceInfo.CN_PLUGIN_DEVICE_INFO_CLASS_NAME => DescribeDevice(method),
        AndroidMemoryInfo.CN_PLUGIN_MEMORY_CLASS_NAME => (int?)AnswerAsActivity(method, arguments) * Kilobytes,
        _ when className == PlatformHelper.AndroidPlayer.GetAndroidKivoPlayer().Name => DeviceBridge.SDK_JAVA_CLASS,
        _ => throw new TypeLoadException($"The host has no class {className}."),
    };

    private static object? AnswerAsActivity(string method, object?[] arguments) => method switch
    {
        "getVersinName" => App.Version,
        "getVersionCode" => Version.TryParse(App.Version, out var version) ? (version.Major * 100 + version.Minor) * 100 + Math.Max(0, version.Build) : 0,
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
        _ => Obey(method, arguments is [string text, ..] ? text : ""),
    };

    private static object? Obey(string command, string text)
    {
        switch (command)
        {
            case "excitGame" or "showExitDialog":
                App.Quit();
                break;
            case "findLoginType":
                // The game listens from here on. A desktop hangs on the mains and on a steady line, so one report is enough.
                Host.Send("setBatteryToKivo", """{"battery":100}""");
                Host.Send("setSignalStrength", """{"type":1,"level":4}""");
                break;
            case "restarAPP":
                Restart();
                break;
            case "installPackage":
                // A program cannot replace itself while it runs, so the player is shown the new one.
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
            case "CrashReport":
                // A copy for the operator: whoever reports a crash has said so in the engine's log.
                ULogFile.sharedInstance.LogEx(LogFile.UnHandleException, text);
                break;
        }
        return null;
    }

    private static object? AnswerAsSdk(string method, object?[] arguments)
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

    // The launcher asks before the game has read it.
    private static string InstallationId()
    {
        if (SoftID.id.Length == 0)
            SoftID.Init();
        return SoftID.id;
    }

    private static void Restart()
    {
        if (Environment.ProcessPath is { } program)
        {
            // A runtime that was told which program to run has to be told again.
            var isOwnProgram = Path.GetFileNameWithoutExtension(program) != "dotnet";
            var words = Environment.GetCommandLineArgs().Skip(isOwnProgram ? 1 : 0).ToArray();
            App.Quitting += () =>
            {
                // The next run reads them at once.
                StoredSettings.Save();
                using var next = Process.Start(program, words);
                // For whoever waits for this game to end: the next one takes its place.
                File.WriteAllText(Path.Combine(AppPaths.PersistentData, "successor"), $"{next.Id}");
            };
        }
        App.Quit();
    }
}
