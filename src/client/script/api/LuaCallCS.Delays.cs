using System.Collections;
using Common;

namespace Mirad;

/// <summary>Script functions that run some frames later.</summary>
public static partial class LuaCallCS
{
    private const int FirstDelaySlots = 20;

    /// <summary>The calls that wait; a free slot is null.</summary>
    private static TimedTask?[] _coroutines = new TimedTask?[FirstDelaySlots];

    /// <summary>The slot of each waiting call, by its number.</summary>
    private static readonly Dictionary<int, int> _coroIndexs = [];

    private static int coroID;

    /// <summary>Calls a function after so many ends of a frame; 0 calls it at once. Returns a number to stop it by.</summary>
    public static int PostCallLuaFunction(LuaFunction? func, int frame = 1)
    {
        var id = GenerateCoroutineID();
        var task = Root.UILoadingCoro!.StartTask(PostFrame(func, id, frame));
        if (frame > 0) AddToCoroutineList(task, id);
        return id;
    }

    public static void TryToStopCoroutine(int id)
    {
        if (_coroIndexs.TryGetValue(id, out var slot)) Root.UILoadingCoro!.StopTask(_coroutines[slot]);
        RemoveFromCoroutineList(id);
    }

    private static int GenerateCoroutineID() => coroID++;

    private static IEnumerator PostFrame(LuaFunction? func, int id, int frame = 1)
    {
        for (; frame > 0; frame--) yield return Wait.EndOfFrame;
        try
        {
            func?.CallV_V();
        }
        catch (LuaException e)
        {
            ULogFile.sharedInstance.LogExceptionEx("Exception", e);
        }
        func?.Dispose();
        RemoveFromCoroutineList(id);
    }

    private static void AddToCoroutineList(TimedTask task, int id)
    {
        var slot = Array.IndexOf(_coroutines, null);
        if (slot < 0)
        {
            slot = _coroutines.Length;
            Array.Resize(ref _coroutines, 2 * slot);
        }
        _coroutines[slot] = task;
        _coroIndexs.Add(id, slot);
    }

    private static void RemoveFromCoroutineList(int id)
    {
        if (_coroIndexs.Remove(id, out var slot)) _coroutines[slot] = null;
    }
}
