/*
 * Drives a ring of ten slots by taps, drags and script calls, and checks the angle where it stops
 * and the careers it reports to a Lua callback. The constructor writes the tables and scripts,
 * starts the script manager, opens the panel built by RingTemplate and connects the callback. The
 * five careers fill the ring twice, from 1004 in slot 0 down to 1001 in slot 3, then 1005. Slot i
 * is in front at 360 - 36 * i degrees, so slot 8 belongs to 72.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Careers 1004, 1003 and 1001 are open; 1002 is shown but not open, 1005 is closed.</summary>
[Collection("game")]
public sealed class CarouselTests : IDisposable
{
    private readonly PanelWorld _world = new(("Ring", RingTemplate()));
    private readonly RotateSelf _ring;
    private readonly LuaTable _script;

    public CarouselTests()
    {
        // Drops tables that are already loaded, since they would hide the ones written for this
        // test.
        ConfigManager.UnLoad();
        ConfigManager.Open = file => FileUtilsExtend.OpenData(file, "");
        _world.Write("GenerateData/CharacterSwitch.bin", TableFile.FromCsv("CharacterSwitch.csv", "ID,Open\n1001,1\n1002,2\n1003,1\n1004,1\n1005,0"));
        _world.Write("GenerateData/globalSetupText.bin", TableFile.FromCsv("globalSetupText.csv", "Index,Param"));
        _world.Write("Scripts/main.lua", "return 1, function() return 1 end"u8.ToArray());
        // The callback appends each id and a space, so the text keeps both the number and the
        // order of the reports.
        _world.Write("Scripts/ring.lua", "local t = { calls = '' } function t.hear(id) t.calls = t.calls .. id .. ' ' end return t"u8.ToArray());
        Lua.LusScrptsPathRoot = AppPaths.PackagedAssets + "/Scripts/";
        _script = LuaScriptManager.GetInstance().RunLua("ring.lua")!;
        _ring = _world.Start().OpenScene<UIScene>("Ring")!.GameObject.GetInChildren<RotateSelf>(true)!;
        RotateSelf.SetRotateData(null, Vector3.One, Vector3.One * 1.2f, 0.1f);
        _ring.LoadCareerIcons();
        _ring.SetSelectCallBack(_script.RawGetFunction("hear"));
    }

    public void Dispose()
    {
        LuaScriptManager.Destory();
        ConfigManager.UnLoad();
        _world.Dispose();
    }

    /// <summary>
    /// Rounding can turn 359.97 into 360, which the last remainder makes 0 again.
    /// </summary>
    private float Angle => MathF.Round(Numbers.Repeat(_ring.Transform.LocalEulerAngles.z, 360), 1) % 360;

    [Theory]
    [InlineData(1, 324, "1003 ")]
    [InlineData(8, 72, "1001 ")]
    [InlineData(5, 180, "1004 ")] // the twin of the chosen one
    [InlineData(5, 180, "1004 ", 8)] // a tap while the ring turns
    [InlineData(2, 0, "")]
    [InlineData(4, 0, "")]
    public void Tapping_an_open_career_rotates_it_to_the_front_and_reports_it_once(int slot, float angle, string calls, int? next = null)
    {
        _world.Tap(_ring.childs[slot]);
        // Slot 8 is tapped while the ring is on its way to slot 5; the expected 180 and the single
        // 1004 show that this tap has no effect.
        if (next is { } other) _world.Tap(_ring.childs[other], pause: 2);
        _world.Step(20);

        Assert.Equal((angle, calls), (Angle, _script["calls"]));
        // The slots must stay upright although their parent has turned.
        Assert.All(_ring.childs, child => Assert.InRange(Quaternion.Angle(child.Rotation, Quaternion.Identity), 0, 0.1f));
    }

    [Theory]
    [InlineData(1001, 252)]
    [InlineData(1005, 216)]   // scripts may also show one that is closed
    public void Scripts_select_a_career_without_an_animation(int career, float angle)
    {
        // The ring is still turning to another one.
        _world.Tap(_ring.childs[8]);
        // Forgets what the tap may have reported, so that only the selection is compared. The tap
        // went to slot 8, but selecting 1001 stops at 252, which is slot 3.
        _script["calls"] = "";
        _ring.SelectCareer(career);
        _world.Step(20);
        Assert.Equal((angle, $"{career} "), (Angle, _script["calls"]));
        // Exactly one slot is enlarged, so the one chosen before must have shrunk back.
        Assert.Single(_ring.childs, child => child.LocalScale != Vector3.One);
    }

    [Theory]
    [InlineData(0, 160, 72, "1001 ")]
    [InlineData(72, 80, 144, "1003 ")] // past 1002, which is not open
    [InlineData(0, -20, 324, "1003 ")] // never across 0
    public void After_a_drag_the_ring_snaps_to_the_nearest_open_career(float start, float way, float angle, string calls)
    {
        _ring.SetRotate(start);
        _world.Step();
        // Taken after the start angle is set and a frame has passed, because the finger has to
        // land where slot 0 is now.
        Vector2 place = UIManager.Instance.GetCameraUI(0)!.WorldToScreen(_ring.childs[0].Position);
        foreach (var (kind, rise) in new[] { (InputEventKind.FingerDown, 0), (InputEventKind.FingerMove, way), (InputEventKind.FingerUp, way) })
        {
            // The way is given in units of the canvas and scaled to pixels of the screen. From 72
            // a rise of 80 ends at 144, which is slot 6, because slot 7 at 108 holds 1002.
            _world.Device.Window.Push(new InputEvent(kind) { Position = place + Vector2.Up * rise * Canvas.Above(_ring.Transform)!.ScaleFactor });
            _world.Step();
        }
        _world.Step(30);

        Assert.Equal((angle, calls), (Angle, _script["calls"]));
    }

    [Fact]
    public void A_ring_that_was_hidden_during_a_drag_can_be_turned_again()
    {
        _world.Step();
        Vector2 place = UIManager.Instance.GetCameraUI(0)!.WorldToScreen(_ring.childs[0].Position);
        foreach (var (kind, rise) in new[] { (InputEventKind.FingerDown, 0), (InputEventKind.FingerMove, 160) })
        {
            _world.Device.Window.Push(new InputEvent(kind) { Position = place + Vector2.Up * rise });
            _world.Step();
        }
        Assert.NotEqual(0, Angle);
        _ring.GameObject.SetActive(false);
        // The finger is lifted while the ring is inactive, so the ring has to get over a drag
        // whose end came when it was hidden.
        _world.Device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = place });
        _world.Step();
        _ring.GameObject.SetActive(true);
        _world.Step(30);
        _world.Tap(_ring.childs[1]);
        _world.Step(20);
        // Showing the ring again may report a career of its own, so only the last id counts. The
        // text ends with a space, which makes the last part empty and the id the second from the
        // end.
        Assert.Equal((324, "1003"), (Angle, $"{_script["calls"]}".Split(' ')[^2]));
    }

    /// <summary>
    /// Places the slots 36 degrees apart on a circle with the radius 220, starting at the right,
    /// and lists them for the ring in the same order.
    /// </summary>
    private static string RingTemplate()
    {
        var slots = Enumerable.Range(0, 10).Select(i => (Name: $"Slot{i}", Turn: MathF.SinCos(i * MathF.Tau / 10))).ToList();
        var nodes = slots.Select(slot => $"""<Node name="{slot.Name}" wh="88 88" xy="{slot.Turn.Cos * 220:F0} {slot.Turn.Sin * 220:F0}"/>""");
        return $"""
            <Node a="fill"><RotateSelf name="Ring" wh="2 2" x_min="0.3" x_max="0.6"
              childs="{string.Join(";", slots.Select(slot => "@Ring/" + slot.Name))}">
              {string.Concat(nodes)}
            </RotateSelf></Node>
            """;
    }
}
