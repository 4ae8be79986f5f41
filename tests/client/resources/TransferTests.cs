/*
 * Covers the path of an update from the server to the disk: parsing file lists, downloading ranges
 * of a pack with resume and checksum, unpacking, queueing work for threads, copying out of the
 * installed package and comparing lists. ContentServer plays the server and can break off, ignore
 * ranges or serve changed bytes. Files go into the Folder of the base class. The tests check the
 * result codes, and also what is left on the disk after a failure, since the next attempt builds
 * on it.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Common;
using Tamsik.Update.Download;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class TransferTests : GameTest
{
    /// <summary>
    /// The seed is fixed, so a call with the same count gives the same bytes. Tests can therefore
    /// create the expected content again instead of keeping it.
    /// </summary>
    private static byte[] Bytes(int count)
    {
        var bytes = new byte[count];
        new Random(5).NextBytes(bytes);
        return bytes;
    }

    /// <summary>
    /// A record starts with eight numbers, each padded to 10 characters, which makes a header of
    /// 80. The folder, the name and the checksum twice follow without separators, so they can only
    /// be split by the lengths in the header.
    /// </summary>
    private static string Record(int begin, int end, string dir, string name, int size, string md5) =>
        string.Concat(new object[] { begin, end, dir.Length, name.Length, md5.Length, size, size, 12 }.Select(number => $"{number,10}")) + dir + name
        + md5 + md5;

    [Fact]
    public void Damaged_file_lists_are_rejected()
    {
        var whole = Record(0, 300, "ui/", "a.bin", 5, new string('a', 32)) + Record(300, 700, "", new string('n', 300), 7, new string('b', 32));
        var file = Folder + "/LocalMap.map";
        File.WriteAllText(file, whole);
        var map = new MapFileManage();
        Assert.True(map.parseMapFile(file, "http://pack", Folder));
        Assert.Equal(["ui/a.bin", new string('n', 300)], map.GetMapFileDataList().Select(record => record.ReletePath));
        // The content starts after 128 bytes, the folder (3), the name (5) and one checksum (32),
        // here at 168. DataEnd is inclusive, one less than the record's end of 300.
        Assert.Equal((128 + 3 + 5 + 32, 299L, 12u), (map.GetMapFileDataList()[0].DataBegin, map.GetMapFileDataList()[0].DataEnd,
            map.GetMapFileDataList()[0].AssetCode));

        // The broken lists are one character short, cut off inside the second header (the first
        // record takes 152 characters), followed by a blank header, and naming a folder outside
        // the target.
        foreach (var broken in new[] { whole[..^1], whole[..200], whole + new string(' ', 80), Record(0, 9, "../", "x", 1, "") })
        {
            File.WriteAllText(file, broken);
            Assert.False(new MapFileManage().parseMapFile(file, "", Folder));
        }
        // An empty list is valid and has no files, while a missing one is a failure.
        File.WriteAllText(file, "");
        Assert.True(new MapFileManage().parseMapFile(file, "", Folder));
        Assert.False(new MapFileManage().parseMapFile(file + "x", "", Folder));
    }

    private static int Download(MapFileData file, string url, string target) =>
        new HttpDownload { MapFileData = file }.StartDownload(url, target, file.DataBegin, file.DataEnd, false);

    /// <summary>
    /// Describes content that starts 128 bytes after begin. For 1000 and 80,000, End is 81,128 and
    /// the inclusive range is 1128 to 81,127. The checksum covers the content only.
    /// </summary>
    private MapFileData FileIn(byte[] pack, int begin, int size)
    {
        var file = new MapFileData { Begin = begin, End = begin + 128 + size, FileSize = size };
        file.Md5 = Convert.ToHexStringLower(MD5.HashData(pack.AsSpan((int)file.DataBegin, size)));
        return file;
    }

    [Fact]
    public void An_interrupted_download_resumes()
    {
        var pack = Bytes(100_000);
        using var server = new ContentServer(pack) { BreaksAfter = 30_000 };
        var file = FileIn(pack, 1000, 80_000);
        var target = Folder + "/deep/a.bin";
        Assert.Equal(CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD, Download(file, server.Url, target));
        var arrived = new FileInfo(target + ".carvane").Length;
        // What arrived before the break stays in a partial file beside the target. Its length
        // varies, but is at least one byte, or there would be nothing to resume.
        Assert.InRange(arrived, 1, 30_000);
        server.BreaksAfter = int.MaxValue;
        Assert.Equal(CodeDefine.RET_SUCCESS, Download(file, server.Url, target));
        Assert.Equal(pack[1128..81_128], File.ReadAllBytes(target));
        // The second request starts where the partial file ends. With 30,000 bytes there, that
        // would be 31,128.
        Assert.Equal([$"bytes=1128-81127", $"bytes={1128 + arrived}-81127"], server.Ranges);
        Assert.False(File.Exists(target + ".carvane"));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_login_page_does_not_replace_a_partial_download(bool statesLength)
    {
        // This server answers a range request with its whole content, so the reply must not be
        // appended to the part.
        using var server = new ContentServer("<html>Log in</html>"u8.ToArray()) { KnowsRanges = false, StatesLength = statesLength };
        var part = Folder + "/game.apk.tmp";
        File.WriteAllBytes(part, Bytes(5000));
        var download = new FileDownload();
        download.DownloadFile(part, server.Url, true);
        Assert.Equal(Bytes(5000), File.ReadAllBytes(part));
        // Without progress, the launcher would take the download for stalled.
        download.GetCurDownInfo(out _, out _, out var arrived);
        Assert.Equal(server.Pack.Length, arrived);
        // A reply longer than the 5,000 bytes at hand is taken as the full file and replaces them,
        // although the server still ignores ranges.
        server.Pack = Bytes(200_000);
        new FileDownload().DownloadFile(part, server.Url, true);
        Assert.Equal(Bytes(200_000), File.ReadAllBytes(part));
    }

    [Fact]
    public void Connection_resets_fail_the_download_at_any_point()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        // The loop has no exit of its own. When the listener is disposed, AcceptSocket throws and
        // ends the task, whose exception nobody observes.
        _ = Task.Run(() =>
        {
            while (true)
            {
                using var connection = listener.AcceptSocket();
                // Lingering for zero seconds makes the close send a reset instead of an orderly
                // end of the connection.
                connection.LingerState = new(true, 0);
            }
        }, TestContext.Current.CancellationToken);
        // Now and then the reset comes before the client has looked at its new connection.
        Parallel.For(0, 2000, new() { MaxDegreeOfParallelism = 4 }, i => Assert.Equal(CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD,
            Download(new MapFileData { End = 1000, FileSize = 100 }, $"http://{listener.LocalEndpoint}/", $"{Folder}/{i}")));
    }

    [Fact]
    public void A_modified_file_and_a_server_without_ranges_are_rejected()
    {
        var pack = Bytes(10_000);
        // The server gets a copy, so changing its bytes below does not touch the pack from which
        // the checksum was taken.
        using var server = new ContentServer([.. pack]);
        var file = FileIn(pack, 0, 1);
        var target = Folder + "/a.bin";
        File.WriteAllText(target, "old");
        // The one byte of the file now differs from its checksum. The download must fail and leave
        // the old target alone. The decrement further down restores the byte.
        server.Pack[128]++;
        Assert.Equal(CodeDefine.RET_FAIL, Download(file, server.Url, target));
        Assert.Equal("old", File.ReadAllText(target));
        server.KnowsRanges = false;
        Assert.Equal(CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD, Download(file, server.Url, target));
        server.KnowsRanges = true;
        server.Pack[128]--;
        Assert.Equal(CodeDefine.RET_SUCCESS, Download(file, server.Url, target));
        // Of one byte, not of everything from there on.
        Assert.Equal("bytes=128-128", server.Ranges[^1]);

        var aborted = new HttpDownload { MapFileData = file };
        // An abort before the start is remembered, so the download is skipped with a code of its
        // own.
        aborted.Abort(null);
        Assert.Equal(CodeDefine.RET_SKIP_BY_ABORT, aborted.StartDownload(server.Url, Folder + "/b.bin", file.DataBegin, file.DataEnd, false));
    }

    [Fact]
    public void A_packed_file_without_its_entry_is_kept()
    {
        // Only a script is in this archive and no entry for a.bin, so nothing is unpacked, the
        // result is an empty path and the archive stays.
        using (var zip = ZipFile.Open(Folder + "/a.c", ZipArchiveMode.Create))
            zip.CreateEntry("main.lua");
        Assert.Equal("", PackedFile.UnzipFile(Folder + "/a.c"));
        Assert.Equal(["a.c"], Directory.GetFiles(Folder).Select(Path.GetFileName));
    }

    [Fact]
    public void A_packed_file_is_truncated_at_its_stated_length()
    {
        using (var zip = ZipFile.Open(Folder + "/a.c", ZipArchiveMode.Create))
        using (var entry = zip.CreateEntry("a.bin.temp").Open())
            entry.Write(new byte[1 << 20]);
        var bytes = File.ReadAllBytes(Folder + "/a.c");
        // This signature starts an entry in the archive's central directory. The uncompressed size
        // lies 24 bytes after it, and is set to 10 while the data really unpacks to 1 MiB.
        var directory = bytes.AsSpan().LastIndexOf("PK\x01\x02"u8);
        BitConverter.TryWriteBytes(bytes.AsSpan(directory + 24), 10);
        File.WriteAllBytes(Folder + "/a.c", bytes);
        // Unpacking may either stop at the limit or throw. What counts is that no file, not even a
        // temporary one, grows beyond 10 bytes.
        try
        {
            PackedFile.UnzipFile(Folder + "/a.c", maxBytes: 10);
        }
        catch (InvalidDataException) { }
        Assert.All(Directory.GetFiles(Folder, "a.bin*"), file => Assert.InRange(new FileInfo(file).Length, 0, 10));
    }

    [Fact]
    public void A_packed_file_is_replaced_by_its_content()
    {
        // Of the two entries, only the one named after the archive is unpacked. It replaces the
        // old a.bin, and the archive itself is deleted.
        using (var zip = ZipFile.Open(Folder + "/a.c", ZipArchiveMode.Create))
        {
            zip.CreateEntry("Scripts/main.lua");
            using var entry = zip.CreateEntry("a.bin.temp").Open();
            entry.Write("unpacked"u8);
        }
        File.WriteAllText(Folder + "/a.bin", "old");
        PackedFile.UnzipFile(Folder + "/a.c");
        Assert.Equal("unpacked", File.ReadAllText(Folder + "/a.bin"));
        // A script would get past its signature in there.
        Assert.Equal(["a.bin"], Directory.GetFileSystemEntries(Folder).Select(Path.GetFileName));
    }

    [Fact]
    public void Workers_process_urgent_and_failed_files_first()
    {
        var seen = new List<string>();
        // With a single worker, the order in which files are seen is the order of the queue.
        var pool = new ThreadPool<string, DataLevel>(1, item =>
        {
            lock (seen)
                seen.Add(item);
            if (item == "fails") throw new IOException("expected");
        });
        // Both levels are held back until the queue is complete. Otherwise the worker would take
        // "low" before the others are added.
        pool.PauseLevel(DataLevel.All);
        pool.AddData("low", DataLevel.All, false);
        pool.AddData("low again", DataLevel.Low, true);
        pool.AddData("high", DataLevel.High, false);
        pool.AddData("fails", DataLevel.High, true);
        // A file added with the level All is queued as Low, so All itself counts none.
        Assert.Equal((2, 0, true), (pool.GetDataCount(DataLevel.High), pool.GetDataCount(DataLevel.All), pool.HasContainsData("low", DataLevel.Low)));
        foreach (var level in (DataLevel[])[DataLevel.Low, DataLevel.High])
        {
            pool.ResumeLevel(level);
            SpinWait.SpinUntil(() => pool.GetDataCount(level) == 0, 30_000);
        }
        pool.WaitForFinish();
        pool.WaitForWorkers();
        // Files added with true go to the front of their level, so "low again" overtakes "low" and
        // "fails" overtakes "high". The exception from "fails" is logged and does not stop the
        // worker.
        Assert.Equal(["low again", "low", "fails", "high"], seen);
        ExpectError("expected");
        // What another thread logged reaches its listeners in the next frame, which must not be the next test's.
        Step();
    }

    [Fact]
    public void Many_workers_process_every_file_once()
    {
        var done = 0;
        var files = Enumerable.Range(0, 2000).Select(_ => new MapFileData()).ToArray();
        var pool = new ThreadMapDataPool<DataLevel>(4, file =>
        {
            Interlocked.Increment(ref done);
            file.Downloaded = true;
        });
        // Each file is queued in both levels, which makes 4,000 entries for 2,000 files. Two
        // workers may meet the same file, and it must still be processed only once.
        foreach (var file in files)
        {
            pool.AddData(file, DataLevel.Low, false);
            pool.AddData(file, DataLevel.High, false);
        }
        SpinWait.SpinUntil(() => pool.GetDataCount(DataLevel.Low) + pool.GetDataCount(DataLevel.High) == 0, 30_000);
        pool.WaitForFinish();
        pool.WaitForWorkers();
        Assert.Equal(2000, done);
    }

    [Fact]
    public void A_package_is_copied_once_and_an_interrupted_copy_resumes()
    {
        var path = Folder + "/package.zip";
        // Only names below "assets/" are wanted, without "assets/bin/". The last one would leave
        // the target folder.
        using (var zip = ZipFile.Open(path, ZipArchiveMode.Create))
            foreach (var name in new[] { "assets/a/1.txt", "assets/2.txt", "assets/bin/no.txt", "other/no.txt", "assets/../no.txt" })
                using (var entry = zip.CreateEntry(name).Open())
                    entry.Write(Encoding.UTF8.GetBytes(name));
        using var package = new Package(path);
        var copied = new List<string>();
        PackageTransfer Transfer(Func<string, bool> wanted) => new(package, Folder + "/data")
        {
            KeepsExisting = true,
            ShouldCopy = wanted,
            Copied = (name, _, _) => { lock (copied) copied.Add(name); },
        };
        // The name with ".." passes the filter but is refused, which makes the run report failure.
        // The valid files are copied all the same.
        Assert.False(Transfer(_ => true).Run(4));
        Assert.Equal(["2.txt", "a/1.txt"], copied.Order());
        Assert.False(File.Exists(Folder + "/no.txt"));
        File.Delete(Folder + "/data/2.txt");
        copied.Clear();
        // With that name filtered out, the run succeeds. Only the deleted file is copied again,
        // because KeepsExisting skips the one that is still there.
        Assert.True(Transfer(name => !name.Contains("..")).Run(4));
        Assert.Equal(["2.txt"], copied);
        Assert.Equal("assets/a/1.txt", File.ReadAllText(Folder + "/data/a/1.txt"));
    }

    [Fact]
    public void File_lists_are_compared_by_path_and_checksum()
    {
        static MapFileData Entry(string path, string sum) => new() { ReletePath = path, Md5 = sum };
        MapFileData[] installed = [Entry("same", "1"), Entry("changed", "1"), Entry("gone", "1")];
        MapFileData[] offered = [Entry("new", "1"), Entry("changed", "2"), Entry("same", "1")];
        // New files and those with another checksum are returned in the order of the offered list.
        // Files that are only installed, like "gone", are not reported.
        Assert.Equal(["new", "changed"], MapComparison.Changed(installed, offered).Select(file => file.ReletePath));
    }
}
