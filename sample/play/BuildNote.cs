using System.Security.Cryptography;
using System.Text;

namespace Mirad.Sample;

/// <summary>Stores a hash of the sources and the builder, so that an unchanged world isn't built again.</summary>
internal sealed class BuildNote(string folder, string sources, VersionFiles.Settings edition, bool offersUpdate)
{
    private readonly string _file = Path.Combine(folder, "built"), _text = Describe(sources, edition, offersUpdate);

    public bool IsCurrent => File.Exists(_file) && File.ReadAllText(_file) == _text
        && File.Exists(Path.Combine(folder, "assets", "LocalMap.map")) && File.Exists(Path.Combine(folder, "content", "ResourceVersion.xml"));

    /// <summary>Call it before a build, so that an interrupted one isn't taken for complete.</summary>
    public void Erase() => File.Delete(_file);

    public void Write() => File.WriteAllText(_file, _text);

    private static string Describe(string sources, VersionFiles.Settings edition, bool offersUpdate) =>
        Sum(sources, $"{edition} {string.Join(' ', edition.LeftOut)} {offersUpdate}\n");

    /// <summary>Changes with every file in the folder, and with the programs.</summary>
    public static string Sum(string folder, string options = "")
    {
        var text = new StringBuilder(options);
        var programs = new DirectoryInfo(AppContext.BaseDirectory).EnumerateFiles("Mirad.*.dll");
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Concat(programs)
            .OrderBy(file => file.FullName, StringComparer.Ordinal))
            text.Append($"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}\n");
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }
}
