/*
 * Checks what guides the player over a running map: marks for enemies out of view, arrows towards
 * a guild flag, and the button the scene gets from a scripted chat panel. Each test arrives on a
 * map, then places wolves, hands in server messages or opens a panel, and reads the outcome from
 * the scene. The map's kind is chosen before arriving.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>What points the way over a map's picture. The camera looks along z here, and the player stands at (10, 10).</summary>
public sealed class SceneMarkTests : MapScreenTest
{
    public SceneMarkTests() => HaveEffects("Dungeon/Fx_Dungeon_where", "Dungeon/Fx_Scene_Dungeon_way");

    /// <summary>
    /// The parent check drops nodes nested inside a mark, so that each mark counts once.
    /// </summary>
    private static IEnumerable<Vector2> Marks => Scene.sceneTipPanel!.Transform.Find("MonsterTip")!.GetAllInChildren<RectTransform>()
        .Where(node => node.Parent!.Name == "MonsterTip").Select(OnScreen);

    /// <summary>
    /// The player stands at x 10, so 19.5 and 15 expect a mark to the right (1), 0.5 and 5 one to
    /// the left (-1). Points behind the camera are a case of their own because a plain projection
    /// mirrors them.
    /// </summary>
    [Theory, InlineData(19.5f, 6, 1, false), InlineData(0.5f, 6, -1, false), InlineData(0.5f, 6, -1, true)]
    [InlineData(15, -20, 1, false), InlineData(5, -20, -1, false)]   // behind the camera
    public void An_enemy_out_of_view_is_marked_on_its_side_of_the_player_until_it_is_seen_or_gone(float x, float z, int side, bool goes)
    {
        Kind(EMapAI.NormalMain, "MonsterTip", "1");
        Arrive();
        var enemy = Wolf(1, x, z);
        Wolf(2, x, z + 1, camp: 1);
        var way = Assert.Single(Marks) - (Vector2)CameraManager.Instance.mainCamera!.WorldToScreen(Me.position);
        Assert.Equal(side, Math.Sign(way.x));
        // The radius is meant for a screen 1280 wide, so the measured distance is scaled to it:
        // 150 pixels on a 1920 screen count as 100.
        Assert.Equal(globalSetupData.Get("MonsterTipRadiusPixel")!.Param, way.Length * 1280 / Screen.Width, 1f);

        if (goes) Scene.UnloadMonster(true);
        else enemy.SetPosition(new Vector3(11, 0, 12), true);
        Pass(0.2);
        Assert.Empty(Marks);
        Assert.Empty(Effects("where"));
    }

    [Fact]
    public void The_marks_are_shown_again_with_the_rest_of_the_screen()
    {
        Kind(EMapAI.NormalMain, "MonsterTip", "1");
        Arrive();
        Wolf(1, 0.5f, 6);
        UIManager.Instance.ClearScreen(Holder.Dialogue, 20);
        Assert.True(Scene.sceneTipPanel!.IsHidden);
        UIManager.Instance.GiveScreenBack(Holder.Dialogue);
        Assert.Equal((true, false), (Scene.sceneTipPanel.active, Scene.sceneTipPanel.IsHidden));
        Assert.Single(Marks);
    }

    [Theory, InlineData(0), InlineData(1)]   // what the number means, only the server knows
    public void Arrows_lead_to_the_flag_of_the_guild_until_it_is_taken_back(uint result)
    {
        Kind(EMapAI.Manor);
        Arrive();
        Receive(new GS2U_sendManorFlagSet { m_posx = 19, m_posy = 10 });
        Pass(0.2);
        // Flag and player share z 10, so x alone tells the arrows apart: one every 2 units from 12
        // on.
        Assert.Equal([12, 14, 16], Arrows());
        // A refused request changes nothing.
        Receive(new GS2U_setManorFlagResult { m_posx = 10, m_posy = 19, m_result = 1 });
        Pass(0.2);
        // Had the refused position been taken, the arrows would run along z and their x would
        // round to 10.
        Assert.Equal([12, 14, 16], Arrows());
        Receive(new GS2U_cancelManorFlagResult { m_result = result });
        Pass(0.2);
        Assert.Empty(Arrows());

        static IEnumerable<float> Arrows() => Scene.moveDirectionVfxsObj!.Transform.GetAllInChildren<Transform>()
            .Where(arrow => arrow.Parent == Scene.moveDirectionVfxsObj.Transform && arrow.GameObject.ActiveInHierarchy)
            .Select(arrow => MathF.Round(arrow.Position.x));
    }

    [Theory]
    [InlineData("getDamageBtn = function() end", null)]
    [InlineData("getDamageBtn = function() return button end", "Damage")]
    [InlineData("getDamageBtn = function() return button.GameObject end", "Damage")]
    public void The_chat_panel_of_the_scripts_is_asked_for_its_button(string functions, string? name)
    {
        Arrive();
        Assert.Null(Scene.GetDamgeBtnDy());
        Write("resources/BattleChatBtnPanelDy.ui.xml", """<Node><Button name="Damage"/></Node>""");
        // The script's awake keeps the button in a local that the functions read later, so they
        // have it only once the panel has opened.
        Write("Scripts/ui/Chat.lua",
            $"local button return {{ awake = function(panel) button = panel:GetChildComponent('Damage', 'Button') end, {functions} }}");
        PackagedResources.Refresh();
        LuaCallCS.TryOpenPanel("BattleChatBtnPanelDy", "ui/Chat.lua");
        Pass(0.5);
        Assert.Equal((true, name, null), (IsOpen("BattleChatBtnPanelDy"), Scene.GetDamgeBtnDy()?.Name, Scene.GetFriendBtnDy()));
    }
}
