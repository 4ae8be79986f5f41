/*
 * Checks how WeatherManager and LightingManager change fog, ambient light, sky tint, rain,
 * lightning and lightmaps. A test writes the tables and resources it needs, enters a map where one
 * is needed, and starts a change with ImpWeahterEffect or SwitchLightmapDatas, whose last argument
 * is the duration in seconds, 0 meaning at once. It then calls Update by hand, or lets Step or
 * Play run frames, and compares RenderSettings, the camera, the sky or the ground material. The
 * managers are reached through shared instances, so Dispose releases the lightmaps after each
 * test.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class WeatherTests : SceneTest
{
    private const int Storm = 3;

    /// <summary>
    /// Row 1 gives red fog from 10 to 50 and white ambient light at 0.5. Row 2 gives blue fog from
    /// 20 to 90 and leaves the ambient fields empty. The storm row fills only Weather. A test that
    /// writes MapWeather itself works with its own rows.
    /// </summary>
    public WeatherTests() => Table("MapWeather", $"""
        ID,FrogRGB,FrogParam,EvironmentRGB,EvironmentParam,OPENFROG,Weather
        1,255 0 0,10 50,255 255 255,0.5,1,
        2,0 0 255,20 90,,,1,
        {Storm},,,,,,4
        """);

    [Fact]
    public void Weather_sets_air_and_light_and_another_comes_step_by_step()
    {
        Scene.SettingGameFPS();
        var weather = WeatherManager.Instance;
        weather.ImpWeahterEffect(1, 0);
        Assert.Equal((Color.Red, 10f, 50f, 0.5f, true),
            (RenderSettings.FogColor, RenderSettings.FogStart, RenderSettings.FogEnd, RenderSettings.AmbientColor.r, RenderSettings.Fog));

        // The length of the change is counted in updates: 2 seconds are GameFPS * 2 of them.
        // Halfway, the fog end has gone from 50 to 70 on its way to 90.
        var frames = Scene.GameFPS * 2;
        weather.ImpWeahterEffect(2, 2);
        for (var i = 0; i <= frames / 2; i++) weather.Update(0.02f);
        Assert.Equal(70, RenderSettings.FogEnd, 0.5f);
        // Together with the first loop this runs well past the end of the change, so it also shows
        // that the values stop at their targets.
        for (var i = 0; i < frames; i++) weather.Update(0.02f);
        Assert.Equal((20f, 90f, 0f, 1f), (RenderSettings.FogStart, MathF.Round(RenderSettings.FogEnd, 3), MathF.Round(RenderSettings.FogColor.r, 3),
            RenderSettings.FogColor.b));
        // This row says nothing of the light.
        Assert.Equal(0.5f, RenderSettings.AmbientColor.r);
    }

    [Theory, InlineData(0), InlineData(1)]
    public void After_a_storm_that_a_task_has_brought_the_air_is_as_it_was_before(int seconds)
    {
        // Row 4 is the weather the map starts with: it has no fog, and its black sky tint counts
        // as no tint. Row 5 is the storm.
        Table("MapWeather", """
            ID,FrogRGB,FrogParam,EvironmentRGB,EvironmentParam,skyboxRGB,OPENFROG
            4,,,,,0 0 0,
            5,255 0 0,10 50,255 0 0,0.5,0 255 0,1
            """);
        // Completing task 100 brings weather 5 and completing task 200 brings back weather 4, each
        // within the given seconds.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,WeatherType,WeatherChange,WeatherID
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1,100 200,4 5 {seconds}
            """);
        Enter(Field, 10, 10);
        // The chained assignment makes sky the material, not the renderer, so its colour can be
        // read directly below.
        var sky = new GameObject("skybox_field").Add<MeshRenderer>().SharedMaterial = MaterialManager.Instance.Get(MaterialManager.UnlitTexture)!;
        var own = Air();
        foreach (var duringCinematic in (bool[])[false, true])
        {
            Complete(100);
            // The far plane is expected one unit behind the fog end, 50 + 1 = 51.
            Assert.Equal((true, 50f, 51f, Color.Green), (RenderSettings.Fog, MathF.Round(RenderSettings.FogEnd), MathF.Round(Air().Far), sky.Color));
            // In the second round the storm ends while the cinematic camera is in use. The main
            // camera must still have its own background and far plane once that is over.
            if (duringCinematic) CameraManager.Instance.GetCinematicCamera(false);
            Complete(200);
            if (duringCinematic) CameraManager.Instance.ResetCinemaitcCamera();
            Assert.Equal(own, Air());
        }

        void Complete(int task)
        {
            WeatherManager.Instance.OnTaskComplete(task);
            // The five extra frames let a change of 0 seconds take effect and a longer one finish.
            Play(Scene.GameFPS * seconds + 5);
        }

        (bool, Color, float Far, Color, string) Air()
        {
            var eye = CameraManager.Instance.mainCamera!;
            return (RenderSettings.Fog, eye.Background, eye.Far, sky.Color, $"{RenderSettings.AmbientColor}");
        }
    }

    [Fact]
    public void Rain_shows_the_mesh_of_its_model_and_falls_through_its_box_again_and_again()
    {
        Write("resources/Effects/falling_rain.tree.xml", """<Node><MeshRenderer mesh="Stock/Cube"/></Node>""");
        PackagedResources.Refresh();
        var box = new GameObject("rain");
        var rain = WeatherManager.Instance.CreateRain(box.Transform, "Effects/falling_rain", height: 3, fallingSpeed: 2, default, default);
        Assert.False(box.ActiveSelf);

        WeatherManager.Instance.EnableWeatherEffect(true);
        Assert.Same(StockMeshes.Cube, box.Get<MeshFilter>()!.SharedMesh);
        // The box falls 2 a second from 0 to -2. The next step would reach -4, past the limit of
        // -3, so it comes back 2 * 3 = 6 higher at 2, and then falls on to 0.
        foreach (var height in (float[])[-2, 2, 0])
        {
            rain.Update(1);
            Assert.Equal(height, box.Transform.Position.y);
        }
    }

    [Fact]
    public void Drops_do_not_hang_in_the_air_while_rain_turns_into_snow()
    {
        Table("MapWeather", "ID,Weather\n1,1\n2,2");
        Write("resources/Effects/falling_rain.tree.xml", """<Node><MeshRenderer mesh="Stock/Cube"/></Node>""");
        PackagedResources.Refresh();
        Enter(Field, 10, 10);
        var (weather, eye, box) = (WeatherManager.Instance, CameraManager.Instance.mainCamera!.Transform, new GameObject("rain"));
        weather.CreateRain(box.Transform, "Effects/falling_rain", 30, 2, eye.Position + eye.Forward * 10, Vector3.One);
        weather.ImpWeahterEffect(1, 0);
        weather.ImpWeahterEffect(2, 5);
        // Two seconds into a change of five, the box must have fallen 2 * 2 = 4 from its start at
        // 0. With a height of 30 it does not wrap round on the way.
        weather.Update(1);
        weather.Update(1);
        Assert.Equal(-4, box.Transform.Position.y);
    }

    [Fact]
    public void Rain_is_drawn_where_the_camera_looks_also_while_the_player_stands_still()
    {
        Write("resources/Effects/falling_rain.tree.xml", """<Node><MeshRenderer mesh="Stock/Cube"/></Node>""");
        PackagedResources.Refresh();
        Enter(Field, 10, 10);
        var (weather, eye, box) = (WeatherManager.Instance, CameraManager.Instance.mainCamera!.Transform, new GameObject("rain"));
        weather.CreateRain(box.Transform, "Effects/falling_rain", 3, 2, eye.Position + eye.Forward * 10, Vector3.One);
        weather.EnableWeatherEffect(true);
        // The rain lies 10 ahead of the camera. The camera turns round after each check without
        // moving, so the rain is in view, behind it, and in view again; out of view, it is put on
        // the Hide layer.
        foreach (var isSeen in (bool[])[true, false, true])
        {
            weather.UpdateWeatherEffect(0.1f);
            Assert.Equal(isSeen, box.Layer != LayerUtils.Hide);
            eye.Forward = -eye.Forward;
        }
    }

    [Fact]
    public void Rain_splashes_where_the_map_says()
    {
        Write("resources/Effects/splashing.tree.xml", """<Node><MeshRenderer mesh="Stock/Cube"/></Node>""");
        PackagedResources.Refresh();
        // The box comes from the map itself, so the map has to be written before Enter; no
        // CreateRain call is made here.
        Map("field", MapText.Element("RainDropBox", "Puddle", 10, 10, MapText.Word("m_rainDropMesh", "Effects/splashing")));
        Enter(Field, 2, 2);
        WeatherManager.Instance.EnableWeatherEffect(true);
        Assert.Same(StockMeshes.Cube, GameObject.Find("Puddle")!.Get<MeshFilter>()!.SharedMesh);
    }

    [Fact]
    public void Between_two_lamps_their_light_is_mixed()
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(2);
        // The count of 2 is followed by twelve numbers for each lamp. The two sets differ only in
        // the first (0 and 20), fourth (1 and 0), sixth (0 and 1) and ninth (2 and 4). The player
        // at x = 10 is midway, so each lamp counts half: the colour has x = z = 0.5, and w is (2 +
        // 4) / 2 = 3.
        foreach (var value in (ReadOnlySpan<float>)[0, 0, 10, 1, 0, 0, 4, 1, 2, 1, 6, 1, 20, 0, 10, 0, 0, 1, 4, 1, 4, 1, 6, 1])
            writer.Write(value);
        Write("SceneInfo/field_lightInfo.bytes", file.ToArray());
        Enter(Field, 10, 10);
        var lights = LightingManager.Instance;
        lights.LoadSceneLightingInfos();
        lights.EnableScenePointLight(true);
        Assert.True(Shader.Globals.TryGet(Shader.PropertyId("_exScenePointLightColor"), out var color));
        Assert.Equal((0.5f, 0.5f), (color.x, color.z));
        Assert.True(Shader.Globals.TryGet(Shader.PropertyId("_exScenePointLightParam"), out var values));
        Assert.Equal(3f, values.w);
        lights.Unload();
    }

    [Fact]
    public void Lightning_flashes_over_the_lightmap_and_ends_with_its_weather()
    {
        var ground = GroundWithLight(0, 10);
        // Both curves are the same and last 1 second, so a flash takes equally long whichever of
        // them is used.
        GameConfigManager.Instance.m_thunderIntensityCurve = [.. Enumerable.Repeat(new Curve([new CurveKey(0, 1), new CurveKey(1, 0)]), 2)];
        var weather = WeatherManager.Instance;
        weather.ImpWeahterEffect(Storm, 0);
        // The first flash is due about 5 seconds in: there is none at 4.9, one at 5.1, and at 6.0
        // it is over.
        weather.Update(4.9f);
        Assert.False(Mixes(ground));
        weather.Update(0.2f);
        Assert.True(Mixes(ground));
        weather.Update(0.9f);
        Assert.False(Mixes(ground));

        // Waits up to 6.1 seconds for another flash and stops in the middle of it, so that the
        // change of weather below has something to cut short.
        for (var step = 0; step < 61 && !Mixes(ground); step++) weather.Update(0.1f);
        Assert.True(Mixes(ground));
        weather.ImpWeahterEffect(1, 0);
        Assert.False(Mixes(ground));
    }

    [Fact]
    public void A_storm_without_lightning_is_rain_at_every_visit()
    {
        var weather = WeatherManager.Instance;
        // No thunder curves are set here, so the storm must turn out as rain. The second visit
        // shows that Unload leaves nothing behind that would alter this result, and 6 seconds go
        // past the time of a first flash.
        for (var visit = 0; visit < 2; visit++)
        {
            weather.ImpWeahterEffect(Storm, 0);
            weather.Update(6);
            Assert.Equal(WeatherManager.WeatherType.Rain, weather.CurWeatherType);
            weather.Unload(true);
        }
    }

    [Theory]
    [InlineData("", "set 1")]
    [InlineData("the map is left", "set 0")]
    [InlineData("memory is low", "plain light")]
    public void A_change_of_light_arrives_unless_something_ends_it(string what, string endsWith)
    {
        Enter(Field, 10, 10);
        var ground = GroundWithLight(0, 1);
        var lights = LightingManager.Instance;
        // The change takes 2 seconds, so after one update of 1 second both lightmaps are being
        // mixed. Each case then interrupts it, or not, at this halfway point.
        lights.SwitchLightmapDatas(1, 2);
        lights.Update(1);
        Assert.True(Mixes(ground));
        if (what == "the map is left")
        {
            Enter(Town, 10, 10);
            Assert.False(Mixes(ground));
            // Gives the new map its own sets, starting from set 0. If the old change were still
            // running, the updates below would carry it on to set 1.
            GroundWithLight(0, 1);
        }
        else if (what == "memory is low")
        {
            OptimizeManager.Instance.RecievedLowMemoryWarning();
            // These frames give the lighting time to recover: the sets added by the test are gone,
            // and the map ends with "plain light".
            Play(20);
        }
        // Three more seconds are longer than what was left of the change, so anything still
        // running would have arrived.
        for (var second = 0; second < 3; second++) lights.Update(1);
        Assert.Equal((endsWith, false), (RenderSettings.Lightmaps[0].Name, Mixes(ground)));
    }

    [Fact]
    public void A_change_of_light_waits_for_its_lightmap()
    {
        Devices.HeadlessDevice.Use();
        // Set 1 exists only as a resource on disk, while GroundWithLight adds set 0 directly. The
        // switch therefore has to load it first, and mixing begins only some frames later.
        Write("resources/LightMaps/field/1/field_color_0.png", new Texture2D(1, 1).EncodePng());
        PackagedResources.Refresh();
        Enter(Field, 10, 10);
        var ground = GroundWithLight(0);
        LightingManager.Instance.SwitchLightmapDatas(1, 2);
        Assert.False(Mixes(ground));
        Step(3);
        Assert.Equal((true, true), (Mixes(ground), ground.GetTexture("_MixLightmap") != null));
    }

    [Theory, InlineData(0), InlineData(2)]
    public void A_lightmap_that_comes_late_does_not_replace_a_newer_one(float seconds)
    {
        Devices.HeadlessDevice.Use();
        Write("resources/LightMaps/field/1/field_color_0.png", new Texture2D(1, 1).EncodePng());
        PackagedResources.Refresh();
        Enter(Field, 10, 10);
        GroundWithLight(0);
        var lights = LightingManager.Instance;
        lights.SwitchLightmapDatas(1, seconds);
        // The newer request is for a set that is already there, so it is met while set 1 is still
        // loading. The steps let that load finish, and the updates would complete a gradual change
        // if the late lightmap started one.
        lights.SwitchLightmapDatas(0, 0);
        Step(3);
        for (var second = 0; second < 3; second++) lights.Update(1);
        Assert.Equal("set 0", RenderSettings.Lightmaps[0].Name);
    }

    [Theory, InlineData(Town), InlineData(Field + 1)]
    public void Fog_does_not_lie_over_the_next_map_even_in_the_same_scene(int next)
    {
        // Field + 1 is another map that uses the same scene as Field, so the reset cannot depend
        // on a change of scene.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Town},town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Field + 1},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        Devices.HeadlessDevice.Use();
        Write("resources/Textures/png/ColorCorrection/7.png", new Texture2D(256, 16).EncodePng());
        PackagedResources.Refresh();
        Enter(Field, 10, 10);
        // Taken before the weather begins, as the value the fog must return to in the next map.
        var own = RenderSettings.FogEnd;
        WeatherManager.Instance.ImpWeahterEffect(1, 0);
        WeatherManager.Instance.SetSceneColorCorrection(7, 0);
        Assert.True(HasOtherColours());
        var eye = CameraManager.Instance.mainCamera!;
        Assert.Equal((51f, Color.Red), (eye.Far, eye.Background));
        Enter(next, 10, 10);
        Assert.Equal((own, CameraConfig.cameraFarPlane, CameraConfig.background), (RenderSettings.FogEnd, eye.Far, eye.Background));
        Assert.False(HasOtherColours());

        static bool HasOtherColours() =>
            VisualEffect.VisualEffectManager.Instance.IsEffectComponentEnabled((int)VisualEffect.CVisualEffectType.ColorCorrection);
    }

    [Fact]
    public void The_light_of_a_weather_goes_with_its_map_even_in_the_same_scene()
    {
        Table("MapWeather", "ID,Lightmap\n1,1");
        // Both maps use the scene "field" here, so the lightmaps must go because the map changes,
        // not because the scene does.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Town},field,999,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        Enter(Field, 10, 10);
        Assert.Empty(RenderSettings.Lightmaps);
        GroundWithLight(0, 1);
        WeatherManager.Instance.ImpWeahterEffect(1, 0);
        Assert.Equal("set 1", RenderSettings.Lightmaps[0].Name);
        Enter(Town, 10, 10);
        Assert.Empty(RenderSettings.Lightmaps);
    }

    [Fact]
    public void A_weather_whose_lightmap_is_missing_comes_without_it()
    {
        // Set 5 is neither added nor written as a resource, so its load fails. The fog must still
        // reach 90, and the light stays at set 0.
        Table("MapWeather", "ID,FrogRGB,FrogParam,Lightmap\n1,0 0 255,20 90,5");
        Enter(Field, 10, 10);
        GroundWithLight(0);
        var weather = WeatherManager.Instance;
        weather.ImpWeahterEffect(1, 1);
        Step(2);
        for (var i = 0; i <= Scene.GameFPS; i++) weather.Update(0.02f);
        Assert.Equal((90f, "set 0"), (RenderSettings.FogEnd, RenderSettings.Lightmaps[0].Name));
    }

    [Fact]
    public void A_map_without_weather_has_nothing_of_a_change_that_was_left()
    {
        var weather = WeatherManager.Instance;
        weather.ImpWeahterEffect(1, 0);
        // Leaves a change of 2 seconds unfinished. After Unload, neither enabling the weather nor
        // a further update may bring row 2 back.
        weather.ImpWeahterEffect(2, 2);
        weather.Unload(true);
        weather.EnableSceneWeather(true);
        weather.Update(0.1f);
        Assert.Null(weather.MapWeatherInfo);
    }

    [Fact]
    public void A_switch_at_once_ends_a_gradual_one()
    {
        var ground = GroundWithLight(0, 1);
        var lights = LightingManager.Instance;
        lights.SwitchLightmapDatas(1, 2);
        lights.Update(1);
        // Comes halfway through the change to set 1. The updates after it would finish that change
        // if it had not been dropped.
        lights.SwitchLightmapDatas(0, 0);
        for (var second = 0; second < 3; second++) lights.Update(1);
        Assert.Equal(("set 0", false), (RenderSettings.Lightmaps[0].Name, Mixes(ground)));
    }

    public override void Dispose()
    {
        // The sets are held by a shared instance and would otherwise still be there for the next
        // test.
        LightingManager.Instance.ReleaseLightmaps();
        base.Dispose();
    }

    /// <summary>
    /// Makes a lightmapped ground, adds the given sets under the current level name and shows set 0
    /// at once, so sets has to contain 0. A test that enters a map calls this after Enter, because
    /// the sets belong to Scene.levelName. Each texture is named "set N", which is how the tests
    /// tell which set is shown.
    /// </summary>
    private static Material GroundWithLight(params int[] sets)
    {
        var ground = new GameObject("ground").Add<MeshRenderer>();
        (ground.SharedMaterial, ground.LightmapIndex) = (MaterialManager.Instance.Get(MaterialManager.ShaderTerrainObject), 0);
        SceneLoader.Instance.ListSceneMeshRenders.Add(ground);
        foreach (var set in sets)
            LightingManager.Instance.AddLightmapData(Scene.levelName, set, [new Texture2D(1, 1) { Name = $"set {set}" }]);
        LightingManager.Instance.SwitchSceneLightmapInfo(Scene.levelName, 0, 0);
        return ground.SharedMaterial!;
    }

    /// <summary>
    /// The keyword is on while two lightmaps are blended, in a gradual change or a flash, and off
    /// once a single one is shown.
    /// </summary>
    private static bool Mixes(Material ground) => ground.IsKeywordEnabled(MaterialManager.MixLightmapKeyWords);

    [Fact]
    public void The_sky_goes_over_to_the_tint_of_the_next_weather_but_not_to_black()
    {
        Table("MapWeather", "ID,skyboxRGB\n1,255 0 0\n2,0 0 0\n3,0 0 255");
        Enter(Field, 10, 10);
        var sky = new GameObject("skybox_field").Add<MeshRenderer>().SharedMaterial = MaterialManager.Instance.Get(MaterialManager.UnlitTexture)!;
        var weather = WeatherManager.Instance;
        weather.ImpWeahterEffect(1, 0);
        weather.ImpWeahterEffect(2, 0);
        // Weather 2 has a black tint, which counts as none given, so the red of weather 1 stays.
        Assert.Equal(Color.Red, sky.Color);
        weather.ImpWeahterEffect(3, 1);
        // About half of a 1 second change from red to blue: the blue part has gone from 0 to about
        // 0.5, and the tolerance covers the extra update.
        for (var i = 0; i <= Scene.GameFPS / 2; i++) weather.Update(0.02f);
        Assert.Equal(0.5f, sky.Color.b, 0.05f);
        Enter(Town, 10, 10);
        Assert.Equal(Color.White, sky.Color);
    }
}
