/*
 * Yields named pairs of actions, ours and a peer's, for unpacking a zip file, comparing two file
 * maps and downloading ranges of one pack. All is an iterator, so the setup of a stage runs only
 * when the caller asks for its pair. The stages share one temporary folder and one random
 * generator. The range server and the HTTP client live only while the download pair is current, so
 * that pair must run before the enumeration moves on; the folder goes after it.
 */
using System.Collections.Concurrent;
using System.IO.Compression;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using Common;
using Tamsik.Update.Download;

namespace Mirad.Benchmarks;

/// <summary>Extracting the game's files at the first start, and downloading many small ones.</summary>
internal static class TransferSpeed
{
    /// <summary>
    /// Sets the workers of the peer only; our download isn't told a number.
    /// </summary>
    private const int Connections = 8;
    private const int Downloads = 500;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        var folder = Directory.CreateTempSubdirectory("mirad-transfer").FullName;
        // A fixed seed gives each run the same data, which keeps results comparable.
        var random = new Random(1);
        var path = folder + "/package.zip";
        using (var zip = ZipFile.Open(path, ZipArchiveMode.Create))
        {
            var text = new byte[30_000];
            // The upper bound is exclusive, so the text has only the letters a to h and compresses
            // well.
            for (var i = 0; i < text.Length; i++) text[i] = (byte)random.Next('a', 'i');
            for (var i = 0; i < 5000; i++)
                using (var entry = zip.CreateEntry($"assets/{i % 50}/{i}.txt", CompressionLevel.Fastest).Open())
                    entry.Write(text, 0, random.Next(1000, text.Length));
        }
        yield return ("unpack a package of 5,000 files", () =>
        {
            // Opened inside the action, because the peer's time includes opening the file too.
            using var package = new Package(path);
            if (!new PackageTransfer(package, folder + "/ours").Run(Environment.ProcessorCount))
                throw new IOException("Files are missing.");
        }, () => ZipFile.ExtractToDirectory(path, folder + "/peer", true));

        // The peer's download writes here without creating the folder, which would be missing if
        // the unpacking peer hadn't run.
        Directory.CreateDirectory(folder + "/peer");
        // Every 50th file gets its hash from the argument, so the maps for -1 and -2 differ in 400
        // of 20,000 files.
        MapFileData[] Map(int changed) => [.. Enumerable.Range(0, 20_000).Select(i => new MapFileData
        {
            ReletePath = $"GenerateData/{i % 40}/{i}.bin",
            Md5 = Convert.ToHexStringLower(MD5.HashData(BitConverter.GetBytes(i % 50 == 0 ? changed : i))),
        })];
        MapFileData[] installed = Map(-1), offered = Map(-2);
        yield return ("compare two maps of 20,000 files", () => MapComparison.Changed(installed, offered), () =>
        {
            var known = installed.ToDictionary(file => file.ReletePath);
            // The list forces the lazy query to run; without it nothing would be compared.
            _ = offered.Where(file => !known.TryGetValue(file.ReletePath, out var own) || own.Md5 != file.Md5).ToList();
        }
        );

        var pack = new byte[Downloads * 8192];
        random.NextBytes(pack);
        using (var server = new RangeServer(pack))
        {
            var files = Enumerable.Range(0, Downloads).Select(i => FileIn(pack, i * 8192, 8000)).ToArray();
            using var client = new HttpClient();
            yield return ("download 500 small files", () => Fetch(files, server.Url, folder + "/downloads"),
                () => FetchPlainly(client, files, server.Url, folder + "/peer"));
        }
        Directory.Delete(folder, true);
    }

    private static MapFileData FileIn(byte[] pack, int begin, int size)
    {
        // Begin to End covers 128 + 8000 = 8128 bytes, which fits the 8192 that each file has in
        // the pack, so files don't overlap.
        var file = new MapFileData { Begin = begin, End = begin + 128 + size, FileSize = size };
        // Hashed after the object exists, because the position comes from its own DataBegin.
        file.Md5 = Convert.ToHexStringLower(MD5.HashData(pack.AsSpan((int)file.DataBegin, size)));
        return file;
    }

    private static void Fetch(MapFileData[] files, string url, string folder)
    {
        foreach (var file in files) (file.ResUrl, file.FullPath) = (url, $"{folder}/{file.Begin}");
        if (new RepairDownload().DownloadFileByMultiThread([.. files]) <= 0) throw new IOException("Downloads failed.");
    }

    private static void FetchPlainly(HttpClient client, MapFileData[] files, string url, string folder)
    {
        var waiting = new ConcurrentQueue<MapFileData>(files);
        // The workers share one queue, so a slow request holds up only its own worker. Waiting
        // makes the action last until the end and passes on a worker's exception.
        Task.WaitAll(Enumerable.Range(0, Connections).Select(_ => Task.Run(async () =>
        {
            while (waiting.TryDequeue(out var file))
            {
                using var request = new HttpRequestMessage(HttpMethod.Get, url);
                // Both ends of an HTTP range are inclusive.
                request.Headers.Range = new RangeHeaderValue(file.DataBegin, file.DataEnd);
                using var response = await client.SendAsync(request);
                var bytes = await response.Content.ReadAsByteArrayAsync();
                if (Convert.ToHexStringLower(MD5.HashData(bytes)) != file.Md5)
                    throw new IOException("The file is broken.");
                // Written under a temporary name first, so that a file under its final name is always complete.
                var target = $"{folder}/{file.Begin}";
                await File.WriteAllBytesAsync(target + ".part", bytes);
                File.Move(target + ".part", target, true);
            }
        })));
    }
}
