/*
 * Feeds written sources to the readers of the sample world and checks what they build or which
 * mistake they tell. The tests put files into Folder and run PackagedResources, TemplateCheck,
 * UpdateGaps or ServerSources on them. For the servers, Folder is laid over the sample's own
 * sources, so a test writes just the files that differ, and Changed derives these from the
 * sample's text. Messages are compared word for word or by their beginning, so a new wording in a
 * reader has to be repeated here.
 */
using System.Text.RegularExpressions;
using Common;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Whatever people write for the sample world has to be readable: a mistake fails here with its file and line.</summary>
public sealed class SampleAssetsTests : GameTest
{
    private const string City = "maps/City.map", Field = "maps/Field.map", Trial = "maps/Trial.map", Maps = "tables/Mapsetting.csv";
    private const string Worlds = "tables/WorldMap.csv", Gates = "tables/Dungeon_Teleport.csv", Fights = "tables/DungeonBaseNew.csv";
    private const string InGate = "maps/City.map: players arrive in the gate of maps/Field.map, which takes them back at once. "
        + "Let them arrive some steps away.";
    private const string NoFight = "tables/Mapsetting.csv: OnClient has to be 1, because maps/Trial.map is client-run. "
        + "Otherwise nobody can hurt the monsters there.";
    private const string NoResult = "tables/Mapsetting.csv: tables/DungeonBaseNew.csv needs a row 1003. "
        + "Without it, nobody can leave this map after the fight.";

    [Fact]
    public void Every_file_becomes_an_object_and_every_template_and_scene_can_stand_in_the_world()
    {
        HeadlessDevice.Use();
        BuiltSample.Files.WriteTo(Path.Combine(Folder, "assets"));

        var assets = PackagedResources.LoadAll<EngineObject>("");
        Assert.Contains(assets, asset => asset is Texture2D);
        var templates = assets.OfType<GameObject>().ToList();
        Assert.NotEmpty(templates);
        foreach (var template in templates) EngineObject.Clone(template).SetActive(false);

        foreach (var file in Directory.GetFiles(Path.Combine(Folder, "assets/resources/Scenes"), "*.scene.xml"))
        {
            // Path.GetFileNameWithoutExtension would take off .xml alone and leave .scene in the
            // name.
            var name = Path.GetFileName(file).Replace(".scene.xml", "");
            Scenes.Load(name);
            Step(2);
            Assert.True(Scenes.IsLoaded(name));
        }
    }

    [Fact]
    public void A_model_keeps_each_step_of_its_colours()
    {
        HeadlessDevice.Use();
        // Red, green and blue take different courses, so a swapped channel or a rounded step shows
        // up: step 200 gives 200, 55, 100 and an alpha of 200.
        Color32[] colours = [.. Enumerable.Range(0, 256).Select(step => new Color32((byte)step, (byte)(255 - step), (byte)(step / 2), (byte)step))];
        var shape = new Shape { IsClear = true };
        foreach (var colour in colours) shape.Face(colour, Vector3.Zero, Vector3.Up, Vector3.Right);
        Directory.CreateDirectory(Folder + "/assets/resources");
        File.WriteAllBytes(Folder + "/assets/resources/a.glb", ModelFile.Write(("lit", shape)));
        // Each face has three corners of one colour, so 256 faces give 768 entries, and one in
        // three is enough to get the list back.
        Assert.Equal(colours, PackagedResources.Load<Mesh>("a")!.Colors.Where((_, corner) => corner % 3 == 0));
    }

    /// <summary>
    /// The files lie in the built folder, but the message has to name their place in the sources.
    /// Only its beginning is compared, because in a row like that of a.glb the text goes on after
    /// the colon.
    /// </summary>
    [Theory]
    [InlineData("Prefabs/a.tree.xml", "<Node>\n<Buton/></Node>", "resources/Prefabs/a.tree.xml:2: unknown element \"Buton\"")]
    [InlineData("Materials/a.mat.xml", "<Material/>", "resources/Materials/a.mat.xml: a material needs a shader.")]
    [InlineData("Prefabs/a.glb", "hello", "resources/Prefabs/a.glb: ")]
    [InlineData("Panel.ui.xml", "<Node>\n<Use src=\"Panle\"/></Node>", "resources/Panel.ui.xml:2: there is no template \"Panle\". Known are: Panel.")]
    [InlineData("Textures/a.png", "hello", "resources/Textures/a.png: neither a PNG nor a JPEG picture.")]
    [InlineData("Sounds/a.wav", "hello", "resources/Sounds/a.wav: neither an MP3 nor a WAV sound.")]
    public void A_broken_resource_is_told_at_its_source(string file, string text, string message)
    {
        var built = Path.Combine(Folder, "assets/resources", file);
        Directory.CreateDirectory(Path.GetDirectoryName(built)!);
        File.WriteAllText(built, text);
        Assert.StartsWith(message,
            Assert.Throws<SourceException>(() => TemplateCheck.Check(new SourceFolder(Folder), Path.Combine(Folder, "assets"))).Message);
        Errors.Clear();
    }

    /// <summary>
    /// Find compares the folder with what it saw in its previous call. A version number that goes
    /// from 100 to 101 is no gap, while another change in the same file is one. A null text deletes
    /// the file.
    /// </summary>
    [Theory]
    [InlineData("assets/LocalVersion.xml", "<a>1</a>\n<local_patch_res_version>101</local_patch_res_version>\n", "")]
    [InlineData("assets/LocalVersion.xml", "<a>2</a>\n<local_patch_res_version>101</local_patch_res_version>\n",
        "the content server's address, the game's name, or the word bundles")]
    [InlineData("assets/CodeKey.pem", "another", "the key: who has the old files can't start the game any more")]
    [InlineData("assets/CodeKey.pem", null, "the key: who has the old files can't start the game any more")]
    [InlineData("assets/resources/LoginPanel.ui.xml", "<New/>", "")]
    [InlineData("assets/resources/Default/UI/UIRoot.ui.xml", "<New/>", "panels/Default/UI/UIRoot.ui.xml")]
    [InlineData("assets/resources/Default/New.png", "new", "resources/Default/New.png")]
    public void What_an_update_leaves_out_is_named_once(string file, string? text, string named)
    {
        // The panel lies here as a source and as its built copy. Only the copy changes below, yet
        // the message has to name the source.
        Save("panels/Default/UI/UIRoot.ui.xml", "<Old/>");
        Save("assets/resources/Default/UI/UIRoot.ui.xml", "<Old/>");
        Save("assets/LocalVersion.xml", "<a>1</a>\n<local_patch_res_version>100</local_patch_res_version>\n");
        Save("assets/CodeKey.pem", "key");
        // The first call has nothing to compare with, so it finds no gap and remembers the files.
        Assert.Empty(UpdateGaps.Find(new(Folder), Folder));
        if (text == null) File.Delete(Path.Combine(Folder, file));
        else Save(file, text);
        Assert.Equal(named, string.Join(' ', UpdateGaps.Find(new(Folder), Folder)));
        // The call before has remembered the changed files, so the same gap isn't told twice.
        Assert.Empty(UpdateGaps.Find(new(Folder), Folder));

        void Save(string path, string content)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Folder, path))!);
            File.WriteAllText(Path.Combine(Folder, path), content);
        }
    }

    /// <summary>
    /// The newest offer is version 103 with the files "old". A row passes with a higher number, or
    /// with the same number and the same files. All other rows need 103 + 1 = 104, even the old
    /// files under the number 100.
    /// </summary>
    [Theory]
    [InlineData(104, "new", null)]
    [InlineData(103, "old", null)]
    [InlineData(103, "new", 104)]
    [InlineData(101, "new", 104)]
    [InlineData(100, "old", 104)]
    public void A_version_that_players_would_not_take_is_noticed(int version, string files, int? needed)
    {
        // An empty record has to count as no offer at all.
        File.WriteAllText(Folder + "/newest-offer", "");
        Build(103, "old");
        UpdateGaps.Remember(Folder);
        // A lower version that is remembered later must not replace 103 as the newest offer.
        Build(100, "older");
        UpdateGaps.Remember(Folder);
        // With a mistake, so it was never offered.
        Build(105, "broken");
        // Version 105 lies in the folder at this moment, which shows that only remembered versions
        // count.
        var before = UpdateGaps.NewestOffer(Folder);
        Build(version, files);
        Assert.Equal(needed, UpdateGaps.VersionNeeded(Folder, before));

        void Build(int number, string list)
        {
            var assets = Directory.CreateDirectory(Folder + "/assets").FullName;
            File.WriteAllText(assets + "/LocalVersion.xml", $"<a><local_patch_res_version>{number}</local_patch_res_version></a>");
            File.WriteAllText(assets + "/LocalMap.map", list);
        }
    }

    /// <summary>
    /// Panel.ui.xml stays the same between the two checks, so the second one fails only because the
    /// template it uses is gone.
    /// </summary>
    [Fact]
    public void A_file_that_others_need_is_missed_when_it_is_gone()
    {
        var resources = Directory.CreateDirectory(Folder + "/assets/resources").FullName;
        File.WriteAllText(resources + "/Button.ui.xml", "<Node/>");
        File.WriteAllText(resources + "/Panel.ui.xml", "<Node>\n<Use src=\"Button\"/></Node>");
        TemplateCheck.Check(new(Folder), Folder + "/assets");
        File.Delete(resources + "/Button.ui.xml");
        Assert.StartsWith("resources/Panel.ui.xml:2: ",
            Assert.Throws<SourceException>(() => TemplateCheck.Check(new(Folder), Folder + "/assets")).Message);
        Errors.Clear();
    }

    [Theory]
    [InlineData("tables/BuffBase.csv", "ID\n1", "tables/BuffBase.csv:2: TimePara has 0 values, and the servers need 1.")]
    [InlineData("tables/Task.csv", "ID,scenes,trigerid\n101,1001,2004",
        "tables/Task.csv:2: no giver 2004 stands on maps/City.map. An npc there can't have tasks.")]
    [InlineData("tables/Task.csv",
        "ID,scenes,pos_x,pos_z,rewardtrigerid,reward_cutsenceid\n101,1002,1,1,1001,1031\n102,1001,1,1,11,1031\n103,1002,1,1,2001,1031",
        "tables/Task.csv:4: no giver 2001 stands on maps/Field.map. A task can only be handed in on its own map.")]
    [InlineData("maps/Field.map", "id 1002\nstart 1 0 0\ngate 2 0 -46  1001  0 -90", "maps/Field.map:3: nobody can walk where this gate leads to.")]
    public void A_row_that_lacks_what_the_servers_need_is_told_with_its_place(string file, string text, string message)
    {
        Directory.CreateDirectory(Path.GetDirectoryName($"{Folder}/{file}")!);
        File.WriteAllText($"{Folder}/{file}", text);
        Assert.Equal(message,
            Assert.Throws<SourceException>(() => ServerSources.Read(new(Path.GetDirectoryName(PanelWorld.Templates)!, Folder))).Message);
    }

    /// <summary>
    /// Semicolons separate the entries of a list. Skill 1004 has to get buff 5001 from its second
    /// entry, so the servers find an entry by its content and not by its place.
    /// </summary>
    [Fact]
    public void The_servers_take_what_they_know_from_a_list_of_effects()
    {
        var plan = ServerSources.Read(Changed("tables/BuffBase.csv", "0 3 0 3000", "0 1 500 0; 0 3 0 3000; 0 86 0 1000",
            "tables/SkillBase.csv", "0 10000 4 2 5001", "0 10000 0 1 1002; 0 10000 4 2 5001"));
        Assert.Equal((1.3f, 5001), (plan.Buffs.Single(buff => buff.Id == 5001).Damage, plan.Skills.Single(skill => skill.Id == 1004).Buff));
    }

    /// <summary>
    /// An empty message stands for sources that are read without a mistake. Most groups begin with
    /// a change that is told and go on with variants that make it harmless: arriving at -44 is told
    /// and at -43 is not, and OnClient 0 passes once the trial map isn't client-run, has no
    /// monsters or can't be reached.
    /// </summary>
    [Theory]
    [InlineData(InGate, City, "1002  0 -30", "1002  0 -44")]
    [InlineData("", City, "1002  0 -30", "1002  0 -43")]
    // The gate back stands at the same place of another map.
    [InlineData("", City, "1002  0 -30", "1002  0 -16", Trial, "start 1", "gate 2 0 -16  1001  0 -27\nstart 1")]
    // The gate there leads on.
    [InlineData("", City, "1002  0 -30", "1002  0 -44", Field, "1001  0 -27", "1003  0 -9")]
    // Its heroes are too young for the gate back.
    [InlineData("", City, "1002  0 -30", "1002  0 -44", Gates, "TargetMap", "TargetMap,LVmin",
        Gates, "GateCity,0,2.2,Portal,10000,1001", "GateCity,4,2.2,Portal,10000,1001,50")]
    [InlineData(NoFight, Maps, "MapTrial,1,1,1", "MapTrial,1,0,1")]
    [InlineData("", Maps, "MapTrial,1,1,1", "MapTrial,1,0,1", Trial, "client-run", "")]
    [InlineData("", Maps, "MapTrial,1,1,1", "MapTrial,1,0,1", Trial, "monster", "# monster")]
    // Nobody gets there yet.
    [InlineData("", Maps, "MapTrial,1,1,1", "MapTrial,1,0,1", Worlds, "1003,MapTrial,2,1,200 90", "")]
    [InlineData("", Maps, "\n1003,", "\n1004,")]
    [InlineData(NoResult, Fights, "1003,1", "1004,1")]
    [InlineData(NoResult, Fights, "1003,1", "1004,1", Maps, "1,1,1,2,0,4 3", "1,1,1,0,0,3")]
    [InlineData("", Fights, "1003,1", "1004,1", Maps, "1,1,1,2,0,4 3", "1,1,1,0,0,0")]
    [InlineData("", Fights, "1003,1", "1004,1", Maps, "1,1,1,2,0,4 3", "1,1,5,2,0,4")]
    [InlineData("", Fights, "1003,1", "1004,1", Trial, "monster", "# monster")]
    [InlineData("", Fights, "1003,1", "1004,1", Maps, "player_max", "player_max,MapAi1_Type", Maps, "1,1,50", "1,1,50,6")]
    // The tutorial.
    [InlineData("", Trial, "id 1003", "id 2000999", Worlds, "1003,", "2000999,", Maps, "1003,", "2000999,")]
    public void Maps_that_keep_their_players_are_told_and_all_others_are_built(string message, params string[] changes)
    {
        // Record.Exception returns null when nothing is thrown, which becomes the empty text that
        // the good rows expect.
        var mistake = Record.Exception(() => ServerSources.Read(Changed(changes)))?.Message ?? "";
        // Takes off a number only behind a file's extension: "maps/City.map:7: players" becomes
        // "maps/City.map: players", while the 1003 inside a message stays.
        Assert.Equal(message, Regex.Replace(mistake, @"(?<=\.\w+):\d+", "")); // The lines of the sample's files change.
    }

    /// <param name="changes">Triples of a file of the sample, a text in it, and another one that replaces it.</param>
    private SourceFolder Changed(params string[] changes)
    {
        // Folder has to win over the sample, so that two triples for one file, as for Gates, build
        // on each other.
        var sources = new SourceFolder(Path.GetDirectoryName(PanelWorld.Templates)!, Folder);
        foreach (var change in changes.Chunk(3))
        {
            var text = sources.Text(change[0]);
            // Replace does nothing when the text is missing, and a row that expects no mistake
            // would then pass without testing anything.
            Assert.Contains(change[1], text);
            // Replaces every occurrence, so one triple can comment out all monsters of a map.
            FileUtils.SaveStringFile($"{Folder}/{change[0]}", text.Replace(change[1], change[2]));
        }
        return sources;
    }
}
