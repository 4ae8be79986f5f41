/*
 * Pairs a blocked region of the Navigator with the effects that show it. The navigator and VfxRoot
 * must be set before CreateBlockerVfx, which loads the effects hidden and lets TryOpen put the
 * blocker up if m_openBlocker is set. Open and Close switch the region, and only if that succeeds
 * do they call StateChange, which swaps the effects and plays the sound. The region is registered
 * once, when first needed, and m_pathBlockerId refers to it until OnUninitialize removes it.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace MapElement;

/// <summary>A barrier that can be up or down. "Open" puts it up and blocks the ground under it.</summary>
public class DynamicBlocker : SceneObject
{
    /// <summary>
    /// Inactive lasts until the first StateChange. TryOpen doesn't call that, so a blocker that is
    /// up from the start is still Inactive.
    /// </summary>
    public enum State { Inactive = 0, Enabled = 1, Disable = 2 }

    /// <summary>It is up from the start.</summary>
    public bool m_openBlocker;
    /// <summary>Transform of the effects relative to the blocker; the rotation in degrees.</summary>
    public Vector3 m_offset, m_rotation, m_scale = Vector3.One;
    /// <summary>
    /// A circle uses only m_radius, AABB and OBB only m_size. With any other type no region is
    /// registered, so Open and Close return false.
    /// </summary>
    public EBlockType m_type;
    public float m_radius = 1;
    public Vector2 m_size;

    protected State m_state;
    protected VFXBase? m_vfxOpen, m_vfxClose;
    private VFXBase? m_vfxDefalutOpen;
    private Transform? m_vfxRoot;
    private Navigator? m_navigator;
    /// <summary>
    /// Zero as long as no region is registered.
    /// </summary>
    private int m_pathBlockerId;
    private bool m_postRelease;

    public override ESceneElementType GetElementType() => ESceneElementType.DynamicBlocker;

    public Navigator? navigator { get => m_navigator; set => m_navigator = value; }
    public Transform? VfxRoot { set => m_vfxRoot = value; }

    /// <summary>Loads the blocker's effects, and puts it up if it is up from the start.</summary>
    public void CreateBlockerVfx()
    {
        // Without a row TryOpen isn't reached either, so the blocker stays down even if
        // m_openBlocker is set.
        if (Dungeon_DynamicBlockerData.Get(m_dataId) is not { } row) return;
        m_vfxClose = LoadHidden(row.VFX_Close);
        m_vfxOpen = LoadHidden(row.VFX_Open);
        m_vfxOpen?.SetMaxEmitParticleCount(GameConfigManager.Instance.DynamicBlockerParticle);
        m_vfxDefalutOpen = LoadHidden(row.VFX_Defalut);
        TryOpen();
        m_postRelease = row.Release > 0;
    }

    private VFXBase? LoadHidden(string? path)
    {
        if (path is not { Length: > 1 }) return null;
        var effect = VFXManager.Instance.Load(path);
        if (effect?.transform is not { } place)
        {
            VFXManager.Instance.Remove(effect);
            return null;
        }
        // The offset is relative to the blocker, so it is applied while the effect is the
        // blocker's child. LieOnTerrain then moves the effect under m_vfxRoot.
        place.SetParent(Transform);
        Place(place, m_offset, Quaternion.Euler(m_rotation), m_scale);
        Show(effect, false);
        LieOnTerrain(place, m_vfxRoot);
        return effect;
    }

    public void TryOpen()
    {
        if (!m_openBlocker || m_navigator == null) return;
        Announce(false);
        if (Block()) Start(m_vfxDefalutOpen);
    }

    /// <summary>False when it is already up, or can't be put up.</summary>
    public bool Open()
    {
        if (m_navigator == null) return false;
        Announce(false);
        if (!Block()) return false;
        StateChange(m_state, State.Enabled);
        return true;
    }

    private bool Block()
    {
        // The registration comes first, because it yields the id that EnableBlocker needs.
        if (!BlockerInitCheck() || !m_navigator!.EnableBlocker(m_pathBlockerId)) return false;
        GameSceneManager.Instance.ForceOutOfBarrier();
        return true;
    }

    /// <summary>False when it isn't up.</summary>
    public bool Close()
    {
        if (m_navigator == null) return false;
        Announce(true);
        if (!BlockerInitCheck() || !m_navigator.DisableBlocker(m_pathBlockerId)) return false;
        StateChange(m_state, State.Disable);
        // From here on TryOpen does nothing, and ResetBlockState chooses the closed look.
        m_openBlocker = false;
        return true;
    }

    // Sent for every attempt, even a failed one, with whether the way is free.
    private void Announce(bool isFree) => GameSig.Dymic.emit_OnBlockerChange(m_id, isFree);

    /// <summary>Restores the initial look; the ground isn't changed.</summary>
    public void ResetBlockState() => StateChange(m_state, m_openBlocker ? State.Enabled : State.Disable);

    /// <summary>Registers the ground under the blocker's current position. That doesn't move when the blocker does.</summary>
    public bool BlockerInitCheck()
    {
        if (m_pathBlockerId != 0 || m_navigator == null) return m_pathBlockerId != 0;
        var center = Ground(Transform.Position);
        m_pathBlockerId = m_type switch
        {
            EBlockType.Circle => m_navigator.AddCircleBlocker(center, m_radius),
            EBlockType.AABB => m_navigator.AddAABBBlocker(center, m_size),
            EBlockType.OBB => m_navigator.AddOBBBlocker(center, m_size, Ground(Transform.Right)),
            _ => 0,
        };
        return m_pathBlockerId != 0;
    }

    /// <summary>
    /// Drops the height, so (3, 7, -2) becomes (3, -2). It serves for positions and for the
    /// direction of an OBB's side.
    /// </summary>
    private static Vector2 Ground(Vector3 v) => new(v.x, v.z);

    /// <summary>
    /// Hides the starting effect and the opposite one before it shows its own, so no more than one
    /// of the three is left visible. If the effect or the table row is missing, there is no sound
    /// either.
    /// </summary>
    protected virtual void StateChange(State preState, State curState)
    {
        Show(m_vfxDefalutOpen, false);
        m_state = curState;
        var open = curState == State.Enabled;
        Show(open ? m_vfxClose : m_vfxOpen, false);
        var row = Dungeon_DynamicBlockerData.Get(m_dataId);
        var shown = open ? m_vfxOpen : m_vfxClose;
        Show(shown, true);
        if (shown == null || row == null) return;
        SFXManager.Instance.Play2DSound(open ? row.Sound_Open : row.Sound_Close);
        Start(shown);
    }

    private void Start(VFXBase? effect)
    {
        if (effect?.transform is not { } place) return;
        Show(effect, true);
        effect.Play(false);
        place.LocalScale = m_scale;
    }

    protected static void Show(VFXBase? effect, bool shown) => effect?.transform.OrNull()?.GameObject.SetActive(shown);

    protected static bool IsShown(VFXBase? effect) => effect?.transform is { } place && place.GameObject.ActiveSelf;

    protected static void Place(Transform effect, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        effect.LocalPosition = position;
        effect.LocalRotation = rotation;
        effect.LocalScale = scale;
    }

    protected override void OnFrame() => OnUpdate(Clock.Delta);

    protected virtual void OnUpdate(float dt)
    {
        // The closing effect goes away once it has played; the opening one stays until the next
        // change of state.
        if (IsShown(m_vfxClose) && m_vfxClose!.IsFinished) Show(m_vfxClose, false);
    }

    /// <summary>
    /// Drop clears each field, so a second call finds nothing left to release.
    /// </summary>
    public void UnLoad()
    {
        Drop(ref m_vfxDefalutOpen);
        Drop(ref m_vfxOpen);
        Drop(ref m_vfxClose);
    }

    // Some effects are kept when the map is unloaded.
    private void Drop(ref VFXBase? effect)
    {
        if (effect == null) return;
        if (m_postRelease) VFXManager.Instance.SetRemoveOnChangeScene(effect);
        else VFXManager.Instance.RemoveImmediate(effect.id);
        effect = null;
    }

    protected override void OnUninitialize()
    {
        UnLoad();
        // The region has to be removed while the navigator is still known. Afterwards Open and
        // Close return false.
        if (m_pathBlockerId != 0) m_navigator?.RemoveBlocker(ref m_pathBlockerId);
        m_navigator = null;
    }
}
