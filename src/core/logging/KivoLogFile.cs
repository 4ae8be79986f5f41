/*
 * Ties the shared log to the life of a game object that Instance creates on first use.
 */
using Mirad.Engine;

namespace Mirad;

/// <summary>Closes the log of this run when the game ends.</summary>
public sealed class KivoLogFile : Behaviour
{
    private static KivoLogFile? _instance;

    public static KivoLogFile Instance
    {
        get
        {
            if (_instance == null)
            {
                var holder = new GameObject("[KivoLogFile]");
                // Otherwise loading a scene could destroy the holder, and OnDestroyed would close
                // the log in the middle of the run.
                EngineObject.KeepAcrossLoads(holder);
                _instance = holder.Add<KivoLogFile>();
            }
            return _instance;
        }
    }

    public LogFile logger => Common.ULogFile.sharedInstance;

    public void SetParent(Transform parent) => Transform.SetParent(parent);

    protected override void OnDestroyed()
    {
        _instance = null;
        Common.ULogFile.Close();
    }
}
