namespace Mirad;

/// <summary>Delayed calls of a panel's script. Cancelled when the panel is disabled.</summary>
public partial class LuaUIBaseExecutor
{
    public sealed class DelayCallFunc
    {
        public LuaFunction? func;
        public float delayTime;
        public int delayFram;
        public string tag = "";

        /// <summary>Called once a frame; true when the call has been made and can be removed.</summary>
        public bool Update(float dt)
        {
            delayTime -= dt;
            delayFram -= 1;
            if (delayTime >= 0 || delayFram >= 0) return false;
            func?.Tell();
            func?.Dispose();
            func = null;
            return true;
        }

        public void CancelDelay()
        {
            func?.Dispose();
            func = null;
            delayTime = -1;
            delayFram = -1;
        }
    }

    private List<DelayCallFunc>? m_delayFuncList;

    /// <summary>Calls the function after this many further frames.</summary>
    public void PostCallLuaFunction(int frame, LuaFunction? func, string tag = "") =>
        Delay(new DelayCallFunc { func = func, delayFram = frame, tag = tag });

    /// <summary>Calls the function once more than this many seconds have passed.</summary>
    public void DelayCallLuaFunction(float time, LuaFunction? func, string tag = "") =>
        Delay(new DelayCallFunc { func = func, delayTime = time, tag = tag });

    public void CancelDelayCall(string tag)
    {
        if (m_delayFuncList is null) return;
        foreach (var call in m_delayFuncList)
            if (call.tag == tag) call.CancelDelay();
    }

    public bool IsInList(string tag) => m_delayFuncList?.Exists(call => call.tag == tag) ?? false;

    private void Delay(DelayCallFunc call) => (m_delayFuncList ??= ListPool<DelayCallFunc>.Get()).Add(call);

    private void RunDelayedCalls(float dt)
    {
        for (var i = (m_delayFuncList?.Count ?? 0) - 1; i >= 0; i--)
        {
            var call = m_delayFuncList![i];
            if (!call.Update(dt)) continue;
            // The call may have closed the panel, and even opened it again with new delayed calls.
            if (m_delayFuncList?.Remove(call) != true) return;
        }
    }

    private void DropDelayedCalls()
    {
        if (m_delayFuncList is not { } list) return;
        m_delayFuncList = null;
        foreach (var call in list) call.CancelDelay();
        list.Clear();
        ListPool<DelayCallFunc>.Release(list);
    }
}
