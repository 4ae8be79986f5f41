/*
 * Turns a source folder into the game's files, gathered as paths and bytes in a FileSet. Build and
 * BuildUpdate both go through BuildWhole, which collects data, interface, models, sounds and
 * pictures, adds the handmade resources, checks references, packs bundles if asked and then writes
 * the file map. The order matters, because later steps read what earlier ones added. BuildUpdate
 * wraps the shipped files in one map and one pack for the content server, signed if there is a
 * key. MoveServers works on disk instead, replacing the version files of a world that exists
 * already.
 */
using Mirad.Sample.Art;

namespace Mirad.Sample;

/// <summary>Builds all the game's files from the sources.</summary>
public static class SampleWorld
{
    /// <summary>
    /// BuildUpdate and MoveServers both store the offer under this name, and its signature under
    /// the same name plus Signature.Ending.
    /// </summary>
    private const string VersionFile = "ResourceVersion.xml", Templates = "Prefabs/";

    /// <summary>
    /// Compared with the result of AssetBundles.NameOf, prefix included. "Sounds/" takes 7
    /// characters, so at least 8 more must follow; "Prefabs/" takes 8 and leaves 7.
    /// </summary>
    internal const int MinPathLength = 15;

    /// <summary>The game's folder of packaged assets.</summary>
    public static FileSet Build(SourceFolder sources, VersionFiles.Settings settings)
    {
        // BuildWhole writes LocalMap.map while the left-out assets are still in the set, so they
        // must be removed after it and not before.
        var files = BuildWhole(sources, settings.WithLanguagesOf(sources));
        foreach (var asset in settings.LeftOut) files.Remove(AssetBundles.PathOf(asset));
        return files;
    }

    private static FileSet BuildWhole(SourceFolder sources, VersionFiles.Settings settings)
    {
        var files = BuildData(sources, settings);
        AddInterface(files, sources);
        foreach (var (path, bytes) in ModelCatalog.All()) files.Add($"resources/{path}.glb", bytes);
        foreach (var (path, bytes) in Sounds.All()) files.Add($"resources/{path}.wav", bytes);
        files.Add("resources/Default/Alpha.png", Paintings.Clear());
        files.Add("resources/Default/Shadow/blob.png", Paintings.Shadow());
        files.Add("resources/Textures/png/beam.png", Paintings.Beam());
        files.Add("resources/Textures/png/noise_1.png", Paintings.Noise());
        files.Add("resources/Textures/png/rippleDrop.png", Paintings.Drop());
        files.Add("resources/Textures/tga/Water256.png", Paintings.Noise());
        files.Add("resources/Textures/tga/dying.png", Paintings.Wound());
        // In no folder of the bundles, since no map could open without it.
        files.Add("resources/Particles/lantern.png", Paintings.SkyLantern());
        // Has to follow the steps that generate resources, because it compares handmade names with
        // those already in the set.
        AddResources(files, sources);
        // Runs before packing, while the files still stand under their own paths.
        new References(files, sources).Check();
        if (settings.InBundles)
        {
            // Packing returns another set that takes the place of the loose files, so code below
            // this line sees the packed paths.
            files = AssetBundles.Pack(files);
            PackageFiles.AddTo(files, settings.LeftOut.Select(AssetBundles.PathOf).ToHashSet());
        }
        // Comes last so that the map covers the finished set. The pack that MapFile.Write also
        // returns is not needed here.
        files.Add("LocalMap.map", MapFile.Write(Shipped(files)).Map);
        return files;
    }

    /// <summary>
    /// Collects what is compiled from text sources. curves.txt and emoticons.csv are optional,
    /// whereas the two tables of panels and guide targets are read without asking whether they
    /// exist.
    /// </summary>
    private static FileSet BuildData(SourceFolder sources, VersionFiles.Settings settings)
    {
        var files = new FileSet();
        VersionFiles.AddTo(files, settings);
        AddTables(files, sources);
        AddTexts(files, sources, settings);
        foreach (var (file, bytes) in MessageDescriptions.All()) files.Add(file, bytes);
        foreach (var (name, file) in sources.Named("skills", ".skill"))
            files.Add($"SkillConfig/{name}.bin", SkillFile.FromText(file, sources.Text(file)));
        foreach (var (name, file) in sources.Named("trees", ".tree"))
            files.Add($"AIConfig/{name}.bin", TreeFile.FromText(file, sources.Text(file)));
        foreach (var (name, file) in sources.Named("cinematics", ".cinematic"))
            files.Add($"Cinematics/{name}.byte", CinematicFile.FromText(file, sources.Text(file)));
        // The curve file is written even without a source, then from an empty text; emoticons
        // without a source add no file at all.
        files.Add("AnimCurves/CurvesBin.bin", CurveStoreFile.FromText("curves.txt", sources.Has("curves.txt") ? sources.Text("curves.txt") : ""));
        if (sources.Has("emoticons.csv"))
            foreach (var (id, bytes) in EmoticonFile.FromCsv("emoticons.csv", sources.Text("emoticons.csv")))
                files.Add($"EmotionInfo/{id}.bin", bytes);
        AddScripts(files, sources);
        files.Add("PrefabsInfo/UIPrefabPath.bin", PanelTable.FromCsv("panels.csv", sources.Text("panels.csv")));
        files.Add("PrefabsInfo/GuideItem.bin", GuideTargetFile.FromCsv("guide_targets.csv", sources.Text("guide_targets.csv")));
        // Music and lightmaps take most of the build time.
        var music = Sounds.Music(sources).ConvertAll(piece => Task.Run(() => files.Add($"resources/{piece.Path}.wav", piece.Play())));
        // Maps reads the map sources on this thread, so two maps with one id stop the build before
        // any map task starts.
        var maps = Maps(sources).ConvertAll(map => Task.Run(() => MapFiles.AddTo(files, map, View.Of(map, sources))));
        // Waits for the maps and keeps their pictures in the order of the sources, whichever task
        // ends first. GetResult rethrows a task's own exception, so a SourceException arrives
        // without an AggregateException around it.
        var mapPictures = maps.ConvertAll(map => map.GetAwaiter().GetResult());
        // Needs the pictures of all maps, and therefore can't move above the wait.
        files.Add("PrefabsInfo/UISprites.bin", InterfaceArt.SpriteTable(mapPictures));
        // The music tasks write into the set, so it must not be returned before they end.
        music.ForEach(piece => piece.GetAwaiter().GetResult());
        AddEmptyLists(files);
        return files;
    }

    /// <summary>The update on the content server for clients with an older version.</summary>
    public static FileSet BuildUpdate(SourceFolder sources, VersionFiles.Settings settings)
    {
        // BuildWhole and the calls below it must see the same settings, languages included.
        settings = settings.WithLanguagesOf(sources);
        // Settings.LeftOut isn't removed here as it is in Build, so the update can carry assets
        // that the packaged game lacks.
        var files = Shipped(BuildWhole(sources, settings)).ToList();
        // Script signatures join the list before the map and pack are written, so that both
        // include them.
        if (settings.Key != null) files.AddRange(Signature.OfScripts(files, settings.Key));
        var (map, pack) = MapFile.Write(files);
        var (mapName, packName) = UpdateFiles(settings);
        var content = new FileSet();
        content.Add(mapName, map);
        content.Add(packName, pack);
        content.Add(VersionFile, VersionFiles.Remote(settings, (mapName, map, packName, pack)));
        // Signs the very bytes stored above; a change to the offer after this would no longer
        // match its signature.
        if (settings.Key != null)
            content.Add(VersionFile + Signature.Ending, Signature.Of(VersionFile, content[VersionFile], settings.Key));
        return content;
    }

    /// <summary>Writes the servers' current addresses to a world that is already built.</summary>
    /// <param name="updateVersion">The version of the update in the content server's folder; null for none.</param>
    public static void MoveServers(string assets, string content, VersionFiles.Settings settings, int? updateVersion)
    {
        // Built in memory first, then written over the files in the assets folder. WriteAllBytes
        // creates no folders, so those must exist.
        var versions = new FileSet();
        VersionFiles.AddTo(versions, settings);
        foreach (var (path, bytes) in versions.Files) File.WriteAllBytes(Path.Combine(assets, path), bytes);
        // The offer may name another version than the game's own: with updateVersion 7 it
        // describes files_7.map and files_7.pack, whatever settings.Version says.
        var update = settings with { Version = updateVersion ?? settings.Version };
        var (map, pack) = UpdateFiles(update);
        // Without an update the tuple is null and no file is read. Otherwise both files must be in
        // the content folder, or reading throws.
        var offer = VersionFiles.Remote(update, updateVersion == null ? null : (map, Read(map), pack, Read(pack)));
        File.WriteAllBytes(Path.Combine(content, VersionFile), offer);
        // The offer has new bytes, so it needs a new signature.
        if (settings.Key != null)
            File.WriteAllBytes(Path.Combine(content, VersionFile + Signature.Ending), Signature.Of(VersionFile, offer, settings.Key));

        byte[] Read(string file) => File.ReadAllBytes(Path.Combine(content, file));
    }

    /// <summary>
    /// The one place that forms these names, so that MoveServers finds what BuildUpdate named.
    /// Version 12 gives files_12.map and files_12.pack.
    /// </summary>
    private static (string Map, string Pack) UpdateFiles(VersionFiles.Settings settings) =>
        ($"files_{settings.Version}.map", $"files_{settings.Version}.pack");

    /// <summary>The files that updates may replace.</summary>
    public static IEnumerable<KeyValuePair<string, byte[]>> Shipped(FileSet files) => files.Files.Where(file => IsShipped(file.Key));

    /// <summary>
    /// False for the launcher's screens, which have to work after any update, and for the version files, which each client writes itself.
    /// </summary>
    public static bool IsShipped(string path) => path == AssetBundles.Catalogue || path.Contains('/') && !path.StartsWith("resources/Default/");

    public static List<MapSource> Maps(SourceFolder sources)
    {
        var maps = new List<MapSource>();
        foreach (var (_, file) in sources.Named("maps", ".map"))
        {
            var map = MapSource.Read(file, sources.Text(file));
            // Ids must be unique. The error is laid to the later file and names the earlier one
            // that holds the id.
            if (maps.Find(other => other.Id == map.Id) is { } same)
                throw new SourceException(file, 0, $"{same.File} has the id {map.Id} already.");
            maps.Add(map);
        }
        return maps;
    }

    /// <summary>Returns a test whether a ground point (x, z) is walkable according to the map's path grid.</summary>
    public static Func<float, float, bool> WalkableGround(MapSource map)
    {
        var terrain = new Terrain(map);
        // The scattered objects go into the path grid, so they count when a cell's walkability is
        // decided.
        var (walkable, corner) = terrain.PathGrid(terrain.ScatterObjects());
        // One length serves for rows and columns, which relies on a square grid.
        var count = walkable.GetLength(0);
        return (x, z) =>
        {
            // Cells are half a unit wide, with rows along z and columns along x. With corner -50,
            // x = -49.2 gives 0.8 * 2 = 1.6, column 1. Floor matters just outside: x = -50.2 gives
            // -0.4 and so -1, where a bare cast would give column 0.
            var (row, column) = ((int)MathF.Floor((z - corner) * 2), (int)MathF.Floor((x - corner) * 2));
            return row >= 0 && column >= 0 && row < count && column < count && walkable[row, column];
        };
    }

    private static void AddTables(FileSet files, SourceFolder sources)
    {
        // Two tables of the same name make ToDictionary throw.
        var written = sources.Named("tables", ".csv").ToDictionary(table => table.Name,
            table => TableFile.FromCsv(table.File, sources.Text(table.File)));
        // The catalogue decides which files are written, so a table without a .csv still gets its
        // file, with no rows of its own.
        foreach (var table in TableCatalog.All)
            files.Add($"GenerateData/{table.Name}.bin", written.GetValueOrDefault(table.Name) ?? TableFile.Empty(table));
    }

    private static void AddTexts(FileSet files, SourceFolder sources, VersionFiles.Settings settings)
    {
        foreach (var (language, bytes) in TextTable.FromCsv(sources.Layers("texts.csv")))
        {
            files.Add($"Language/{language}/GenerateData/Text.bin", bytes);
            // The chosen language is stored a second time, at the path without a language folder.
            if (language == settings.Language) files.Add("GenerateData/Text.bin", bytes);
        }
    }

    private static void AddScripts(FileSet files, SourceFolder sources)
    {
        foreach (var file in sources.Files("scripts", ".lua"))
        {
            var bytes = sources.Bytes(file);
            ScriptCheck.Check(file, bytes);
            // Swaps only the leading folder: scripts/ui/main.lua becomes Scripts/ui/main.lua.
            files.Add("Scripts" + file["scripts".Length..], bytes);
        }
    }

    private static void AddInterface(FileSet files, SourceFolder sources)
    {
        foreach (var file in sources.Files("panels", ".ui.xml"))
            files.Add("resources" + file["panels".Length..], sources.Bytes(file));
        foreach (var (path, bytes) in InterfaceArt.Resources()) files.Add($"resources/{path}", bytes);
    }

    /// <summary>Adds the handmade templates, scenes, materials and models under the names that the game requests.</summary>
    private static void AddResources(FileSet files, SourceFolder sources)
    {
        // The game could load either of two files with the same name.
        var made = files.Files.Keys.Select(NameOf).ToHashSet(StringComparer.OrdinalIgnoreCase);
        // The names in made were taken before this loop, so they are those of files from the
        // earlier steps, without extension: b.png and b.jpg in one folder clash.
        foreach (var file in sources.Files("resources"))
        {
            if (made.Contains(NameOf(file)))
            {
                // Find gives a default value if no piece of music has this name. Its Place is then
                // null, and the message ends without the hint about lines to delete.
                var music = Sounds.Music(sources).Find(piece => NameOf(file).Equals($"resources/{piece.Path}", StringComparison.OrdinalIgnoreCase));
                throw new SourceException(file, 0, "the builder makes a file of this name itself. Give yours another, and the tables that name"
                    + (music.Place != null ? $", or delete the lines at {music.Place} that make it." : "."));
            }
            var path = AssetBundles.NameOf(file);
            // Under Sounds/ the limit holds for any file, under Prefabs/ for templates alone.
            // Sounds/bell has 11 characters and is refused; Sounds/bell_low has 15 and passes.
            if (path.Length < MinPathLength && (path.StartsWith("Sounds/") || path.StartsWith(Templates) && AssetBundles.IsTemplate(file)))
                throw new SourceException(file, 0,
                    $"the game ignores paths shorter than {MinPathLength} characters, such as {path}. Give it a longer name, or a folder.");
            var bytes = sources.Bytes(file);
            // Lower case, so that .OGG is refused like .ogg.
            var kind = Path.GetExtension(file).ToLowerInvariant();
            if (kind is ".ogg" or ".tga" or ".bmp" or ".webp" or ".fbx" or ".obj")
                throw new SourceException(file, 0,
                    $"the game reads no {kind}. Sounds are .wav or .mp3, pictures .png or .jpg, models .glb or .gltf.");
            if (kind is ".png" or ".jpg" or ".jpeg") PictureCheck.Check(file, bytes);
            files.Add(file, bytes);
        }

        // A file without an extension keeps its whole name, since GetExtension then returns an
        // empty string.
        static string NameOf(string file) => file[..^Path.GetExtension(file).Length];
    }

    /// <summary>Lists that the game reads at its start and that are empty in this world: a count of zero each.</summary>
    private static void AddEmptyLists(FileSet files)
    {
        files.Add("PrefabsInfo/PrefabsAnimationsInfo.bin", new byte[4]);
        files.Add("PrefabsInfo/GamePreloadCommonAssets.bin", new byte[20]);
    }
}
