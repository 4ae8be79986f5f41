/*
 * Builds the sample world at most once per state of its sources and builder, and keeps it as a zip
 * whose name contains a hash of both. The first use of Files takes a lock shared by all test
 * processes, then reads the zip or builds and stores it. Within a process, Lazy keeps the result
 * for later callers.
 */
using System.IO.Compression;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Mirad.Sample;

namespace Mirad.Tests;

/// <summary>The sample world, built once for all tests and processes. It lies among the artifacts until its sources or its builder change.</summary>
internal static class BuiltSample
{
    private static readonly string s_sources = Path.GetDirectoryName(PanelWorld.Templates)!;
    private static readonly string s_store = Path.GetFullPath(s_sources + "/../artifacts/tests");
    private static readonly Lazy<FileSet> s_files = new(() => ReadOrBuild($"{s_store}/sample-{SourceHash()}.zip"));
    private static readonly Lazy<WorldPlan> s_plan = new(() => ServerSources.Read(Sources));

    public static SourceFolder Sources => new(s_sources);

    public static FileSet Files => s_files.Value;

    /// <summary>What the servers know of it.</summary>
    public static WorldPlan Plan => s_plan.Value;

    private static FileSet ReadOrBuild(string file)
    {
        // Must come before the lock: a missing folder also raises an IOException, and AwaitTurn
        // would then wait forever.
        Directory.CreateDirectory(s_store);
        using var turn = AwaitTurn();
        // Looked up only while holding the lock, so a process that waited finds what the one
        // before it built.
        if (File.Exists(file)) return Read(file);
        foreach (var old in Directory.EnumerateFiles(s_store, "*.zip")) File.Delete(old);
        var files = SampleWorld.Build(Sources, new());
        // Written under another name and then renamed, so that an interrupted run leaves no
        // incomplete zip under the final name.
        File.WriteAllBytes(file + ".new", FileSet.Zip(files.Files));
        File.Move(file + ".new", file);
        return files;
    }

    // The tests run in several processes, and all of them begin with this.
    private static FileStream AwaitTurn()
    {
        while (true)
        {
            try
            {
                return new($"{s_store}/lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException)
            {
                Thread.Sleep(20);
            }
        }
    }

    private static FileSet Read(string file)
    {
        var files = new FileSet();
        using var package = ZipFile.OpenRead(file);
        foreach (var entry in package.Entries)
        {
            var bytes = new byte[entry.Length];
            using var content = entry.Open();
            content.ReadExactly(bytes);
            // Zip puts "assets/" before each path; without it, the paths are again those of a
            // fresh build.
            files.Add(entry.FullName["assets/".Length..], bytes);
        }
        return files;
    }

    private static string SourceHash()
    {
        var builder = typeof(SampleWorld).Assembly;
        var programs = builder.GetReferencedAssemblies().Where(name => name.Name!.StartsWith("Mirad")).Select(Assembly.Load).Append(builder);
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var program in programs) hash.AppendData(program.ManifestModule.ModuleVersionId.ToByteArray());
        // The hash depends on the order of files, which the enumeration doesn't guarantee.
        foreach (var file in Directory.EnumerateFiles(s_sources, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".cs"))
            .Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(s_sources, file)));
            hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexString(hash.GetCurrentHash())[..32];
    }
}
