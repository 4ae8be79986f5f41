/*
 * Runs the resource system in RESOURCESLOAD mode, where assets are loose packaged files and not
 * bundles. Each test writes its files into a ResourcesWorld, calls Start to read the version
 * files, and then asks the managers for assets, paths or version data. The tests fix the order in
 * which language variants, the data folder and the package are searched, and how the local and the
 * downloaded version files are parsed. Errors that a test provokes must be cleared from the world
 * before it is disposed, or the disposal throws.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class PackagedModeTests
{
    [Fact]
    public void Packaged_assets_are_loaded_in_the_players_language()
    {
        using var world = new ResourcesWorld();
        world.Packaged("resources/Prefabs/Items/rope.tree.xml", "<Node name=\"rope\"/>");
        world.Packaged("resources/Default/UI/Panel.ui.xml", "<Node name=\"plain\"/>");
        // Start selects EN_US unless told otherwise, so this variant must win over the plain panel
        // of the same path.
        world.Packaged("resources/Default/Language/EN_US/UI/Panel.ui.xml", "<Node name=\"english\"/>");
        var manager = world.Start(GameLoadMode.RESOURCESLOAD);

        var rope = Assert.IsType<GameObject>(manager.SyncLoadAsset("Prefabs/Items/rope", ".prefab"));
        // A second load returns the cached object and not another copy.
        Assert.Same(rope, manager.SyncLoadAsset("Prefabs/Items/rope", ".prefab"));
        Assert.Equal("english", manager.SyncLoadUIAsset("Default/UI/Panel", ".prefab")!.Name);
        Assert.Null(manager.SyncLoadAsset("Prefabs/Items/no", ".prefab"));
        // A path that ends in a slash has no asset name, and gives null like a missing file.
        Assert.Null(manager.SyncLoadAsset("Prefabs/", ".prefab"));

        GameObject? panel = null;
        manager.AsyncLoadUIPrefab("Default/UI/Panel", "", false, (made, _) => panel = made);
        // The callback has already run when the call returns. It receives an instance, hence the
        // "(Clone)", where the synchronous load above returns the template itself.
        Assert.Equal("english(Clone)", panel!.Name);
    }

    // Panels are known by their names alone, however short these are.
    [Fact]
    public void A_too_short_asset_path_is_logged_once()
    {
        using var world = new ResourcesWorld();
        world.Packaged("resources/Prefabs/a.tree.xml", "<Node/>");
        world.Packaged("resources/Chat.ui.xml", "<Node/>");
        var manager = world.Start(GameLoadMode.RESOURCESLOAD);
        Assert.NotNull(manager.SyncLoadUIAsset("Chat", ".prefab"));
        Assert.Empty(world.Errors);
        // The file exists, so it is the path that is refused. Two attempts must leave a single
        // message.
        for (var i = 0; i < 2; i++) Assert.Null(manager.SyncLoadAsset("Prefabs/a", ".prefab"));
        Assert.StartsWith("Prefabs/a is not loaded", Assert.Single(world.Errors));
        world.Errors.Clear();
    }

    /// <summary>
    /// The material and the texture loader share one texture object, so unloading it through the
    /// loader also takes the pixels from the material. The texture must then load itself again when
    /// it is next read.
    /// </summary>
    [Fact]
    public void A_picture_released_by_a_panel_stays_on_other_objects()
    {
        Devices.HeadlessDevice.Use();
        using var world = new ResourcesWorld();
        var stone = new Texture2D(2, 2);
        // One pixel of an unusual colour shows later that the real picture came back, and not a
        // blank one.
        stone.SetPixel(1, 1, new Color32(9, 8, 7, 255));
        var files = new Sample.FileSet();
        files.Add("resources/Textures/png/stone.png", stone.EncodePng());
        files.Add("resources/Materials/wall.mat.xml", "<Material shader=\"Carvane/NoLit/Diffuse\" _MainTex=\"Textures/png/stone\"/>"u8.ToArray());
        world.Packaged(files);
        world.Start(GameLoadMode.RESOURCESLOAD);

        var wall = PackagedResources.Load<Material>("Materials/wall")!;
        Assert.Same(wall.MainTexture, TextureLoader.SyncloadTexture("Textures/png/stone"));
        TextureLoader.UnloadTexture("Textures/png/stone");
        var shown = (Texture2D)wall.MainTexture!;
        Assert.False(shown.IsLoaded);
        // The tuple is evaluated from left to right: GetPixel brings the pixels back, and only
        // then is IsLoaded read, which was false one line above.
        Assert.Equal((new Color32(9, 8, 7, 255), true), (shown.GetPixel(1, 1), shown.IsLoaded));
    }

    /// <summary>
    /// Files are added from the lowest priority to the highest, and each one must take over from
    /// the last. The resulting order is variant in the data folder, variant in the package, plain
    /// file in the data folder, and the plain package path, which is returned even if nothing
    /// exists there.
    /// </summary>
    [Fact]
    public void Data_files_are_searched_as_variant_then_data_folder_then_package()
    {
        using var world = new ResourcesWorld();
        world.Start(GameLoadMode.RESOURCESLOAD);
        const string file = "MapInfo/x.xml";
        Assert.Equal(Common.PathUtils.ASSETSBUNDLE_PATH + "/" + file, ResourcesUtils.GetAssetRealPath(file));
        world.Data(file, "data");
        Assert.Equal($"{world.DataFolder}/{file}", ResourcesUtils.GetAssetRealPath(file));
        world.Packaged("Language/EN_US/" + file, "packed variant");
        Assert.Equal($"{Common.PathUtils.ASSETSBUNDLE_PATH}/Language/EN_US/{file}", ResourcesUtils.GetAssetRealPath(file));
        world.Data("Language/EN_US/" + file, "variant");
        Assert.Equal($"{world.DataFolder}/Language/EN_US/{file}", ResourcesUtils.GetAssetRealPath(file));
    }

    [Fact]
    public void A_local_version_is_read_and_written_back()
    {
        using var world = new ResourcesWorld();
        world.Data("LocalVersion.xml", """
            <local_info><CDNServer>a</CDNServer><local_app_version>1.2</local_app_version><hasCopy>True</hasCopy>
            <LoadMode>1</LoadMode><LanguageType>KO_KR</LanguageType><AreaType>2</AreaType></local_info>
            """);
        // The first line of this file overrides the CDNServer value "a" from the version file. The
        // second line is ignored.
        world.Data("CDNSever.info", "https://b\nmore");
        var version = GameLocalVersion.Instance;
        // The file has no elements for the last two values, which therefore keep their defaults of
        // 0 and false.
        Assert.Equal(("https://b", "1.2", true, 1, 0, false), (version.cndServerXML, version.appVersion, version.hasCopy, version.loadMode,
            version.downloadPatchLevel, version.enableDownload));
        Assert.Equal((LanguageType.KO_KR, AreaType.KR), (version.CurLanguage, version.CurArea));
        // This writes hasCopy back to the file as false, and the repair helper must find the
        // request after its Init.
        version.SetRepairResources();
        Assert.Contains("<hasCopy>false</hasCopy>", File.ReadAllText(GameLocalVersion.LocalVersionPath));
        RepairAssetHelper.Init();
        Assert.True(RepairAssetHelper.UseRepair());

        // An unknown language ends the reading there.
        world.Data("LocalVersion.xml", "<local_info><LoadMode>0</LoadMode><LanguageType>en_us</LanguageType><AreaType>3</AreaType></local_info>");
        Assert.False(version.LoadFile(""));
        // LoadMode stands before the bad language and has changed from 1 to 0. AreaType stands
        // after it, so the 3 is not read and the area remains KR.
        Assert.Equal((0, AreaType.KR), (version.loadMode, version.CurArea));
        Assert.Contains("unknown language \"en_us\"", Assert.Single(world.Errors));
        world.Errors.Clear();
    }

    /// <summary>
    /// With 102 installed, the step to 102 is chosen although 103 is on offer. No step leads to
    /// 100, so that version gets 101, the first and lowest one listed.
    /// </summary>
    [Theory]
    [InlineData("102", "102.pack")]
    [InlineData("100", "101.pack")]
    public void Downloads_use_the_pack_of_the_own_version(string installed, string pack)
    {
        using var world = new ResourcesWorld();
        world.Data("ResourceVersion.xml", $"""
            <ResourceVersion><net_protocol_version>1</net_protocol_version><CodeVersion_last><size>0</size></CodeVersion_last>
            <loginSever><login_Port>7000</login_Port></loginSever>{Step(101)}{Step(102)}{Step(103)}</ResourceVersion>
            """);
        GameLocalVersion.Instance.resVersion = installed;
        Assert.True(GameResourceVersion.Instance.LoadFile());
        Assert.Equal(pack, GameResourceVersion.Instance.ResInfo!.url);

        // Each pack is named after its target version, so the url alone tells which step was
        // chosen.
        static string Step(int to) => $"""
            <VersionBase><ToVersion>{to}</ToVersion><PatchFile>{to}.pack</PatchFile>
            <FileSize>1</FileSize><mapFileSize>1</mapFileSize></VersionBase>
            """;
    }

    [Fact]
    public void The_content_servers_version_file_is_read()
    {
        using var world = new ResourcesWorld();
        world.Data("ResourceVersion.xml", """
            <ResourceVersion><net_protocol_version>1</net_protocol_version><CodeVersion_last><size>0</size></CodeVersion_last>
            <loginSever><login_Ip>10.0.0.1</login_Ip><login_Port>7000</login_Port></loginSever>
            <languageList>ZH_CN @ EN_US</languageList><test_tag><get_client_ip_server_port>true</get_client_ip_server_port></test_tag>
            <VersionBase><FromVersion>100</FromVersion><ToVersion>101</ToVersion><PatchFile>p</PatchFile>
            <FileSize>12</FileSize><mapFileSize>3</mapFileSize></VersionBase>
            <notice><message> https://c1 </message></notice><notice><message>https://c2</message></notice></ResourceVersion>
            """);
        var version = GameResourceVersion.Instance;
        Assert.True(version.LoadFile(""));
        Assert.Equal(("10.0.0.1", 7000, true, false), (version.loginIp, version.loginPort, version.useUpLoadLog, version.IsTest));
        // The list is split at "@" and the spaces around the names are dropped.
        Assert.Equal(["ZH_CN", "EN_US"], version.LanguageList!);
        Assert.Equal(("101", "p", 12), (version.ResInfo!.toVersion, version.ResInfo.url, version.ResInfo.size));
        // The first notice, without its surrounding spaces, becomes the default address. The two
        // notices give two backup addresses.
        Assert.Equal(("https://c1", 2), (HttpDownload.DefaultCdn, HttpDownload.BackupCdn!.Length));
    }
}
