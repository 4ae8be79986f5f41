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
        if (leaves)
        {
            Receive(new GS2U_ActorDisapearList { m_info_list = [passer.code] });
            Pass(0.3);
        }
        Finger(InputEventKind.FingerUp, place);
        // Uses the same object again.
        if (leaves) Assert.Same(passer, Passer(9, 14, 13));
        Tap(OnScreenOf(new Vector3(7, 0, 13)));
        Assert.Equal(expected, Global("talks"));
    }
}
