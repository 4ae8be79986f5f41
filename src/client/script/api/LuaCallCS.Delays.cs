using System.Collections;
using Common;

namespace Mirad;

/// <summary>Delayed calls of script functions, counted in frames.</summary>
public static partial class LuaCallCS
{
    private const int InitialDelaySlots = 20;

    /// <summary>The pending calls; free slots are null.</summary>
    private static TimedTask?[] _coroutines = new TimedTask?[InitialDelaySlots];

    /// <summary>The slots of pending calls by their id.</summary>
    private static readonly Dictionary<int, int> _coroIndexs = [];

    private static int coroID;

    /// <summary>Calls a function after this many frames; 0 calls it immediately. Returns an id to cancel it.</summary>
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
        func?.Tell();
        func?.Dispose();
        RemoveFromCoroutineList(id);
    }

    private static void AddToCoroutineList(TimedTask task, int id)
    {
        var slot = Array.IndexOf(_coroutines, null);
        if (slot < 0)
        {
            // A change of map stops all calls, and they can't remove themselves.
            foreach (var (pending, index) in _coroIndexs)
                if (_coroutines[index]!.Ended) RemoveFromCoroutineList(pending);
            slot = Array.IndexOf(_coroutines, null);
        }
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
