using Common;

namespace Mirad;

/// <summary>A panel over the world. It is hidden by its layer and keeps updating, so that it is up to date when it is shown again.</summary>
public partial class BattleUIScene : UIScene
{
    /// <summary>The clip that opens a box; played backwards, it closes it.</summary>
    protected const string PanelShow = "PanelShow";

    private const int Minute = 60, Hour = 3600, Day = 86400;

    protected bool m_destroyed => this == null;

    /// <summary>True after <see cref="Hide()"/>, whatever else hides the panel.</summary>
    private bool _isPutAway;

    protected override void OnCreated()
    {
        base.OnCreated();
        InitBattleUI();
    }

    /// <summary>Called once, after the panel's creation.</summary>
    protected virtual void InitBattleUI() { }

    /// <summary>Called before the panel is closed with its map.</summary>
    public virtual void DestroyUI() { }

    /// <summary>Called every frame, even while hidden.</summary>
    public virtual void UpdateUI(float time) { }

    public void Show() => PutAway(false);

    public void Hide() => PutAway(true);

    /// <summary>In whole seconds.</summary>
    public static int GetServerTime() => (int)LuaScriptManager.GetInstance().serverTime;

    /// <summary>Seconds since the server's midnight.</summary>
    public static int GetDayTime() => GetServerTime() % Day;

    /// <summary>Minutes and seconds; hours are omitted.</summary>
    public static string CovertTimeToString(int rTime) => rTime < 1 ? "00:00" : $"{rTime % Hour / Minute:D2}:{rTime % Minute:D2}";

    /// <summary>Hours, minutes and seconds.</summary>
    public static string CovertTimeToStringEx(int rTime) => $"{Math.Max(rTime, 0) / Hour:D2}:{CovertTimeToString(rTime)}";

    /// <summary>The time of day, in hours and minutes.</summary>
    public static string ConvertTimeToStringExEx(int rTime) => rTime < 1 ? "00:00" : $"{rTime % Day / Hour:D2}:{rTime % Hour / Minute:D2}";

    /// <param name="callBack">Called after the clip's length, regardless of the speed, unless the panel was destroyed by then.</param>
    /// <param name="force">If true, interrupts another clip.</param>
    protected void PlayAnimation(ClipPlayer animation, string name, bool reverse, Action? callBack = null, float speed = 1, bool force = false)
    {
        if (!force && animation.IsPlayingAny) return;
        var state = animation[name];
        if (state == null) Log.Error($"PlayAnimation Error ,Animation {name} Is Null");
        else
        {
            state.Speed = reverse ? -speed : speed;
            state.Time = reverse ? state.Length : 0;
            animation.Play(name);
        }
        if (callBack != null) After(state?.Length ?? 0, callBack);
    }

    /// <summary>Runs an action after a delay, unless the panel was destroyed by then.</summary>
    protected TimedTask After(float seconds, Action call) => KivoUtils.WaitDo(() =>
    {
        if (!m_destroyed) call();
    }, seconds);

    /// <summary>Destroys the visible children of a group. Its hidden templates are kept.</summary>
    protected static void ClearGroup(Transform group)
    {
        for (var i = group.ChildCount - 1; i >= 0; i--)
        {
            var child = group.Child(i).GameObject;
            if (child.ActiveSelf) DestroyNow(child);
        }
    }

    /// <summary>Adds a visible copy of a hidden template.</summary>
    protected static GameObject AddCopy(GameObject template, Transform parent)
    {
        var copy = Clone(template, parent);
        copy.Transform.LocalScale = Vector3.One;
        copy.SetActive(true);
        return copy;
    }

    protected static string Text(string? key) => TextManager.Instance.GetStringByName(key);

    private protected override void EnableRender(bool enable)
    {
        base.EnableRender(enable);
        if (enable) PutAway(_isPutAway);
    }

    private void PutAway(bool away)
    {
        _isPutAway = away;
        if (IsHidden || canvasChain == null) return;
        PutOnLayer(away ? LayerUtils.Hide : LayerUtils.UILayers[canvasChain.cameraDepth]);
        if (canvasGroup != null) canvasGroup.BlocksHits = !away;
        if (!away) TakeTouches(true);
        ShowInsideOfMenu(!away);
    }

    // Each canvas is drawn by its own object's layer, so nested canvases need the layer too.
    private void PutOnLayer(int layer)
    {
        KivoUtils.SetLayer(Transform, layer);
        foreach (var raised in GameObject.GetAllInChildren<Canvas>(true))
        {
            if (raised.GameObject.Layer != LayerUtils.UI3D) raised.GameObject.Layer = layer;
        }
        ChangeVFXLayer(layer);
    }
}
