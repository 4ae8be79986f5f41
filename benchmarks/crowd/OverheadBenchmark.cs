/*
 * Measures the map's panels and the names and damage numbers above heads. Run enters the field,
 * lets it settle for 90 frames and calls Panels, then Heads, which first adds wolves and combat
 * messages. Both print the draw calls their panels cause, found by DrawsOf, and time an update
 * through Comparison.
 */
using HUD;
using HUD.NHUD;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;

namespace Mirad.Benchmarks;

/// <summary>The cost of a map's UI in the sample's field.</summary>
internal static class OverheadBenchmark
{
    private const int Hosts = 60, Numbers = 110, FirstId = 60_000, Wolf = 3001;
    private const byte Hit = 1;

    public static void Run(string? picture)
    {
        using var device = Visit.OpenWindow("overhead");
        if (device == null) return;
        using var visit = new Visit(device);
        visit.EnterCity();
        visit.Enter(Visit.Field);
        // Three seconds of game time, so that the panels are in place before they are counted.
        for (var frame = 0; frame < 90; frame++) visit.Step();
        Panels(visit, device);
        Heads(visit, device);
        if (picture != null) visit.Photograph(picture);
    }

    private static void Panels(Visit visit, IHardware device)
    {
        var panels = new[] { "UseSkillPanel", "BattleBasePanel", "MiniMapPanel", "MapNamePanel", "BattleTipPanel", "InputControlPanel" };
        Console.WriteLine($"panels of the map       {DrawsOf(visit, device, panels)} draws");
        Comparison.PrintHeader();
        Comparison.Print("panels of the map, idle", static () => BattleUIManager.Instance.UpdateUI(0.001f), Comparison.None);
    }

    private static void Heads(Visit visit, IHardware device)
    {
        var player = GameSceneManager.Instance.localPlayer!;
        // ToArray matters: a lazy query would load the wolves again each time it is read.
        var wolves = Enumerable.Range(0, Hosts).Select(i => AddWolf(player, i)).ToArray();
        for (var frame = 0; frame < 10; frame++) visit.Step();
        // With 110 numbers for 60 wolves, the first 50 wolves get two each. The values run from
        // 100 to 209.
        for (var i = 0; i < Numbers; i++) HUDHelper.SetCombatMsg(player, wolves[i % Hosts], Hit, (uint)(100 + i));
        Console.WriteLine($"60 heads, 110 numbers   {DrawsOf(visit, device, "TextFollowPanel")} draws");
        var camera = HUDSys.MainCamera!;
        var points = new Vector3[Hosts + Numbers];
        // The second action is the yardstick: one projection for each head and number.
        Comparison.Print("60 heads, 110 numbers, beside 170 projections", static () => HUDSys.Refrash(0), () =>
        {
            for (var i = 0; i < points.Length; i++) points[i] = camera.WorldToScreen(wolves[i % Hosts].position);
        });
    }

    /// <summary>
    /// Wolves stand in rows of ten around the player: wolf 23 gets x - 2 and z + 2.
    /// </summary>
    private static Character AddWolf(Character player, int i) => GameSceneManager.Instance.LoadMonster(new()
    {
        m_id = Sample.Codes.Monster((uint)(FirstId + i)), m_dataId = Wolf, m_hp = 100, m_maxHP = 100,
        m_x = player.position.x + i % 10 - 5, m_z = player.position.z + i / 10,
    })!;

    /// <summary>How many draw calls these panels cause.</summary>
    private static int DrawsOf(Visit visit, IHardware device, params string[] panels)
    {
        // The step must come between switching and reading, as the count belongs to the frame last
        // drawn. Panels that are not found are skipped.
        int Draws(bool shown)
        {
            foreach (var name in panels) UIManager.Instance.FindUISceneByName(name)?.GameObject.SetActive(shown);
            visit.Step();
            return device.Renderer.DrawCalls;
        }
        // Hidden first, shown second: the difference leaves out everything else in the scene, and
        // the panels stay visible for the timing and the photograph.
        var without = Draws(false);
        return Draws(true) - without;
    }
}
