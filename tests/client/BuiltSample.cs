using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Mirad.Sample;

namespace Mirad.Tests;

/// <summary>The sample world, built once for all tests. It stays among the artifacts until its sources or its builder change.</summary>
internal static class BuiltSample
{
    private static readonly string s_sources = Path.GetDirectoryName(PanelWorld.Templates)!;
    private static readonly Lazy<string> s_folder = new(() => SharedFolders.Keep($"sample {SourceHash()}", () => Pairs(SampleWorld.Build(Sources, new()))));
    private static readonly Lazy<FileSet> s_files = new(() => Read(Folder));
    private static readonly Lazy<WorldPlan> s_plan = new(() => ServerSources.Read(Sources));

    public static SourceFolder Sources => new(s_sources);

    public static FileSet Files => s_files.Value;

    /// <summary>Where the files lie, for <see cref="AssetFolder.Show"/>.</summary>
    public static string Folder => s_folder.Value;

    /// <summary>What the servers know of it.</summary>
    public static WorldPlan Plan => s_plan.Value;

    /// <summary>A folder with a part of the files, and with others.</summary>
    public static string FolderWith(Func<string, bool> wanted, params (string Path, byte[] Bytes)[] others) =>
        SharedFolders.Of(Pairs(Files).Where(file => wanted(file.Path)).Concat(others));

    private static IEnumerable<(string Path, byte[] Bytes)> Pairs(FileSet files) => files.Files.Select(file => (file.Key, file.Value));

    private static FileSet Read(string folder)
    {
        var files = new FileSet();
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            files.Add(Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllBytes(file));
        return files;
    }

    private static string SourceHash()
    {
        var builder = typeof(SampleWorld).Assembly;
        var programs = builder.GetReferencedAssemblies().Where(name => name.Name!.StartsWith("Mirad")).Select(Assembly.Load).Append(builder);
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var program in programs) hash.AppendData(program.ManifestModule.ModuleVersionId.ToByteArray());
        foreach (var file in Directory.EnumerateFiles(s_sources, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".cs")).Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(s_sources, file)));
            hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexString(hash.GetCurrentHash())[..32];
    }
}
