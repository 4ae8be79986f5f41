/*
 * Gives effect tests a headless device, a "VFX" pool, a clock set to 100 and a camera. A derived
 * test writes a template with Resource, starts it, and moves the effects on with Pass.
 */
using Common;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A camera, and effects out of templates that the test writes.</summary>
public abstract class EffectTest : ClientTest
{
    protected EffectTest()
    {
        Device = HeadlessDevice.Use();
        Root.Initialize();
        PoolSettingManager.Create();
        GameObjectPoolManager.Create();
        GameObjectPoolManager.Instance.CreatePool("VFX");
        GameTime.CurTime = 100;
        Eye = new GameObject("camera").Add<Camera>();
    }

    protected HeadlessDevice Device { get; }
    protected Camera Eye { get; }

    protected void Resource(string path, string text)
    {
        // The refresh follows the write, so that the loads after it can find the new file.
        Write("resources/" + path, text);
        PackagedResources.Refresh();
    }

    /// <summary>
    /// The new time is stored before the manager sees it, so calls add up: Pass(0.25f) and
    /// Pass(0.75f) end at 101.
    /// </summary>
    protected static void Pass(float seconds) => VFXManager.Instance.Update(GameTime.CurTime += seconds);

    protected static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual} is not {expected}");
}
