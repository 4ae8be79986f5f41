/*
 * Writes two lamps with the sample builder's LightFile and checks that LightingManager reads them
 * back in the same order with the same values, so a change to the format must be made in the
 * writer and the reader together.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>The game reads what the builder of the sample world writes.</summary>
[Collection("game")]
public sealed class SampleFilesTests
{
    [Fact]
    public void Lamps()
    {
        using var world = new ResourcesWorld();
        var files = new FileSet();
        // The file carries the active scene's name, by which the lighting manager looks it up.
        files.Add($"SceneInfo/{Scenes.ActiveName}_lightInfo.bytes",
            LightFile.Write([new(new(1, 2, 3), new(0.5f, 0.25f, 0, 1), 0.75f, 4, 5, 6), new(new(7, 8, 9), Color.White, 1)]));
        world.Packaged(files);
        world.Start(GameLoadMode.RESOURCESLOAD);

        LightingManager.Instance.LoadSceneLightingInfos();
        Assert.Equal([new(1, 2, 3), new(7, 8, 9)], LightingManager.Instance.lightingInfos.Select(lamp => lamp.position));
        var lamp = LightingManager.Instance.lightingInfos[0];
        Assert.Equal(new(0.5f, 0.25f, 0, 1), lamp.lightColor);
        Assert.Equal((0.75f, 4, 5, 6), (lamp.intensity, lamp.lightOffsetY, lamp.minRange, lamp.maxRange));
    }
}
