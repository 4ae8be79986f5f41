using System.Collections;

namespace Mirad;

/// <summary>Counts whole seconds of the game's time down on a label, and tells a script at 0.</summary>
public sealed class CountdownTime : Behaviour
{
    /// <summary>The seconds left.</summary>
    public int count;
    public Text? TimeLable;

    /// <summary>It counts as long as this is true.</summary>
    public bool pauseTime = true;

    /// <summary>From so many seconds on the label is red.</summary>
    public float warnningLimitTime;

    /// <summary>0 as a clock, 1 in words.</summary>
    public int showType;

    [NotData] public MapsettingData? m_mapSettingData;

    private string m_des = "{0}";
    private LuaFunction? callback;

    /// <summary>Takes the time limit of the present map, without beginning to count.</summary>
    public void StartCountdownTime()
    {
        m_mapSettingData = MapsettingData.Get(GameSceneManager.Instance.mapId);
        count = m_mapSettingData?.TimeLimit ?? 0;
    }

    /// <param name="des">The pattern around the time in words.</param>
    public void StartLuaTime(int _count_time, Text? _TimeLable, LuaFunction? luafunc = null, int _showType = 0, string des = "{0}")
    {
        (showType, callback) = (_showType, luafunc ?? callback);
        if (_count_time < 1) return;
        (count, TimeLable, m_des, pauseTime) = (_count_time, _TimeLable, des, true);
        StopAllTasks();
        if (LuaCallCS.IsActive(TimeLable) && GameObject.ActiveInHierarchy) StartTask(Count());
    }

    protected override void OnEnabled() => count = 0;

    private IEnumerator Count()
    {
        for (; pauseTime; count--)
        {
            new TimeSpell(Math.Max(0, count)).Show(TimeLable, showType, m_des, "BranchAuto1422", count <= warnningLimitTime);
            if (count < 1)
            {
                End();
                yield break;
            }
            yield return Common.Root.defaultWaitForOneSeconds;
        }
    }

    // The callback is cleared before it is called, because the script may start the next countdown in it.
    private void End()
    {
        using var ended = callback;
        (callback, pauseTime) = (null, false);
        ended?.CallV_V();
    }
}
