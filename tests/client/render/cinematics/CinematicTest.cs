/*
 * Prepares a client-run field for tests of cinematics. The constructor writes small prefabs,
 * refreshes the packaged resources so that they are found, and then creates the pool and the
 * manager. Tests write their files with Cinematic and play them through Cinematics.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using UniCinematic;
using Xunit;

namespace Mirad.Tests;

/// <summary>A field with a camera, a box that can act, and cinematics that the test writes.</summary>
public abstract class CinematicTest : FightTest
{
    protected const float Frame = 1f / 30;

    protected CinematicTest() : base(clientRun: true)
    {
        Write("resources/Prefabs/Stage/box.tree.xml", "<Node><Node name=\"slot_hit\" pos=\"0 2 0\"/></Node>");
        Write("resources/Prefabs/Stage/spark.tree.xml", "<Node/>");
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        GameObjectPoolManager.Instance.CreatePool("VFX");
        CinematicManager.Create();
    }

    protected static CinematicManager Cinematics => CinematicManager.Instance;
    protected static Camera Eye => CameraManager.Instance.mainCamera!;

    /// <summary>Writes a file of cinematics, and tells its path.</summary>
    internal static string Cinematic(string name, string text, int bytesLost = 0)
    {
        var file = $"{PathUtils.STREAMINGASSETS_PATH}/Cinematics/{name}.byte";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // A bytesLost above 0 cuts the end off and gives a damaged file; 0 keeps everything, since
        // ^0 is the end of the array.
        File.WriteAllBytes(file, CinematicFile.FromText(name, text)[..^bytesLost]);
        return file;
    }

    /// <summary>
    /// The axes count together: 0.006 off on each of the three makes about 0.0104, which fails.
    /// </summary>
    protected static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual} is not {expected}");
}
