using System.Globalization;
using System.Security.Cryptography;
using Common;
using Mirad;

namespace PlatformHelper;

/// <summary>The id of this installation, created at its first start.</summary>
public static class SoftID
{
    private const string KDeviceSoftIDFile = "soft-id-v2.data";

    /// <summary>Empty until <see cref="Init"/>.</summary>
    public static string id { get; private set; } = "";

    /// <summary>If the file can neither be read nor written, the id is only valid for this run.</summary>
    public static void Init()
    {
        var path = PathUtils.WriteablePath + KDeviceSoftIDFile;
        try
        {
            if (File.Exists(path))
                id = File.ReadLines(path).FirstOrDefault() ?? GenerateID();
            else
                FileUtils.SaveStringFile(path, (id = GenerateID()) + "\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            id = GenerateID();
        }
    }

    /// <summary>The time in hundredths of a second, and three random digits.</summary>
    public static string GenerateID() =>
        string.Create(CultureInfo.InvariantCulture, $"{WallClock.LocalNow:yyyyMMddHHmmssff}{RandomNumberGenerator.GetInt32(100, 999)}");
}
