/*
 * Starts the loading panel with different table rows and compares its picture, its line of text
 * and whether tips appear. Each case writes one row for map 5 or none, and rows for level
 * intervals. The panel goes through one earlier load before the start that is checked.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>The picture and the tips of the loading screen.</summary>
public sealed class LoadingPictureTests : WidgetTest
{
    private const string Default = "firstLoadImage";

    /// <summary>
    /// Without a player the interval 1 30 does not match but 0 does. A bound of -1 is open: -1 10
    /// matches and 5 -1 does not. The number after a picture's name selects the tips, so Dawn,
    /// seven shows the picture without them.
    /// </summary>
    [Theory]
    [InlineData("", "1,1 30,Dusk,LoadingTip_Txt1\n2,0,\"Dawn, 7\",LoadingTip_Txt2", "Dawn", "LoadingTip_Txt2", true)]   // there is no player yet
    [InlineData("", "1,-1 10,Dusk,LoadingTip_Txt1\n2,0,Dawn,LoadingTip_Txt2", "Dusk", "LoadingTip_Txt1", false)]
    [InlineData("", "1,5 -1,Dusk,LoadingTip_Txt1", Default, "", false)]
    [InlineData("", "1,0,\"Lost, 7\",LoadingTip_Txt1", Default, "LoadingTip_Txt1", false)]
    [InlineData("5,\"Dawn, 7\",LoadingTip_Txt2", "1,0,Dusk,LoadingTip_Txt1", "Dawn", "LoadingTip_Txt2", true)]
    [InlineData("5,\"Dawn, seven\",LoadingTip_Txt2", "1,0,Dusk,LoadingTip_Txt1", "Dawn", "LoadingTip_Txt2", false)]
    [InlineData("5,,LoadingTip_Txt2", "1,0,Dusk,LoadingTip_Txt1", Default, "", false)]   // a row without pictures leaves what is there
    public void The_row_of_the_map_takes_precedence_over_those_for_levels(string mapRow, string levelRows, string picture, string line, bool hasTips)
    {
        // Lost gets no file, and its case falls back to the default picture without tips while
        // keeping its line.
        foreach (var name in new[] { "Dusk", "Dawn" })
            Write($"resources/Textures/png/LoadingImage/{name}.png", Texture2D.White.EncodePng());
        Table("LoadingConfigurationMap", "ID,LoadingImage,StarCoin\n" + mapRow);
        Table("LoadingConfiguration", "ID,LevelInterval,LoadingImage,StarCoin\n" + levelRows);
        Table("ImageTipsText", "ID,ImageText1,ImageText2\n7,\"LoadingTip_Txt3, 10, 20, 0, 30, 4\",\"LoadingTip_Txt3, 0, 0, 0, 20, 0\"");
        Open("");
        GameSceneManager.Instance.mapId = 5;
        var panel = UIManager.Instance.OpenScene<GameLoadingPanel>("GameLoadingPanel")!;
        // Leaves a text from an earlier load, which must not survive the next start.
        panel.SetLoadingProgressInfo("What the last loading said");
        panel.EndLoading();

        panel.StartLoading();

        Assert.Equal(picture, panel.GetChildComponent<RawImage>("Loading/BG")!.Picture!.Name);
        Assert.Equal(LuaCallCS.String0(line), panel.GetChildComponent<Text>("Loading/TextInfo")!.Value);
        Assert.Equal(hasTips, panel.GetChild("Loading/Tips1")!.ActiveSelf);
    }
}
