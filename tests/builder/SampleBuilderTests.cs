/*
 * Checks the sample's builder: that two builds agree, that mistakes in the sources are reported
 * with file and line, and that small files have the expected bytes. To try a change without
 * touching the sample, a test writes files into a new temporary folder and passes it as the second
 * folder of a SourceFolder, where they replace those in Sources or join them. Input that must fail
 * throws a SourceException, and the test compares its message. The cases about references share
 * one finished world, s_world; other tests build their own or call a single reader or writer
 * directly.
 */
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json.Nodes;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

public class SampleBuilderTests
{
    /// <summary>
    /// Here() gives the path of this source file with its name, so the first ".." removes only the
    /// name and the next two leave builder and tests. The result is the folder sample beside tests,
    /// whatever the working folder is.
    /// </summary>
    private static readonly string Sources = Path.GetFullPath(Path.Combine(Here(), "../../../sample"));

    /// <summary>
    /// Lazy builds this at the first use and hands the same world to each later case. It comes from
    /// the unchanged sources, so a case has to bring its mistake in a SourceFolder of its own.
    /// </summary>
    private static readonly Lazy<FileSet> s_world = new(() => SampleWorld.Build(new(Sources), new()));

    /// <summary>
    /// The compiler fills in the path of the calling file, as long as the caller passes no
    /// argument.
    /// </summary>
    private static string Here([CallerFilePath] string file = "") => file;

    /// <summary>
    /// Removes spaces only. FromHexString throws on line breaks, so bytes written over several
    /// lines need them turned into spaces first.
    /// </summary>
    private static byte[] Hex(string bytes) => Convert.FromHexString(bytes.Replace(" ", ""));

    [Fact]
    public void Builds_are_reproducible()
    {
        // With bundles, so that the packing step must be reproducible too.
        var settings = new VersionFiles.Settings(InBundles: true);
        var (one, other) = (SampleWorld.Build(new(Sources), settings), SampleWorld.Build(new(Sources), settings));
        Assert.Equal(one.Files.Keys, other.Files.Keys);
        // Goes file by file so that a failure names the path that differs. Comparing the zips
        // afterwards covers what zipping adds, such as the time of an entry.
        foreach (var (path, bytes) in one.Files) Assert.True(bytes.AsSpan().SequenceEqual(other[path]), path);
        Assert.Equal(FileSet.Zip(one.Files), FileSet.Zip(other.Files));
    }

    [Fact]
    public void A_written_world_has_exactly_its_files()
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        // Both rounds write to the same folder. In the second, the file a must give way to a
        // folder a, the folder b to a file b, and old must vanish, so WriteTo has to remove what
        // an earlier world left there.
        foreach (var paths in (string[][])[["a", "b/c", "old"], ["a/c", "b"]])
        {
            var files = new FileSet();
            foreach (var path in paths) files.Add(path, [1, 2]);
            files.WriteTo(folder);
            var written = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
            // The order of GetFiles isn't fixed, so the found paths are sorted before they are
            // compared one by one. The lists above must therefore be written in sorted order.
            Assert.Equal(paths, written.Select(file => Path.GetRelativePath(folder, file)).Order());
        }
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The options are split at each space, so no value in a case may contain one. The whole
    /// message must match, not only its beginning.
    /// </summary>
    [Theory]
    [InlineData("--content localhost:8080", "--content: localhost:8080 must begin with http:// or https://.")]
    [InlineData("--key none.pem", "--key: there is no file none.pem.")]
    public void A_wrong_option_is_explained(string options, string reason) =>
        Assert.Equal(reason, Assert.Throws<SourceException>(() => EditionOptions.Read(options.Split(' '))).Message);

    /// <summary>
    /// A null stands for an address that Read answers with null instead of an exception. This
    /// happens without a port, and for "::1", where the last colon belongs to the address; only
    /// brackets set an IPv6 host apart from its port, and LoginHost no longer has them.
    /// </summary>
    [Theory]
    [InlineData("game.example.org:9000", "game.example.org 9000")]
    [InlineData("192.168.1.5:9000", "192.168.1.5 9000")]
    [InlineData("[::1]:9000", "::1 9000")]
    [InlineData("::1", null)]
    [InlineData("game.example.org", null)]
    public void The_login_server_is_a_host_with_its_port(string address, string? server) =>
        Assert.Equal(server, EditionOptions.Read(["--login", address]) is { } read ? $"{read.LoginHost} {read.LoginPort}" : null);

    // A bone that a clip leaves out stays as the clip before left it: a runner who stops would keep a leg in the air.
    [Fact]
    public void Every_clip_animates_every_bone()
    {
        var clips = 0;
        foreach (var (path, bytes) in SampleWorld.Build(new(Sources), new()).Files.Where(file => file.Key.EndsWith(".glb")))
        {
            // The model's description is the first piece of the file, behind 20 bytes of lengths and marks.
            var model = JsonNode.Parse(bytes.AsSpan(20, BitConverter.ToInt32(bytes, 12)))!;
            // A node without a mesh counts as a bone, so a node added to a model for another
            // purpose would need a rotation in each clip as well.
            var bones = model["nodes"]!.AsArray().Count(node => node!["mesh"] == null);
            // A model without animations has no such entry in its JSON, and is passed over.
            foreach (var clip in model["animations"]?.AsArray() ?? [])
            {
                clips++;
                // Only rotations count, not movements or scales. The numbers are compared, not the
                // bones themselves, which is enough as long as a clip has at most one rotation
                // channel for a bone.
                var turned = clip!["channels"]!.AsArray().Count(channel => (string?)channel!["target"]!["path"] == "rotation");
                Assert.True(turned == bones, $"{path}: {clip["name"]} poses {turned} of {bones} bones.");
            }
        }
        // Without this, the test would also pass if no model or no clip were found at all.
        Assert.True(clips > 20, $"Only {clips} clips.");
    }

    [Theory]
    [InlineData("texts.csv", "key,EN_US,ZH_CN\nHello,Hello,", "texts.csv:2: Hello has no text in ZH_CN.")]
    [InlineData("texts.csv", "key,EN_US,DE\nHello,Hello,Hallo", "texts.csv:1: unknown language \"DE\". Nearest are EU_GE, ")]
    [InlineData("scripts/main.lua", "local a = 1\nlocal b = = 2\n", "scripts/main.lua:2: ")]
    [InlineData("skills/1.skill", "length 5\n\n8 Hti\n", "skills/1.skill:3: unknown event \"Hti\". Nearest are Hit, ")]
    [InlineData("skills/1.skill", "length 5\n8 Hit\n", "skills/1.skill:2: without a line \"area …\", this hits nobody.")]
    [InlineData("music/City.txt", "part First\ntune c5 - | e5 h5", "music/City.txt:2: bar 2: \"h5\" is no note.")]
    [InlineData("music/City.txt", "part First\ntune c5 | e5\nchords c3+e3\ncall Sounds/Music/City\nplay First",
        "music/City.txt:5: First has 2 bars of tune, but 1 of chords.")]
    [InlineData("music/City.txt", "part First\ntune c5\npart First", "music/City.txt:3: there is already a part First.")]
    [InlineData("music/City.txt", "part A\ntune c5\ncall Sounds/Music/City\nplay A violin", "music/City.txt:4: unknown instrument \"violin\".")]
    [InlineData("music/City.txt", "tempo 90\npart First\ntempo 80", "music/City.txt:3: there is already a line that begins with \"tempo\"")]
    [InlineData("music/City.txt", "drum a2 . | e2 .", "music/City.txt:1: the drum plays one bar again and again, and this has 2.")]
    [InlineData("music/Bog.txt", "part A\ntune c5\nloop Sounds/Music/Field\nplay A flute",
        "there is already a sound Sounds/Music/Field, in music/Bog.txt:3.")]
    [InlineData("music/Copy.txt", "loop Sounds/Music/City", "music/Copy.txt:1: there is already a sound Sounds/Music/City, in music/City.txt:")]
    [InlineData("music/Copy.txt", "call Sounds/fight/hit", "music/Copy.txt:1: there is already a sound Sounds/fight/hit.")]
    [InlineData("music/Copy.txt", "loop Sounds/Bog", "music/Copy.txt:1: the game ignores paths shorter than 15 characters")]
    [InlineData("guide_targets.csv", "step,panel,widget,to\nfirst,Shop,Buy", "guide_targets.csv:2: a line begins")]
    [InlineData("panels.csv", "panel,template,traits,with\nShop,,lazy,", "panels.csv:2: unknown trait \"lazy\".")]
    [InlineData("trees/1.tree", "Sequence\n  Idle\n    Wait 1", "trees/1.tree:2: Idle can't have children.")]
    [InlineData("scripts/main.lua", "\ufefflocal a = 1\nlocal b = = 2\n", "scripts/main.lua:2: ")]
    [InlineData("tables/BackmapNew.csv", "\"# one, two\"\n# three\nID,AUTOGTE,,\n1,2,,",
        "tables/BackmapNew.csv:3: unknown column \"AUTOGTE\". Nearest are AUTOGET, ")]
    [InlineData("tables/BackmapNew.csv", "# a note\nID;AUTOGET\n1;2",
        "tables/BackmapNew.csv:2: values must be separated by commas, not semicolons.")]
    [InlineData("tables/BackmapNew.csv", "ID,AUTOGET\n1,2,,\n2,2,,5", "tables/BackmapNew.csv:3: there are 4 values for 2 columns.")]
    [InlineData("resources/Prefabs/Monsters/Wolf.gltf", "{}", "resources/Prefabs/Monsters/Wolf.gltf: the builder makes a file of this name itself.")]
    [InlineData("resources/Default/Sound/Music/logo.wav", "RIFF", "and the tables that name, or delete the lines at music/City.txt:")]
    [InlineData("maps/City.map", "id 1\nput hose 1 2", "maps/City.map:2: unknown thing \"hose\". Nearest are house, ")]
    [InlineData("maps/City.map", "id 1\nstart 1 0 0\nput wall 0 8 0 4\nmonster 1 0 8", "maps/City.map: there is no path from the start to 1 at 0 8.")]
    [InlineData("maps/City.map", "id 1\nstart 1 0 0 far\nput wall 0 8\nway far 0 16",
        "maps/City.map: an obstacle lies between StartPoint1 and WayPoint_far.")]
    [InlineData("maps/City.map", "id 1\nstart 1 0 0\nmonster 1 0 16\npad 5 1 8 9 9", "maps/City.map:4: pad 5 lies on the way from StartPoint1 to 1.")]
    [InlineData("maps/City.map", "id 1\nsize 70000", "maps/City.map:2: a map reaches from 1 to 1000 metres")]
    [InlineData("maps/City.map", "id 1\nway a 0 0\nway a 0 1", "maps/City.map:3: there is already a point WayPoint_a.")]
    [InlineData("maps/City.map", "id 1\ngiver 5 0 0\ngiver 5 0 1", "maps/City.map:3: there is already a 5.")]
    [InlineData("maps/City.map", "id 1\nhour dawn", "maps/City.map:2: unknown hour \"dawn\". Nearest are ")]
    [InlineData("maps/Copy.map", "id 1001", "maps/Copy.map: maps/City.map has the id 1001 already.")]
    [InlineData("skills/old/1001.skill", "length 5", "skills/old/1001.skill: skills/1001.skill has this name already.")]
    [InlineData("scripts/core/panels.lua", "return 1", "scripts/core/panels.lua: its name differs from scripts/core/Panels.lua in capitals only.")]
    [InlineData("tables/Wave.CSV", "ID\n1", "tables/Wave.CSV: the extension must be written .csv.")]
    [InlineData("emoticons.csv", "id,pictures\n1,Emoji/smile\n1,Emoji/smile", "emoticons.csv:3: duplicate key 1, first used in line 2.")]
    [InlineData("curves.txt/a", "a folder", "curves.txt: this is a folder, not a file.")]
    [InlineData("resources/Prefabs/Bison.glb", "no model", "resources/Prefabs/Bison.glb: the game ignores paths shorter than 15 characters")]
    [InlineData("resources/Prefabs/Monsters/Bison.gltf", """{"images":[{"uri":"fur.png"}]}""",
        "resources/Prefabs/Monsters/Bison.gltf: fur.png is missing in the same folder.")]
    [InlineData("resources/Sounds/Music/Bog.ogg", "OggS", "resources/Sounds/Music/Bog.ogg: the game reads no .ogg. Sounds are .wav or .mp3")]
    [InlineData("scripts/main.lua", "", "scripts/main.lua: the file is empty.")]
    [InlineData("resources/Prefabs/Monsters/Bison.glb", "no model",
        "resources/Prefabs/Monsters/Bison.glb: not a glTF model, or it is truncated.")]
    public void Errors_are_reported_with_file_and_line(string file, string text, string message)
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        try
        {
            // Also creates the folders within the path. For "curves.txt/a" this makes curves.txt
            // itself a folder, which is the mistake that case is about.
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
            File.WriteAllText(Path.Combine(folder, file), text);
            // Only packing looks into models.
            var settings = new VersionFiles.Settings(InBundles: file.Contains("Bison.gl"));
            // The sample lies below the changed file, so everything else the build needs is there
            // and only the one mistake can stop it. Contains, unlike Equal, lets a case give just
            // the telling part of the message.
            Assert.Contains(message, Assert.Throws<SourceException>(() => SampleWorld.Build(new(Sources, folder), settings)).Message);
        }
        finally
        {
            // Runs after a failed assertion as well, so that no case leaves its folder behind.
            Directory.Delete(folder, true);
        }
    }

    /// <summary>
    /// Each case replaces one piece of a real sample file and expects the name that now leads
    /// nowhere, together with the nearest known one. Some names are completed before the search:
    /// "Citty_way" is looked up as "Citty_wayPoint.bytes", and the dots of a Lua module become
    /// slashes. The case with "debug" and "ui." .. 1 shows that neither a library of Lua nor a
    /// computed name is reported, as the error is about core/Txt behind them.
    /// </summary>
    [Theory]
    [InlineData("tables/Model.csv", ",Monsters/Wolf,", ",Monsters/Wulf,", "unknown file \"Monsters/Wulf\" in Model. Nearest are Monsters/Wolf, ")]
    [InlineData("tables/SkillBase.csv", ",leap,1003,", ",leap,1033,", "unknown row of SkillActionnew \"1033\" in SkillAction. Nearest are 1003, ")]
    [InlineData("tables/SkillBase.csv", ",leap,1003,", ",laep,1003,", "unknown file \"laep\" in Icon. Nearest are leap, ")]
    [InlineData("tables/SkillActionnew.csv", "attack_3,", "atack_3,", "unknown clip \"atack_3\" in Animations. Nearest are attack_3, ")]
    [InlineData("tables/SkillActionnew.csv", "Skills/quake", "Skills/quack", "unknown file \"Skills/quack\" in VfxsName. Nearest are Skills/quake, ")]
    [InlineData("tables/Task.csv", ",103,1,", ",703,1,", "unknown row of Task \"703\" in task_next. Nearest are 103, ")]
    [InlineData("tables/Task.csv", ",,,3001,84", ",,,3301,84", "unknown row of MonsterBase \"3301\" in monsterid. Nearest are 3001, ")]
    [InlineData("tables/Mapsetting.csv", ",0,0,999,", ",0,0,998,", "unknown row of BackmapNew \"998\" in MapAi. Nearest are 999, ")]
    [InlineData("tables/Mapsetting.csv", "Music/City", "Music/Citty",
        "unknown file \"Sounds/Music/Citty\" in Music. Nearest are Sounds/Music/City, ")]
    [InlineData("tables/Mapsetting.csv", "City_way", "Citty_way",
        "unknown file \"Citty_wayPoint.bytes\" in WayPoint. Nearest are City_wayPoint.bytes, ")]
    [InlineData("tables/Item.csv", ",ItemGold,", ",ItemGuld,", "unknown text \"ItemGuld\" in Name. Nearest are ItemGold, ")]
    [InlineData("tables/CarBase.csv", "100 71 100", "100 701 100", "unknown row of Model \"701\" in ModelChange. Nearest are ")]
    [InlineData("tables/MonsterBase.csv", ",Fall", ",Fail", "unknown cinematic \"Fail\" in DeadCinematicsPath. Nearest are Fall, ")]
    [InlineData("tables/Dungeon_machine.csv", ",mist,", ",mizt|node,", "unknown file \"mizt\" in IdleEffect. Nearest are mist, ")]
    [InlineData("guide_targets.csv", ",UseSkillPanel,", ",UseSkilPanel,", "unknown file \"UseSkilPanel\". Nearest are UseSkillPanel, ")]
    [InlineData("scripts/game/World.lua", "\"core.Text\"", "\"core.Txt\"", "unknown file \"core/Txt\". Nearest are core/Text, ")]
    [InlineData("scripts/game/World.lua", "\"core.Text\"", "\"debug\", require(\"ui.\" .. 1), require(\"core.Txt\")",
        "unknown file \"core/Txt\". Nearest are core/Text, ")]
    [InlineData("scripts/core/Panels.lua", "/ChatPanel.lua", "/ChatPanl.lua", "unknown file \"ui/ChatPanel/ChatPanl\". Nearest are ")]
    [InlineData("maps/Field.map", "monster 3001 ", "monster 3031 ", "unknown row of MonsterBase \"3031\". Nearest are 3001, ")]
    [InlineData("maps/City.map", "gate 1 ", "gate 9 ", "unknown row of Dungeon_Teleport \"9\". Nearest are ")]
    [InlineData("maps/City.map", " 1002 ", " 1007 ", "unknown map \"1007\". Nearest are ")]
    public void What_leads_nowhere_is_reported_with_its_line(string file, string old, string mistake, string message)
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        var text = File.ReadAllText(Path.Combine(Sources, file));
        // Finds the first occurrence only, so the piece must be long enough to hit the intended
        // place. If the sample no longer contains it, the index is -1 and the slice below throws,
        // which fails the case instead of testing an unchanged file.
        var at = text.IndexOf(old, StringComparison.Ordinal);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
        File.WriteAllText(Path.Combine(folder, file), text[..at] + mistake + text[(at + old.Length)..]);
        // Checks the finished world against sources that differ from it in one place. Nothing is
        // built again, which keeps many cases quick.
        var error = Assert.Throws<SourceException>(() => new References(s_world.Value, new(Sources, folder)).Check());
        Assert.StartsWith($"{file}:{text[..at].Count(c => c == '\n') + 1}: {message}", error.Message);
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Autumn without an hour has an ambient light of its own, #A39792. Once an hour is given, the
    /// ground no longer matters: autumn at noon has the same #A3A0A4 as ruins without an hour.
    /// </summary>
    [Fact]
    public void A_map_has_the_light_of_its_hour_whatever_its_ground()
    {
        (string Lines, string Ambient)[] maps =
        [
            ("ground autumn", "#A39792"), ("ground ruins", "#A3A0A4"),
            ("ground autumn\nhour dusk", "#5E70AC"), ("ground autumn\nhour noon", "#A3A0A4"),
        ];
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        Directory.CreateDirectory(folder + "/maps");
        // The maps get the ids 1 to 4 and names of their own, because a second map with the same
        // id is rejected. All four go through a single build.
        for (var i = 0; i < maps.Length; i++) File.WriteAllText($"{folder}/maps/Copy{i}.map", $"id {i + 1}\nsize 10\nstart 1 0 0\n{maps[i].Lines}");
        var world = SampleWorld.Build(new(Sources, folder), new());
        // The world holds its files in memory, so the sources may go before the assertions read
        // it.
        Directory.Delete(folder, true);
        for (var i = 0; i < maps.Length; i++)
            Assert.Contains($"ambient=\"{maps[i].Ambient}\"", Encoding.UTF8.GetString(world[$"resources/Scenes/Copy{i}.scene.xml"]));
    }

    [Fact]
    public void A_truncated_picture_is_rejected()
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        var picture = File.ReadAllBytes(Path.Combine(Sources, "../docs/city.jpg"));
        Directory.CreateDirectory(folder + "/resources/Textures");
        // The first half still begins like a proper JPEG, so looking at the start of the file
        // isn't enough to reject it; the missing end has to be noticed.
        File.WriteAllBytes(folder + "/resources/Textures/own.jpg", picture[..(picture.Length / 2)]);
        Assert.Equal("resources/Textures/own.jpg: the picture is damaged or truncated.",
            Assert.Throws<SourceException>(() => SampleWorld.Build(new(Sources, folder), new())).Message);
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_text_in_another_encoding_is_rejected_with_its_line()
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        // "你" as a Chinese spreadsheet writes it when nobody asks for UTF-8.
        File.WriteAllBytes(Path.Combine(folder, "texts.csv"), [.. "key,EN_US,ZH_CN\n# \u00fc\nHello,Hello,"u8, 0xc4, 0xe3, .. "\n"u8]);
        // Reading the text is enough to raise this error, so no world is built.
        Assert.StartsWith("texts.csv:3: this isn't UTF-8.",
            Assert.Throws<SourceException>(() => new SourceFolder(Sources, folder).Text("texts.csv")).Message);
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Both cases ask for texts.csv in a folder that holds one other file. A name that differs only
    /// in capitals gets a message of its own, which tells how to write it.
    /// </summary>
    [Theory]
    [InlineData("Texts.csv", "Texts.csv: the name must be written texts.csv.")]
    [InlineData("notes.txt", "texts.csv: there is no such file.")]
    public void A_missing_source_is_reported(string file, string message)
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        File.WriteAllText(Path.Combine(folder, file), "key,EN_US");
        Assert.Equal(message, Assert.Throws<SourceException>(() => new SourceFolder(folder).Text("texts.csv")).Message);
        Directory.Delete(folder, true);
    }

    [Fact]
    public void The_first_language_is_for_all_others_if_English_is_missing()
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        // The sample isn't laid below this folder, since its texts.csv has English. These three
        // files are enough for a build, and two of them have only their header.
        File.WriteAllText(Path.Combine(folder, "texts.csv"), "key,EU_FR,ZH_CN\nSURE,Oui,是");
        File.WriteAllText(Path.Combine(folder, "panels.csv"), "panel,template,traits,with");
        File.WriteAllText(Path.Combine(folder, "guide_targets.csv"), "step,panel,widget,to");
        var world = SampleWorld.Build(new(folder), new());
        Assert.Contains("<languageList>EU_FR@ZH_CN<", Encoding.UTF8.GetString(world["ResourceVersion.xml"]));
        // The Text.bin outside the language folders is the one for all other languages. Without
        // EN_US it must equal that of EU_FR, the first language column.
        Assert.Equal(world["Language/EU_FR/GenerateData/Text.bin"], world["GenerateData/Text.bin"]);
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_text_that_the_game_would_not_read_is_rejected() => Assert.StartsWith("tables/Item.csv:3: Name: the game reads texts of up to",
        Assert.Throws<SourceException>(() => TableFile.FromCsv("tables/Item.csv", $"ID,Name\n1,a\n2,{new string('a', 16384)}")).Message);

    // What spreadsheets make of a table: notes in quotes and as wide as the longest line, and quotes only where there must be some.
    [Theory]
    [InlineData("# \"a\", b\nkey,one,two\n1, x ,\"y, \"\"z\"\"\"\n")]
    [InlineData("\"# \"\"a\"\"\",\" b\",,\r\nkey,one,two,\r\n1, x ,\"y, \"\"z\"\"\",\r\n,,,\r\n")]
    [InlineData("\"# \"\"a\"\"\",\" b\",\"\",\"\"\n\"key\",\"one\",\"two\",\"\"\n1,\" x \",\"y, \"\"z\"\"\",\"\"")]
    public void A_table_survives_a_spreadsheet(string text)
    {
        // The cases have the same content in three spellings: plain, with quotes only where needed
        // and CRLF, and with quotes around all texts. A note must be recognised after its quotes
        // are removed, since it then starts with a quote and not with #.
        var csv = CsvFile.Read("a.csv", text);
        // The empty column at the end, which a spreadsheet adds to match the wider note, must not
        // count.
        Assert.Equal(["key", "one", "two"], csv.Columns);
        // Single also demands that a line of nothing but commas is no row. Spaces around x belong
        // to the value, and a doubled quote within quotes stands for one, so "y, ""z""" is read as
        // y, "z".
        Assert.Equal(["1", " x ", "y, \"z\""], Assert.Single(csv.Rows).Cells);
    }

    // The lowest note of a chord is only plucked, never held.
    [Theory]
    [InlineData("pluck 1\n", "c3 c3 c3")]
    [InlineData("", "c3")]
    public void Every_bass_note_is_heard(string pluck, string chords)
    {
        var folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;
        Directory.CreateDirectory(folder + "/music");
        // The tune is one bar of rest, so whatever sounds must come from the chords. The piece in
        // pluck brings its own line break, and when empty leaves part A as the first line.
        File.WriteAllText(folder + "/music/Bog.txt", $"{pluck}part A\ntune .\nchords {chords}\nloop Sounds/Music/Bog\nplay A");
        var sound = SampleWorld.Build(new(Sources, folder), new())["resources/Sounds/Music/Bog.wav"];
        Directory.Delete(folder, true);
        // The header of the WAV takes 44 bytes and is never all zero, so it is skipped. Any other
        // byte than zero behind it means that something sounds.
        Assert.Contains(sound.Skip(44), part => part != 0);
    }

    [Fact]
    public void Signs_of_music_share_the_time_of_their_bar()
    {
        var voice = new Voice();
        // The first bar has four signs of 0.25 bars each, the second two of 0.5. A "-" prolongs
        // the tone before it, even across the bar line: bb2+c3 starts at 0.75 and lasts 0.25 + 0.5
        // = 0.75. A "." is a rest, a tone without notes. Notes count semitones from c2 as 0, so c3
        // is 12, bb2 is 10 and f#5 is 36 + 6 = 42.
        voice.Read(new TextFile("a.txt", "f#5 - . bb2+c3 | - c4").Lines().Single());
        Assert.Equal([("42", 0, 0.5f), ("", 0.5f, 0.25f), ("10 12", 0.75f, 0.75f), ("24", 1.5f, 0.5f)],
            voice.Tones.Select(tone => (string.Join(' ', tone.Notes), tone.Start, tone.Length)));
    }

    [Fact]
    public void Small_files_have_the_expected_bytes()
    {
        // A skill without anything, one event with a flag, and a table of one sort of panel.
        Assert.Equal(71, SkillFile.FromText("skills/7.skill", "").Length);
        // Numbers take four bytes, the lowest first. The 7 comes from the file's name and the 8
        // from the start of the event's line. Only the first 19 bytes are compared, so changes
        // further back don't show here.
        Assert.Equal(Hex("07 00 00 00 01 00 00 00 08 00 00 00 02 00 00 00 01 00 00"),
            SkillFile.FromText("skills/7.skill", "8 Hit knocks-back\narea Circle 1")[..19]);
        // Texts are stored as a length of two bytes and then their letters: 01 00 41 is "A". The
        // line breaks of the literal become spaces, which Hex can remove.
        Assert.Equal(Hex("""
            00 00 00 00 01 00 00 00 01 00 41 01 00 00 00 01 00 41 01 00 42 00 00 00 00 00
            00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00
            """.ReplaceLineEndings(" ")), PanelTable.FromCsv("panels.csv", "panel,template,traits,with\nA,B,persistent,"));
        // The point's name is stored like the texts above, 01 00 61 for "a". Its coordinates
        // follow as floats of four bytes: 00 00 80 3F is 1 and 00 00 00 40 is 2.
        Assert.Equal(Hex("00 00 00 00 01 00 00 00 00 00 00 00 01 00 61 00 00 80 3F 00 00 00 40 00 00 00 00 00 00 00 00 00 00 00 00 00 00"),
            WaypointFile.Write([new("a", 1, 2, [])]));
    }

    [Fact]
    public void A_bundle_starts_with_its_sizes_and_its_only_block()
    {
        var bundle = BundleFile.Write([("a.txt", "one"u8.ToArray())]);
        const int Head = 73;
        // Unlike the numbers in the files above, these have their highest byte first. The casts
        // keep only the lowest byte of each length, so the content must stay small enough for a
        // bundle of less than 256 bytes.
        var (size, block) = (Convert.ToHexString([0, 0, 0, (byte)bundle.Length]), Convert.ToHexString([0, 0, 0, (byte)(bundle.Length - Head)]));
        // The pieces add up to the 73 bytes of Head. The value 1E, which is 30, is the length of
        // the last part: 16 zero bytes, the number 1, the block's length twice and two more bytes,
        // or 16 + 4 + 4 + 4 + 2. A new field changes these sums.
        Assert.Equal("4B69766F465300" + "00000006" + "352E782E7800" + "312E302E3000" + "00000000" + size + "0000001E" + "0000001E" + "00000000"
            + new string('0', 32) + "00000001" + block + block + "0000", Convert.ToHexString(bundle.AsSpan(0, Head)));
        // The block follows the head directly and is a zip archive, which begins with PK.
        Assert.Equal("PK"u8, bundle.AsSpan(Head, 2));
    }

    [Fact]
    public void An_update_lists_the_position_of_each_file_in_its_pack()
    {
        var (map, pack) = MapFile.Write([new("GenerateData/a.bin", "one"u8.ToArray()), new("b", "three"u8.ToArray())]);
        var text = Encoding.ASCII.GetString(map);
        const int sum = 32, gap = 128;
        // In the pack, a gap, the folder, the name and a sum come before the content. For the
        // first file this gives 128 + 13 + 5 + 32 + 3 = 181 as its end.
        var firstEnd = gap + "GenerateData/".Length + "a.bin".Length + sum + 3;
        // Each number has ten digits: start 0, end 181, then the lengths 13, 5 and 32 of folder,
        // name and sum, the size 3 twice, and a 0. The path follows without a separator, so the
        // lengths are needed to split it.
        Assert.StartsWith($"0000000000{firstEnd:D10}000000001300000000050000000032000000000300000000030000000000GenerateData/a.bin", text);
        Assert.Equal("one"u8, pack.AsSpan(firstEnd - 3, 3));
        // The second file starts where the first ends and has no folder, only a name of one
        // letter: its content begins at 181 + 128 + 1 + 32 = 342. The span runs to the end of the
        // pack, so nothing may follow.
        Assert.Equal("three"u8, pack.AsSpan(firstEnd + gap + 1 + sum));
    }
}
