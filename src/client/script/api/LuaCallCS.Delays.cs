using System.Collections;
using Common;

namespace Mirad;

/// <summary>Script functions that run some frames later.</summary>
public static partial class LuaCallCS
{
    private static readonly Dictionary<int, TimedTask> _coroutines = [];
    private static int coroID;

    /// <summary>Calls a function after so many ends of a frame; 0 calls it at once. Returns a number to stop it by.</summary>
    public static int PostCallLuaFunction(LuaFunction? func, int frame = 1)
    {
        var id = coroID++;
        var task = Root.UILoadingCoro!.StartTask(PostFrame(func, id, frame));
        if (frame > 0) _coroutines.Add(id, task);
        return id;
    }

    public static void TryToStopCoroutine(int id)
    {
        if (_coroutines.Remove(id, out var task)) Root.UILoadingCoro!.StopTask(task);
    }

    private static IEnumerator PostFrame(LuaFunction? func, int id, int frame)
    {
        for (; frame > 0; frame--) yield return Wait.EndOfFrame;
        try { func?.CallV_V(); }
        catch (LuaException e) { ULogFile.sharedInstance.LogExceptionEx("Exception", e); }
        func?.Dispose();
        _coroutines.Remove(id);
    }
}
