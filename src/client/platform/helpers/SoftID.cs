using System.Globalization;
using System.Security.Cryptography;
using Common;
using Mirad;

namespace PlatformHelper;

/// <summary>The number of this installation, made at its first start.</summary>
public static class SoftID
{
    private const string KDeviceSoftIDFile = "soft-id-v2.data";

    /// <summary>Empty until <see cref="Init"/>.</summary>
    public static string id { get; private set; } = "";

    /// <summary>When the file can neither be read nor written, this run gets a number of its own.</summary>
    public static void Init()
    {
        var path = PathUtils.WriteablePath + KDeviceSoftIDFile;
        try
        {
            if (File.Exists(path))
                id = File.ReadLines(path).FirstOrDefault() ?? GenerateID();
            else
                Create(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            id = GenerateID();
        }
    }

    private static void Create(string path)
    {
        Directory.CreateDirectory(PathUtils.WriteablePath);
        File.WriteAllText(path, (id = GenerateID()) + "\n");
    }

    /// <summary>The time down to hundredths of a second, and three digits by chance.</summary>
    public static string GenerateID() =>
        string.Create(CultureInfo.InvariantCulture, $"{WallClock.LocalNow:yyyyMMddHHmmssff}{RandomNumberGenerator.GetInt32(100, 999)}");
}
