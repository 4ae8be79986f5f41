/*
 * Checks that weather rows, rain and scene lamps arrive where rendering reads them: in
 * RenderSettings, in the mesh and place of an object, and in global shader values. Each test
 * prepares its table or file first, then calls the manager and advances it by hand with Update, so
 * the results follow from the numbers alone.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class WeatherTests : SceneTest
{
    public WeatherTests() => Table("MapWeather", """
        ID,FrogRGB,FrogParam,EvironmentRGB,EvironmentParam,OPENFROG
        1,255 0 0,10 50,255 255 255,0.5,1
        2,0 0 255,20 90,,,1
        """);

    [Fact]
    public void Weather_sets_air_and_light_and_another_comes_step_by_step()
    {
        // Has to come first, because the number of updates below is worked out from GameFPS.
        Scene.SettingGameFPS();
        var weather = WeatherManager.Instance;
        // With a time of 0 the whole row applies at once. The ambient red of 0.5 is white, 255,
        // times the parameter 0.5.
        weather.ImpWeahterEffect(1, 0);
        Assert.Equal((Color.Red, 10f, 50f, 0.5f, true),
            (RenderSettings.FogColor, RenderSettings.FogStart, RenderSettings.FogEnd, RenderSettings.AmbientColor.r, RenderSettings.Fog));

        int frames = Scene.GameFPS * 2;
        weather.ImpWeahterEffect(2, 2);
        for (var i = 0; i <= frames / 2; i++) weather.Update(0.02f);
        // Halfway from 50 to 90. The tolerance covers the one update more than half.
        Assert.Equal(70, RenderSettings.FogEnd, 0.5f);
        // Runs past the end of the change, so the values must also stay on their target.
        for (var i = 0; i < frames; i++) weather.Update(0.02f);
        Assert.Equal((20f, 90f, 0f, 1f), (RenderSettings.FogStart, MathF.Round(RenderSettings.FogEnd, 3), MathF.Round(RenderSettings.FogColor.r, 3), RenderSettings.FogColor.b));
        // This row says nothing of the light.
        Assert.Equal(0.5f, RenderSettings.AmbientColor.r);
    }

    [Fact]
    public void Rain_shows_the_mesh_of_its_model_and_falls_through_its_box_again_and_again()
    {
        Write("resources/Effects/falling_rain.tree.xml", """<Node><MeshRenderer mesh="Stock/Cube"/></Node>""");
        PackagedResources.Refresh();
        var box = new GameObject("rain");
        var rain = WeatherManager.Instance.CreateRain(box.Transform, "Effects/falling_rain", height: 3, speed: 2, default);
        Assert.False(box.ActiveSelf);

        WeatherManager.Instance.EnableWeatherEffect(true);
        Assert.Same(StockMeshes.Cube, box.Get<MeshFilter>()!.SharedMesh);
        // The rain falls 2 in each update inside a box from 3 down to -3. From 0 it comes to -2;
        // the next fall would end at -4, below the box, so it returns 6 higher at 2, and then
        // reaches 0.
        foreach (float height in (float[])[-2, 2, 0])
        {
            rain.Update(1);
            Assert.Equal(height, box.Transform.Position.y);
        }
    }

    [Fact]
    public void Between_two_lamps_their_light_is_mixed()
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(2);
        // Twelve numbers for each lamp. The player at (10, 10) stands midway between the two, so
        // red and blue each arrive at half strength, and the ninth numbers, 2 and 4, give the 3
        // expected in w.
        foreach (float value in (ReadOnlySpan<float>)[0, 0, 10, 1, 0, 0, 4, 1, 2, 1, 6, 1, 20, 0, 10, 0, 0, 1, 4, 1, 4, 1, 6, 1]) writer.Write(value);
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
}
