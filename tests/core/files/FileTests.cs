/*
 * Exercises reading from packages, unpacking, path checks, file trees, XML texts, digests and text
 * numbering on real files. Each test works in a temporary folder of its own, which Dispose deletes
 * afterwards. PackageWith builds the zip archives that the package and unpacking tests read. The
 * package path is static state, so the test that sets it must also reset it.
 */
using System.IO.Compression;
using Common;
using Tarsel.Xml;
using Xunit;

namespace Mirad.Tests;

[Collection("Process-wide state")]
public sealed class FileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("files").FullName;

    /// <summary>
    /// xUnit creates a new instance for each test and disposes it afterwards, so no files pass from
    /// one test to the next.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, true);

    private string PackageWith(params (string Name, string Text)[] entries)
    {
        var path = $"{_folder}/package{Guid.NewGuid():N}.zip";
        using var archive = System.IO.Compression.ZipFile.Open(path, ZipArchiveMode.Create);
        foreach (var (name, text) in entries)
        {
            // The writer is closed at the end of each round, because an archive in Create mode
            // allows one open entry at a time. The archive itself is completed when the method
            // returns.
            using var writer = new StreamWriter(archive.CreateEntry(name).Open());
            writer.Write(text);
        }
        return path;
    }

    [Fact]
    public void A_packaged_file_is_found_and_read_like_any_other()
    {
        FileUtils.JarFilePath = PackageWith(("assets/tables/a.txt", "packed"));
        try
        {
            var path = PathUtils.ASSETSBUNDLE_PATH + "/tables/a.txt";
            Assert.True(FileUtils.Exist(path));
            // Names inside a package are case-sensitive.
            Assert.False(FileUtils.Exist(PathUtils.ASSETSBUNDLE_PATH + "/tables/A.txt"));
            Assert.Equal("packed"u8, FileUtils.OpenFile(path, out var length)!);
            Assert.Equal(6, length);
            using var stream = FileUtils.OpenFileStream(path, out _, out var packed);
            Assert.True(packed);
            // A stream that is already open must stay readable after the package is released.
            FileUtils.ReleaseJarFile();
            Assert.Equal("packed", new StreamReader(stream!).ReadToEnd());
            Assert.Null(FileUtils.OpenFileStream(PathUtils.ASSETSBUNDLE_PATH + "/tables/b.txt"));
        }
        finally
        {
            // Without this reset, later tests in the process would go on looking in a package that
            // has been deleted.
            FileUtils.JarFilePath = null;
        }
    }

    [Fact]
    public void Many_threads_read_a_package_at_once()
    {
        // Each entry repeats its own number 5000 times, so bytes mixed up between threads would
        // show. A thousand reads over 50 entries make 20 per entry.
        var entries = Enumerable.Range(0, 50).Select(i => ($"assets/{i}", string.Concat(Enumerable.Repeat(i, 5000)))).ToArray();
        using var package = new Package(PackageWith(entries));
        Parallel.For(0, 1000, i =>
        {
            using var reader = new StreamReader(package.Open(entries[i % 50].Item1, out _)!);
            Assert.Equal(entries[i % 50].Item2, reader.ReadToEnd());
        });
    }

    /// <summary>
    /// What counts is where the path ends up: "a/../b.txt" returns into the folder and passes,
    /// while "a/../../b.txt" leaves it. Backslashes separate too. An empty name and "a/.." mean the
    /// folder itself and are refused.
    /// </summary>
    [Theory]
    [InlineData("a/b.txt", true)]
    [InlineData("a/../b.txt", true)]
    [InlineData("../b.txt", false)]
    [InlineData("a/../../b.txt", false)]
    [InlineData("a\\..\\..\\b.txt", false)]
    [InlineData("/etc/b.txt", false)]
    [InlineData("c:/b.txt", false)]
    [InlineData("", false)]
    [InlineData("a/..", false)]
    public void Untrusted_file_names_stay_in_their_folder(string name, bool stays) =>
        Assert.Equal(stays, PathUtils.TryJoinBelow("/data", name, out _));

    [Fact]
    public void Unpacking_skips_entries_outside_of_the_folder()
    {
        // The two entries starting with "../" would land beside the target folder. They are
        // skipped without stopping the others, and "empty/" still becomes a folder.
        GZipUtils.UnZipFileAll(PackageWith(("d/e.txt", "inside"), ("../out.txt", "outside"), ("empty/", ""), ("../out/", "")), _folder + "/target");
        Assert.Equal("inside", File.ReadAllText(_folder + "/target/d/e.txt"));
        Assert.Equal((true, false), (Directory.Exists(_folder + "/target/empty"), Directory.Exists(_folder + "/out")));
        Assert.False(File.Exists(_folder + "/out.txt"));

        Assert.True(GZipUtils.ZipFile(_folder + "/target/d/e.txt", _folder + "/locked.zip", "key"));
        // The entry is called just "e.txt", since packing a single file drops its folders.
        GZipUtils.UnZipFile(_folder + "/locked.zip", "e.txt", _folder + "/again", "key");
        Assert.Equal("inside", File.ReadAllText(_folder + "/again/e.txt"));
        Assert.False(GZipUtils.ZipFile(_folder + "/absent", _folder + "/absent.zip"));
    }

    [Fact]
    public void A_tree_is_listed_and_deleted_without_following_links()
    {
        Directory.CreateDirectory(_folder + "/other");
        FileUtils.SaveStringFile(_folder + "/other/kept.txt", "1");
        FileUtils.SaveStringFile(_folder + "/tree/a/b.txt", "1");
        FileUtils.SaveStringFile(_folder + "/tree/c.txt", "1");
        Directory.CreateSymbolicLink(_folder + "/tree/link", _folder + "/other");
        // The predicate names what to leave out, here c.txt. The file behind the link isn't listed
        // either, and RemoveTree must delete the link but not its target.
        Assert.Equal([_folder + "/tree/a/b.txt"], FileUtils.GetFileList(_folder + "/tree", path => path.EndsWith("c.txt"), true));
        Assert.True(FileUtils.RemoveTree(_folder + "/tree", true));
        Assert.False(Directory.Exists(_folder + "/tree"));
        Assert.True(File.Exists(_folder + "/other/kept.txt"));
    }

    [Fact]
    public void A_file_that_cannot_be_saved_leaves_no_part_of_it()
    {
        // A folder already occupies the target name, so saving has to fail. GetFiles doesn't list
        // folders, so anything it found would be a leftover of the attempt.
        Directory.CreateDirectory(_folder + "/photo.png");
        Assert.False(FileUtils.SaveStringFile(_folder + "/photo.png", "1"));
        Assert.Empty(Directory.GetFiles(_folder));
    }

    [Fact]
    public void Texts_of_a_document_are_found_by_their_tags()
    {
        var path = _folder + "/new/LocalVersion.xml";
        var root = TarselXmlUtils.LoadXmlContent("<any><LoadMode>2</LoadMode><deep><er>x</er></deep></any>");
        // The first part of the path isn't compared with the root's name, so "local_info" and "a"
        // both work for the root "any". A missing tag gives an empty text.
        Assert.Equal(("2", "x", ""), (TarselXmlUtils.Parse(root, "local_info/LoadMode"), TarselXmlUtils.Parse(root, "a/deep/er"),
            TarselXmlUtils.Parse(root, "a/b/c")));
        Assert.True(TarselXmlUtils.Set(root, "any/LoadMode", "1"));
        Assert.False(TarselXmlUtils.Set(root, "any/absent", "1"));
        Assert.True(TarselXmlUtils.SaveXml(path, root));
        Assert.StartsWith("<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n<any>", File.ReadAllText(path));
        Assert.Equal("1", TarselXmlUtils.Parse(TarselXmlUtils.LoadXml(path), "any/LoadMode"));
        // A document with a DTD is rejected as a whole and gives null, so its entities are never
        // expanded.
        Assert.Null(TarselXmlUtils.LoadXmlContent("<!DOCTYPE a [<!ENTITY b 'c'>]><a>&b;</a>"));
    }

    [Fact]
    public void Digests_match_known_MD5_values()
    {
        FileUtils.SaveStringFile(_folder + "/abc", "abc");
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", MD5Utils.GetMd5HashFile(_folder + "/abc"));
        // The hexadecimal digits are compared without regard to case.
        Assert.True(MD5Utils.VerifyMd5Hash("abc", "900150983CD24FB0D6963F7D28E17F72"));
        Assert.False(MD5Utils.VerifyMd5HashFile(_folder + "/absent", ""));
        Assert.Equal(4280210029u, StringHashGen.DefaultHashString("A"));
    }

    [Fact]
    public void Each_text_gets_a_number_until_all_are_used()
    {
        // Every text hashes to 2, so b moves on to 3 and c wraps round to 0, while the repeated a
        // gets its 2 again. The limit is three texts, so d gets none. 99 would mark a failed call.
        var numbers = new StringHashGen(3, _ => 2);
        Assert.Equal([2u, 3u, 0u, 2u], new[] { "a", "b", "c", "a" }.Select(text => numbers.GetValue(text, out var value) ? value : 99));
        Assert.False(numbers.GetValue("d", out _));
    }
}
