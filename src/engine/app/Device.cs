using System.Security.Cryptography;
using System.Text;
namespace Mirad.Engine;

public enum Reachability { None = 0, Carrier = 1, LocalNetwork = 2 }

/// <summary>Facts about the machine, for the game's reports and quality settings.</summary>
public static class Device
{
    public static string Model { get; } = "PC";
    public static string Name { get; } = Environment.MachineName;

    /// <summary>Survives a reinstall. A hash, because the machine id itself should stay private.</summary>
    public static string UniqueId { get; } = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes("Mirad " + MachineId()))
        .AsSpan(0, 16));

    public static string OperatingSystem { get; } = System.Runtime.InteropServices.RuntimeInformation.OSDescription;
    public static string Processor { get; } = System.Runtime.InteropServices.RuntimeInformation.ProcessArchitecture.ToString();
    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>Megabytes available to the game.</summary>
    public static int Memory => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>Megabytes used by the game.</summary>
    public static int UsedMemory => (int)(Environment.WorkingSet >> 20);

    public static string GraphicsName => Hardware.Present ? Hardware.Current.Renderer.Facts.Name : "";
    public static string GraphicsVendor => Hardware.Current.Renderer.Facts.Vendor;
    public static string GraphicsVersion => Hardware.Current.Renderer.Facts.Version;
    public static int GraphicsMemory => 1024;
    public static int ShaderLevel => 35;
    public static bool SupportsImageEffects => true;
    public static string GraphicsKind => "OpenGL";

    // What the renderer uses, not what the driver could do.
    public static bool SupportsAstc => false;
    public static bool ReversesDepth => false;
    public static bool SupportsRenderTarget(string format) => format is "ARGB32" or "RGB565" or "ARGBHalf";

    public static Reachability Reachability =>
        System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable() ? Reachability.LocalNetwork : Reachability.None;

    private static string MachineId()
    {
        const string file = "/etc/machine-id";
        try
        {
            if (System.OperatingSystem.IsWindows()
                && Microsoft.Win32.Registry.GetValue(@"HKEY_LOCAL_MACHINE\SOFTWARE\Microsoft\Cryptography", "MachineGuid", null) is string number)
                return number;
            if (File.Exists(file)) return File.ReadAllText(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            // Without a machine id, the machine's name is used.
        }
        return Environment.MachineName;
    }
}
