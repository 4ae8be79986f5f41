/*
 * Watches whether the local player stands in the door and starts the journey. LoadSkin fetches the
 * door's row, on which the scale, the effects, the range and Update depend. Update then measures
 * the distance: a border gate with several servers opens a panel through OfferChoice, and any
 * other door calls GoThrough, at most once per waiting time. Uninitialize removes the birth effect
 * and plays the one for the door's end.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A door to another place or map. A player who steps into it goes through if the door's conditions are met.</summary>
public sealed partial class TransferDoor : PlacedObject
{
    private const string m_EffectPath = "Scenes/";
    private const float WaitSeconds = 5;

    private float m_distance = 1;
    private uint m_startVFXID;
    private Dungeon_TeleportData? m_data;
    /// <summary>
    /// Seconds until the door may act again. It starts at 0, so the first step into the door works
    /// at once.
    /// </summary>
    private float m_requestTime;
    // This door, while the panel it opened may still be open.
    private TransferDoor? enterTran;

    public override int GetCharacterType() => (int)CharacterType.TransferDoor;
    /// <summary>
    /// A Scale of 15000 gives 1.5.
    /// </summary>
    protected override float GetBodyScale() => m_data == null ? DefaultBodyScaleValue : m_data.Scale / TableScale;

    /// <summary>The row with the door's destination.</summary>
    public int GetTransferIndex() => GetBaseProp<int>(CharacterBaseAttribute.Career);

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.TransferDoorInitInfo record) return null;
        // Has to happen before InitRelatedAttributes, which otherwise finds no row and sets
        // neither the birth effect nor the body info.
        m_data = Dungeon_TeleportData.Get(record.m_dataId);
        if (m_data == null) return null;
        m_distance = m_data.Range;
        var loaded = LoadWholeSkin(baseInfo);
        loaded?.SetupComponents(ModelComponent.VFXPlayer, true);
        return loaded;
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.TransferDoorInitInfo record) return;
        // The pose comes first because PlayEffect uses the door's position.
        NetCmdUtils.InitStartPose(this, record.m_x, record.m_z);
        if (m_data != null)
        {
            m_startVFXID = PlayEffect(m_data.BornEffect);
            m_bodyInfo = new BodyInfo(Vector3.Zero, 1, m_data.NamePositionY);
        }
        m_code = record.m_id;
        // The property Career holds the door's row id here; GetTransferIndex reads it back.
        SetBaseProp(CharacterBaseAttribute.Career, (uint)record.m_dataId);
        SetBattleHP(1, HPUpdateType.Normal);
        ResetDirection(record.m_rotw * Numbers.DegreesToRadians);
    }

    // The door's own model may come after the placeholder, and changes nothing but its look.
    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e) { }

    private uint PlayEffect(string? name) =>
        string.IsNullOrEmpty(name) ? 0 : VFXManager.Instance.Play(m_EffectPath + name, position);

    public override void Dead()
    {
        GameSig.Scene.emit_CharacterDeadFinish(this);
        SetFlag(ECharacterFlag.DeadFinish, true);
    }

    public override void Uninitialize()
    {
        RemoveEffect(ref m_startVFXID);
        // The id of this effect isn't kept, so nothing here removes it later.
        PlayEffect(m_data?.DieEffect);
        base.Uninitialize();
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (m_data == null || GameSceneManager.Instance.localPlayer is not { } player || player.IsDead()) return;
        if (DownLoadAssetHelper.IsHighPriorityDownloadSceneAssets) return;
        // Measured on the map plane, without height. With a range of 2 and a body radius of 0.5
        // the player is inside below 2.5, but not at exactly 2.5.
        var inside = Vector2.Distance(player.position2d, position2d) < m_distance + player.LogicBodyRadius;
        if (IsBorderGate && BorderGate.HasChoice(GetTransferIndex()))
        {
            OfferChoice(inside);
            return;
        }
        // The time also runs while the player is outside, so stepping out and in again doesn't
        // shorten the wait. It is set before GoThrough and whatever that decides, so a player who
        // is refused and stays sees the message every 5 seconds, not every frame.
        m_requestTime -= dt;
        if (!inside || m_requestTime > 0) return;
        m_requestTime = WaitSeconds;
        GoThrough(player, m_data);
    }

    /// <summary>Shows the choice of destinations, once each time the player steps in.</summary>
    private void OfferChoice(bool inside)
    {
        // Since enterTran stays set until the player steps out, a panel closed by hand doesn't
        // reopen while the player stands there. Only the door that opened the panel closes it, so
        // other gates, whose players are outside, leave it alone.
        if (inside && enterTran == null && !BorderGate.IsChoiceOpen)
        {
            enterTran = this;
            BorderGate.OpenChoice(this);
        }
        else if (!inside && enterTran == this)
        {
            enterTran = null;
            BorderGate.CloseChoice();
        }
    }
}
