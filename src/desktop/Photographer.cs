using System.Collections;
using Mirad.Engine;

namespace Mirad;

/// <summary>Saves one picture of the window and ends the game.</summary>
internal sealed class Photographer : Behaviour
{
    public void Take(string file, float afterSeconds)
    {
        EngineObject.KeepAcrossLoads(GameObject);
        StartTask(Steps(file, afterSeconds));
    }

    private static IEnumerator Steps(string file, float afterSeconds)
    {
        // Real time, because the game may slow down or stop its own clock.
        while (Clock.RealTime < afterSeconds) yield return null;
        yield return Wait.EndOfFrame;
        File.WriteAllBytes(file, Painter.Read(null).EncodePng());
        Log.Info($"{file}: {Screen.Width} x {Screen.Height}");
        App.Quit();
    }
}
