namespace Mirad;

/// <summary>The base of the activity panels: fixed texts, animated boxes and reward cells.</summary>
public abstract class ActivityPanel : BattleUIScene
{
    /// <summary>The pending callbacks for the end of an animation.</summary>
    private readonly Dictionary<ClipPlayer, TimedTask> _afterSwing = [];

    protected static GameSceneManager Scene => GameSceneManager.Instance;
    protected static BattleUIManager Manager => BattleUIManager.Instance;
    protected static LuaScriptManager Scripts => LuaScriptManager.GetInstance();

    protected static string Format(string? key, params object?[] values) => LuaCallCS.Fill(LuaCallCS.String0(key), values);

    /// <summary>A number of the global setup; 0 if it is missing.</summary>
    protected static int Setting(string key) => LuaCallCS.GetGlobalSetupParam(key);

    /// <summary>Shows the text for a key as a floating message.</summary>
    protected static void ShowPopup(string key, params object?[] values) => LuaConfigManager.Instance.ShowPopupText(Format(key, values));

    /// <summary>Sets labels with fixed texts by their keys.</summary>
    /// <param name="under">The common start of all paths.</param>
    protected void Captions(string under, params ReadOnlySpan<(string Path, string Key)> captions)
    {
        foreach (var (path, key) in captions) Label(under + path, Text(key));
    }

    protected void Label(string path, string text)
    {
        if (GetChildComponent<Text>(path) is { } label) label.Value = text;
        else Log.Error($"The template of \"{Name}\" lacks the text {path}.");
    }

    /// <summary>True if a box is open and not closing.</summary>
    protected static bool IsOpen(ClipPlayer box, string clip = PanelShow) => box.IsShown() && box[clip] is not { Enabled: true, Speed: < 0 };

    /// <summary>Opens a box, also one that is closing. Does nothing if it is already opening.</summary>
    protected void OpenBox(ClipPlayer box, Action? opened = null, string clip = PanelShow)
    {
        box.Show(true);
        Swing(box, clip, false, opened);
    }

    /// <summary>Closes a box, also one that is opening. Does nothing if it is closed or closing.</summary>
    protected void CloseBox(ClipPlayer box, Action? closed = null, string clip = PanelShow)
    {
        if (!IsOpen(box, clip)) return;
        // A double tap on the button that closes it would act twice.
        EventSystem.ForgetClicks(box.Transform);
        Swing(box, clip, true, () =>
        {
            box.Stop();
            box.Show(false);
            closed?.Invoke();
        });
    }

    /// <summary>Lets the back key close a box. False if none is shown.</summary>
    protected static bool CloseByKey(ClipPlayer box, Action close)
    {
        if (!box.GameObject.ActiveInHierarchy) return false;
        close();
        return true;
    }

    private void Swing(ClipPlayer box, string clip, bool closes, Action? then)
    {
        var state = box[clip];
        var length = state?.Length ?? 0;
        var start = closes ? length : 0;
        if (state is { Enabled: true })
        {
            if (state.Speed < 0 == closes) return;
            start = state.Time;
        }
        PlayAnimation(box, clip, closes, force: true);
        state?.Time = start;
        if (_afterSwing.Remove(box, out var dropped)) dropped.Stop();
        if (then != null) _afterSwing[box] = After(closes ? start : length - start, then);
    }

    /// <summary>Shows the first pose of a clip without playing it.</summary>
    protected static void PoseAtStart(ClipPlayer player, string clip)
    {
        if (!player.Play(clip)) return;
        player.Sample();
        player.Stop();
    }

    /// <summary>Adds a cell for each reward that exists in the item table.</summary>
    private protected void AddRewards(RowList cells, IEnumerable<UIItem> rewards, bool locked = false)
    {
        foreach (var reward in rewards)
        {
            if (ItemData.Get(reward.m_id) is { } item) FillItem(cells.Add().GameObject, reward.m_count, item, locked);
        }
    }

    /// <summary>Draws a part of the panel over the panel's effects.</summary>
    protected void RaiseOverEffects(Component part) => LuaCallCS.SetUIAsCanvas(part.GameObject, chainId + 2);
}
