using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>A panel over the world. It is hidden by its layer and keeps running, so that it is up to date when it returns.</summary>
public class BattleUIScene : UIScene
{
    /// <summary>The clip that opens a box, and closes it when played backwards.</summary>
    protected const string PanelShow = "PanelShow";

    private const int DeepestEffect = 100;

    // An effect is made in metres, the interface in 1/360 of one.
    private const float EffectScale = 360;

    private readonly List<VFXBase> m_vfxCache = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        InitBattleUI();
    }

    /// <summary>Once, when the panel is made.</summary>
    protected virtual void InitBattleUI() { }

    /// <summary>Before the panel is closed with its map.</summary>
    public virtual void DestroyUI() { }

    /// <summary>Every frame, hidden or not.</summary>
    public virtual void UpdateUI(float time) { }

    public virtual void Show()
    {
        if (canvasChain == null) return;
        PutOnLayer(LayerUtils.UILayers[canvasChain.cameraDepth]);
        if (canvasGroup != null) canvasGroup.BlocksHits = true;
        if (graphicRaycaster != null) graphicRaycaster.Enabled = true;
    }

    public virtual void Hide()
    {
        PutOnLayer(LayerUtils.Hide);
        if (canvasGroup != null) canvasGroup.BlocksHits = false;
    }

    protected bool IsHidden => GameObject.Layer == LayerUtils.Hide;

    /// <summary>Plays an effect on the panel. It hides and shows with it.</summary>
    protected VFXBase? PlayVFX(string path, Transform parent, Vector3 at = default)
    {
        if (VFXManager.Instance.Load(path, false) is not { transform: { } root } effect) return null;
        root.SetParent(parent, false);
        root.LocalPosition = at;
        root.LocalRotation = Quaternion.Identity;
        root.LocalScale = new Vector3(EffectScale, EffectScale, EffectScale);
        KivoUtils.SetLayer(root, IsHidden ? LayerUtils.Hide : LayerUtils.UI, true, DeepestEffect);
        foreach (var renderer in root.GetAllInChildren<Renderer>(true)) renderer.SortingOrder = m_chainId + 1;
        effect.Play(true, true);
        m_vfxCache.RemoveAll(static old => old.IsFinished);
        m_vfxCache.Add(effect);
        return effect;
    }

    protected void StopVFX(ref VFXBase? effect)
    {
        if (effect == null) return;
        m_vfxCache.Remove(effect);
        VFXManager.Instance.Remove(effect.id);
        effect = null;
    }

    /// <summary>Minutes and seconds. Hours are left out.</summary>
    public static string CovertTimeToString(int seconds) => seconds < 1 ? "00:00" : $"{seconds % 3600 / 60:D2}:{seconds % 60:D2}";

    /// <param name="ended">Called after the clip's length, unless the panel is gone by then.</param>
    /// <param name="force">Also while another clip plays.</param>
    protected void PlayAnimation(ClipPlayer animation, string name, bool reverse, Action? ended = null, bool force = false)
    {
        if (!force && animation.IsPlayingAny) return;
        if (animation[name] is not { } state)
        {
            Log.Error($"\"{Name}\" has no clip \"{name}\".");
            ended?.Invoke();
            return;
        }
        state.Speed = reverse ? -1 : 1;
        state.Time = reverse ? state.Length : 0;
        animation.Play(name);
        if (ended == null) return;
        KivoUtils.WaitDo(() =>
        {
            if (this != null) ended();
        }, state.Length);
    }

    /// <summary>Removes what was put into a group. Its hidden templates stay.</summary>
    protected static void ClearGroup(Transform group)
    {
        for (var i = group.ChildCount - 1; i >= 0; i--)
        {
            var child = group.Child(i).GameObject;
            if (child.ActiveSelf) KivoUtils.DestroyObject(child);
        }
    }

    /// <summary>Whether the player can pay, and how much of it is money that could have been kept.</summary>
    protected static bool CheckCurrencyEnough(int currency, int cost, out int kept)
    {
        kept = 0;
        using var script = LuaConfigManager.Instance.GetCfg("PlayerInfo");
        if (script?.Get<LuaFunction>("CheckCurrencyEnough")?.Call(currency, cost, false) is not [{ } enough, .. var rest]) return false;
        if (rest is [{ } amount, ..]) kept = Convert.ToInt32(amount);
        return Convert.ToBoolean(enough);
    }

    protected static string Text(string key) => TextManager.Instance.GetStringByName(key);

    private void PutOnLayer(int layer)
    {
        KivoUtils.SetLayer(Transform, layer, false);
        foreach (var effect in m_vfxCache)
        {
            if (effect.transform.OrNull() is { } root) KivoUtils.SetLayer(root, layer, true, DeepestEffect);
        }
    }
}
