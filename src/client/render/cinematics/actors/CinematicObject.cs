using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>An actor of a cinematic: a plain model, a character created for it, or one borrowed from the scene.</summary>
public sealed partial class CinematicObject
{
    /// <summary>Frames of a cinematic per second, independent of the game's frame rate.</summary>
    public const int DefaultFps = 30;

    private const int TransparentQueue = 3000;

    // An animation with speed 0 would count as stopped.
    private const float FrozenSpeed = 0.0001f;

    private GameObject? m_skin;
    private AnimationPlayer? m_animationPlayer;
    private Character? m_pattern;
    /// <summary>Of a plain model, each with a copy of its material as it is without a fade.</summary>
    private (Renderer Render, Material Usual)[] m_renders = [];
    private float m_curAlpha, m_destAlphaTo, m_alphaD;
    private int? m_useLayer;
    private bool m_localReplace, _hasPosed, _hasFaded;

    /// <summary>Where it hung before another actor carried it.</summary>
    private (Transform? Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale)? _uncarried;

    /// <summary>Where a borrowed character stood before the cinematic moved it.</summary>
    private (Vector3 Position, Quaternion Rotation)? _home;

    /// <summary>Actors to attach later: a player's body takes some frames to be built, and has no slots until then.</summary>
    private readonly List<(CinematicObject Other, string Slot, ModelDataType Kind)> _awaitingSlots = [];

    public uint id { get; }
    public GameObject? skin => m_skin;

    /// <summary>Null for a plain model.</summary>
    public Character? pattern => m_pattern;

    /// <summary>The character was borrowed from the scene.</summary>
    public bool localReplace => m_localReplace;
    public int DataID { get; set; }
    public int DataIndex { get; set; }

    private Transform Place => m_skin!.Transform;

    public Vector3 GetPositionInCinematic() => Place.Position;
    public Quaternion GetRotationInCinematic() => Place.Rotation;
    public Vector3 GetScaleInCinematic() => Place.LocalScale;
    public void SetPositionInCinematic(Vector3 position) => Place.Position = position;
    public void SetRotationInCinematic(Quaternion rotation) => Place.Rotation = rotation;
    public void SetScaleInCinematic(Vector3 scale) => Place.LocalScale = scale;

    /// <summary>A borrowed character's positions are relative to where it stood. After this call they are world positions.</summary>
    internal void LeaveHome()
    {
        if (m_pattern?.transform.OrNull() is not { } root) return;
        _home = (root.Position, root.Rotation);
        Place.SetPositionAndRotation(root.Position, root.Rotation);
        (root.LocalPosition, root.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    private void ReturnHome()
    {
        if (_uncarried is var (parent, at, turn, scale))
        {
            Place.SetParent(parent);
            (Place.LocalPosition, Place.LocalRotation, Place.LocalScale) = (at, turn, scale);
            m_pattern!.TryEnableSimpleShadow(true);
        }
        if (_home is not var (position, rotation)) return;
        Place.Reset();
        m_pattern!.transform.OrNull()?.SetPositionAndRotation(position, rotation);
    }

    public void SetActive(bool active)
    {
        KivoUtils.SetActiveSelf(m_pattern != null ? m_pattern.transform.OrNull()?.GameObject : m_skin, active);
        m_pattern?.TryEnableSimpleShadow(active && _uncarried == null);
    }

    public void SetAlpha(float alpha)
    {
        _hasFaded = true;
        // The usual materials ignore alpha. A borrowed character is left out: it is never faded in again and would stay transparent.
        if (!localReplace) m_pattern?.SetTransparency(alpha);
        foreach (var (render, usual) in m_renders)
        {
            if (render.OrNull()?.Material is not { } material) continue;
            material.CopyFrom(usual);
            material.Set(MaterialManager.ShaderPropId_Color, usual.GetColor(MaterialManager.ShaderPropId_Color) with { a = alpha });
            if (alpha >= 1) continue;
            // Transparent materials have to be drawn after all opaque ones.
            material.EnableKeyword(MaterialManager.AlphaKeyWords);
            material.RenderQueue = Math.Max(usual.RenderQueue, TransparentQueue);
        }
    }

    /// <param name="time">In frames of the cinematic.</param>
    public void SetAlphaChange(float from, float to, int time)
    {
        if (time <= 0 || m_pattern == null && m_renders.Length == 0) return;
        (m_curAlpha, m_destAlphaTo, m_alphaD) = (from, to, (to - from) / time);
        SetAlpha(from);
    }

    public void PlayAnimationInCinematic(string name, WrapMode wrapMode)
    {
        _hasPosed = true;
        if (m_pattern != null)
        {
            m_pattern.StopAnimation();
            m_pattern.PlayAnimation(name, wrapMode, isCrossFade: false);
        }
        else if (m_animationPlayer?.HasClip(name) == true)
        {
            m_animationPlayer.ForceAnimationEnd();
            m_animationPlayer.Play(name, wrapMode, isCrossFade: false, crossFadeTime: 0, speed: 1, time: 0);
        }
    }

    public void FreezingAnimation(bool freezing)
    {
        _hasPosed = true;
        m_animationPlayer?.SetSpeed(freezing ? FrozenSpeed : 1, setBase: false);
    }

    /// <summary>Attaches another actor to one of this actor's slots, unless that one already carries this one.</summary>
    /// <param name="kind">The other actor's kind: wings are positioned differently for each career.</param>
    public void Carry(CinematicObject? other, string slotName, ModelDataType kind)
    {
        if (m_skin == null || other == null || other.m_skin == null || Place.IsChildOf(other.Place)) return;
        var slot = FindSlot(slotName, other.Place);
        if (slot == null && m_pattern != null) _awaitingSlots.Add((other, slotName, kind));
        // The shadow of the one who carries is enough.
        if (other.localReplace) other.m_pattern!.TryEnableSimpleShadow(false);
        else other.m_pattern?.characterSkin?.SetupComponents(ModelComponent.VFXPlayer, true);
        other._uncarried ??= (other.Place.Parent, other.Place.LocalPosition, other.Place.LocalRotation, other.Place.LocalScale);
        other.Place.SetParent(slot ?? Place);
        other.Place.Reset();
        if (kind != ModelDataType.WingBase || SeatOfWing(other.DataID) is not { Count: >= 9 } seat) return;
        other.Place.LocalPosition = new(seat[0], seat[1], seat[2]);
        other.Place.LocalEulerAngles = new(seat[3], seat[4], seat[5]);
        other.Place.LocalScale = new(seat[6], seat[7], seat[8]);
    }

    // Who still waits once the body is there has its place on the body itself.
    private Transform? FindSlot(string name, Transform other) => FindSlot(Place, name, other, evenOnWaiting: false)
        ?? (m_pattern?.characterSkin?.IsLoading() == true ? null : FindSlot(Place, name, other, evenOnWaiting: true));

    // The other actor may hang here already, and have a slot of the same name. So may those who still wait for their own.
    private Transform? FindSlot(Transform body, string name, Transform other, bool evenOnWaiting)
    {
        var slot = SlotTool.FindSlotTransform(body, name).OrNull();
        if (slot == null || !slot.IsChildOf(other) && (evenOnWaiting || !IsOnWaiting(slot))) return slot;
        foreach (var part in body)
            if (part != other && FindSlot(part, name, other, evenOnWaiting) is { } own) return own;
        return null;
    }

    private bool IsOnWaiting(Transform slot)
    {
        foreach (var (waiting, _, _) in _awaitingSlots)
            if (waiting.m_skin != null && slot.IsChildOf(waiting.Place)) return true;
        return false;
    }

    private void CarryOnNewSlots()
    {
        for (var i = _awaitingSlots.Count - 1; i >= 0 && m_skin != null; i--)
        {
            var (other, slotName, kind) = _awaitingSlots[i];
            if (other.m_skin != null && FindSlot(slotName, other.Place) == null) continue;
            _awaitingSlots.RemoveAt(i);
            Carry(other, slotName, kind);
        }
    }

    private List<float>? SeatOfWing(int wing) => (WingBaseNewData.Get(wing), (int?)m_pattern?.dataId) switch
    {
        ({ } row, 1004) => row.TranformInfo1,
        ({ } row, 1005) => row.TranformInfo2,
        ({ } row, 1006) => row.TranformInfo3,
        ({ } row, 1007) => row.TranformInfo4,
        _ => null,
    };

    /// <summary>Hides the actor while another cinematic plays.</summary>
    public void EnableHide(bool enable)
    {
        if (m_skin == null) return;
        if (enable) m_useLayer ??= m_skin.Layer;
        if (m_useLayer is not { } usual) return;
        KivoUtils.SetLayer(Place, enable ? LayerUtils.Hide : usual, recursive: true);
        if (!enable) m_useLayer = null;
    }

    /// <summary>Called once per frame of the cinematic. A borrowed character is updated by its scene.</summary>
    public void Update()
    {
        if (localReplace) return;
        if (m_pattern != null)
        {
            m_pattern.Update(Clock.Delta);
            // The body may have been replaced since.
            (m_skin, m_animationPlayer) = (m_pattern.gameObject, m_pattern.animation);
            CarryOnNewSlots();
        }
        if (m_curAlpha == m_destAlphaTo) return;
        m_curAlpha += m_alphaD;
        if (Math.Abs(m_curAlpha - m_destAlphaTo) <= Math.Abs(m_alphaD)) m_curAlpha = m_destAlphaTo;
        SetAlpha(m_curAlpha);
    }

    public void UpdateSkin()
    {
        if (!localReplace) m_pattern?.UpdateSkin(0);
    }

    // The pooled body of a borrowed character who leaves the scene will soon be another's.
    private void OnCharacterRemove(ulong code)
    {
        if (m_pattern?.code == code) Destory();
    }

    public void Destory()
    {
        GameSig.Scene.slot_CharacterRemove -= OnCharacterRemove;
        if (m_skin == null) return;
        if (localReplace)
        {
            // The cinematic may have taken its weapons away.
            for (var slot = 0; slot < (int)EquipmentType.EquipCount; slot++) m_pattern!.EnableEquipment(slot, true, LayerUtils.LocalPlayer);
            KivoUtils.SetLayer(Place, LayerUtils.LocalPlayer, recursive: true);
            m_pattern!.IsCinematicCharacter = false;
            if (_hasPosed) m_pattern.RefreshMoveAndIdle(true);
            ReturnHome();
        }
        else if (m_pattern != null) m_pattern.Uninitialize();
        else ReleaseModel();
        (m_skin, m_pattern, m_animationPlayer) = (null, null, null);
    }
}
