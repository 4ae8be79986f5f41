using Mirad.Engine;

namespace Mirad;

/// <summary>A queued clip, with the script functions to call at its start and end.</summary>
public sealed class QueueAnimationInfo
{
    public string animationName = "";
    public WrapMode wrapMode;
    /// <summary>Called when the clip has ended.</summary>
    public LuaFunction? luaf;
    /// <summary>Called just before it starts.</summary>
    public LuaFunction? beginLuaf;
    public bool isPlaying;

    public void Started() => Call(ref beginLuaf);

    public void Ended() => Call(ref luaf);

    /// <summary>Releases the script functions without calling them.</summary>
    public void Drop()
    {
        luaf?.Dispose();
        beginLuaf?.Dispose();
        luaf = beginLuaf = null;
    }

    private static void Call(ref LuaFunction? script)
    {
        var once = script;
        script = null;
        if (once == null) return;
        try
        {
            once.Tell();
        }
        catch (Exception e)
        {
            Common.ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
        once.Dispose();
    }
}
