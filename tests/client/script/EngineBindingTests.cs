/*
 * Runs short scripts against engine and runtime types and compares what comes back, what is logged
 * and what is rejected. Each test opens its own ScriptWorld, whose Run hands the returned values
 * over as an array, with a script's nil as null. The collection keeps these tests from running
 * beside others that share it.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>Engine and runtime types as scripts use them.</summary>
[Collection("game")]
public sealed class EngineBindingTests
{
    /// <summary>
    /// The kind of a number counts as well: fractions come back as double and counts as long, such
    /// as 8L. The two tolerances are the floats 1e-5 and 1e-6 widened to double, hence their odd
    /// digits. ReferenceEquals(1, 1) is false because each number is boxed separately, and the clip
    /// lasts 4000 samples at 8000 a second, which is 0.5.
    /// </summary>
    public static TheoryData<string, object?[]> Results => new()
    {
        { "local v = LuaStructInit.GetVector3(3, 0, 4); return Vector3.Length(v), v.Length, Vector3.Normalized(v).y", [5.0, 5.0, 0.0] },
        { "return Vector2.Tolerance, Quaternion.Tolerance", [9.999999747378752e-06, 9.999999974752427e-07] },
        // The runtime also has integer overloads, which would truncate the fraction.
        { "return TimeSpan.FromHours(1.5).TotalSeconds, TimeSpan.FromSeconds(0.25).TotalSeconds, TimeSpan.FromDays(0.5).TotalSeconds",
            [5400.0, 0.25, 43200.0] },
        { "return Clock.Equals(1, 1), Clock.Equals(1, 1.0), Screen.ReferenceEquals(1, 1), ConfigBase.ReferenceEquals(nil, nil)",
            [true, false, false, true] },
        { "return LoginInfo.Equals, TimeZone.CurrentTimeZone ~= nil", [null, true] },
        { "return tostring(PlatformId.Android), App.IsMobile, App.IsPlaying, App.CanLoad('Nowhere')", ["Android", false, true, false] },
        { "local c = SoundClip.Create('beep', 4000, 2, 8000, false, nil); local length = c.Length; SoundClip.DestroyNow(c); return length", [0.5] },
        { "local platform = App.Platform; App.Platform, App.Version = PlatformId.Android, 'x'; return App.Platform == platform, App.Version ~= 'x'",
            [true, true] },
        { "local o = GameObject.Find('[LuaScriptManager]'); return o.GameObject == o", [true] },
        { "return WrapMode.Clamp == WrapMode.Once, KivoUtils.ParseColor(nil) == Color.White, GameSceneManager.DefaultStartPointId",
            [true, true, 0.0] },
        { "return LocalPlayerInitInfo.GetResourcePath(-1000, 0, 0, 0)", ["Prefabs/PlaceHolder/PlaceHolder_Character"] },
        { "return Root.m_feature.Count > 0, Root.feature:Get(0) ~= nil, TimeZone.CurrentTimeZone:GetUtcOffset(DateTime.Now).TotalSeconds ~= nil",
            [true, true, true] },
        { """
            local M = GameSceneManager
            M.m_photoSettings = nil
            local before = M.m_photoSettings
            M.Instance:InitPhotoSetting()
            return before, M.m_photoSettings:Get(3), M.m_photoSettings.Count
            """, [null, true, 8L] },
        { "App.add_LowMemory(nil); App.remove_LowMemory(nil); Log.Assert(false, 'never'); return Camera.Count, Camera.BeforeAnyCulls", [0L, null] },
    };

    [Theory, MemberData(nameof(Results))]
    public void Scripts_reach_the_engine(string script, object?[] results)
    {
        using var world = new ScriptWorld();
        Assert.Equal(results, world.Run(script));
    }

    [Theory]
    [InlineData("UIScene.Print(12)", "12")]
    [InlineData("Log.Warning('odd', GameObject.Find('[LuaScriptManager]'))", "odd (in [LuaScriptManager] (GameObject))")]
    public void Scripts_write_to_the_log(string script, string line)
    {
        using var world = new ScriptWorld();
        world.Run(script);
        // Only the last line is compared, so lines that were logged earlier do not matter.
        Assert.Equal(line, world.Lines[^1]);
    }

    [Fact]
    public void The_engine_rejects_a_script_function_as_listener()
    {
        using var world = new ScriptWorld();
        world.Run("App.add_LowMemory(function() heard = true end)");
        // Raises the event, so that a listener which had been accepted after all would set heard.
        App.ReportLowMemory();

        Assert.Equal([null], world.Run("return heard"));
        // The refusal has to be reported as an error and not pass in silence; the expected error
        // is then taken out.
        Assert.NotEmpty(world.Errors);
        world.Errors.Clear();
    }

    [Fact]
    public void A_script_sets_the_time_scale()
    {
        using var world = new ScriptWorld();
        world.Run("Clock.CaptureRate = 8; Clock.FixedDelta = 0");
        // The new rate shows only after a step. It overrides the 0.01 given here, so Delta is one
        // eighth of a second, 0.125, and the step has to return although FixedDelta is zero.
        world.Game.Step(0.01f);
        Assert.Equal([0.125, false], world.Run("return Clock.Delta, Clock.InFixedStep"));
    }
}
