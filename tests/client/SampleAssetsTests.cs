using Mirad.Devices;
using Mirad.Engine;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Whatever people write for the sample world has to be readable: a mistake fails here with its file and line.</summary>
public sealed class SampleAssetsTests : GameTest
{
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
            var name = Path.GetFileName(file).Replace(".scene.xml", "");
            Scenes.Load(name);
            Step(2);
            Assert.True(Scenes.IsLoaded(name));
        }
    }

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
        Save("panels/Default/UI/UIRoot.ui.xml", "<Old/>");
        Save("assets/resources/Default/UI/UIRoot.ui.xml", "<Old/>");
        Save("assets/LocalVersion.xml", "<a>1</a>\n<local_patch_res_version>100</local_patch_res_version>\n");
        Save("assets/CodeKey.pem", "key");
        Assert.Empty(UpdateGaps.Find(new(Folder), Folder));
        if (text == null) File.Delete(Path.Combine(Folder, file));
        else Save(file, text);
        Assert.Equal(named, string.Join(' ', UpdateGaps.Find(new(Folder), Folder)));
        Assert.Empty(UpdateGaps.Find(new(Folder), Folder));

        void Save(string path, string content)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Folder, path))!);
            File.WriteAllText(Path.Combine(Folder, path), content);
        }
    }

    [Theory]
    [InlineData(104, "new", null)]
    [InlineData(103, "old", null)]
    [InlineData(103, "new", 104)]
    [InlineData(101, "new", 104)]
    [InlineData(100, "old", 104)]
    public void A_version_that_players_would_not_take_is_noticed(int version, string files, int? needed)
    {
        File.WriteAllText(Folder + "/newest-offer", "");
        Build(103, "old");
        UpdateGaps.Remember(Folder);
        Build(100, "older");
        UpdateGaps.Remember(Folder);
        // With a mistake, so it was never offered.
        Build(105, "broken");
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

    [Fact]
    public void The_servers_take_what_they_know_from_a_list_of_effects()
    {
        var sources = Path.GetDirectoryName(PanelWorld.Templates)!;
        Extend("BuffBase", "0 3 0 3000", "0 1 500 0; 0 3 0 3000; 0 86 0 1000");
        Extend("SkillBase", "0 10000 4 2 5001", "0 10000 0 1 1002; 0 10000 4 2 5001");
        var plan = ServerSources.Read(new(sources, Folder));
        Assert.Equal((1.3f, 5001), (plan.Buffs.Single(buff => buff.Id == 5001).Damage, plan.Skills.Single(skill => skill.Id == 1004).Buff));

        void Extend(string table, string entry, string list)
        {
            Directory.CreateDirectory($"{Folder}/tables");
            File.WriteAllText($"{Folder}/tables/{table}.csv", File.ReadAllText($"{sources}/tables/{table}.csv").Replace(entry, list));
        }
    }
}
