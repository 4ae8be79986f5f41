/*
 * Turns finger events at projected world positions into their results: a head panel for a tapped
 * player, or a collect request for a tapped coin. Each test first writes its prefabs and tables,
 * then enters the map, spawns the object, waits half a second and taps where the main camera shows
 * it. Results are read from a Lua global or from the requests sent to the server.
 */
using HUD.NHUD;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>The camera looks along z here, and the player stands at (10, 10).</summary>
public sealed class WorldTapTests : MapScreenTest
{
    /// <summary>Another player, whose body can be tapped.</summary>
    private RemotePlayer Passer(int id, float x, float z)
    {
        // The 11 points to a row of the Model table, so the test has to write that table before it
        // calls this.
        var passer = Stranger(id, x, z);
        passer.SetBaseProp(CharacterBaseAttribute.LowEquipmentBody, 11f);
        Pass(0.5);
        return passer;
    }

    private static Vector2 OnScreenOf(Vector3 place) => HUDSys.MainCamera!.WorldToScreen(place);

    [Theory, InlineData(true, ""), InlineData(false, " 8 closed"), InlineData(false, "", true)]
    public void Another_player_who_is_tapped_in_the_city_can_be_spoken_to_unless_it_leaves_before_or_is_not_seen(
        bool leaves, string expected, bool isBehindFullScreenView = false)
    {
        Common.Root.m_feature[Common.Root.SupportFeatureHighPerformanceIndex] = false;
        Write("resources/Prefabs/Bones.tree.xml", "<Node/>");
        Write("resources/Prefabs/Hero.tree.xml", "<Node><SkinnedRenderer name=\"skin\" mesh=\"Stock/Cube\"/></Node>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n11,Hero,Hero");
        Table("CharacterSwitch", "ID,SkinModel,ModelScal\n1,Bones,1");
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        // The script logs the lowest byte of the character code, which is the id given to
        // Stranger: 8 for the first passer.
        Write("Scripts/heads.lua", """
            talks = ""
            return {
              initHeadPanel = function(code) talks = talks .. " " .. (code & 255) end,
              hideHeadPanel = function() talks = talks .. " closed" end,
            }
            """);
        Kind(EMapAI.MainCity);
        Arrive();
        Me.actionCmdController!.SetInputLuaCallback("heads.lua");
        var passer = Passer(8, 12, 13);
        var place = OnScreenOf(passer.position);
        if (isBehindFullScreenView) LuaCallCS.SetSceneCameraActive(false);
        Finger(InputEventKind.FingerDown, place);
        // The finger goes down on one player and comes up after that object has left, so the touch
        // must not count for whoever gets the object next.
        if (leaves)
        {
            Receive(new GS2U_ActorDisapearList { m_info_list = [passer.code] });
            Pass(0.3);
        }
        Finger(InputEventKind.FingerUp, place);
        // Uses the same object again.
        if (leaves) Assert.Same(passer, Passer(9, 14, 13));
        // Tapping bare ground closes an open panel, hence " 8 closed"; where none was opened, the
        // log stays empty.
        Tap(OnScreenOf(new Vector3(7, 0, 13)));
        Assert.Equal(expected, Global("talks"));
    }

    [Theory]
    [InlineData("MeshRenderer", 1)]
    [InlineData("SkinnedRenderer", 1)]
    [InlineData("MeshRenderer", 0, 4)]   // above it
    [InlineData(null, 0)]   // only its placeholder is there yet
    public void A_coin_that_is_tapped_is_picked_up(string? renderer, int requests, float height = 0.5f)
    {
        Write("resources/Prefabs/Coin.tree.xml", $"<Node><{renderer ?? "MeshRenderer"} mesh=\"Stock/Cube\"/></Node>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n21,Coin,Coin");
        Table("Collection", "ID,Model,Scale,Col_Range,Col_Time,Col_Maxnum\n5,21,10000,3,1000,1");
        Arrive();
        // Held back only after arrival but before the coin is announced, so that the coin has no
        // model of its own when it is tapped.
        if (renderer == null) KeepInBundle("Coin");
        var coin = CharacterUtils.GenerateCode(1, ObjectType.Collection);
        Receive(new GS2U_CollectionList { m_collectionList = [new() { m_id = coin, m_dataID = 5, m_x = 11, m_y = 12 }] });
        Pass(0.5);
        // The message's m_y becomes z in the world. Height 0.5 meets the cube, while height 4 at
        // the same spot passes over it.
        Tap(OnScreenOf(new Vector3(11, height, 12)));
        Assert.Equal(requests, Requests<U2GS_CollectStart>().Count);
    }
}
