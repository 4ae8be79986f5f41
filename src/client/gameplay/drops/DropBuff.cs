/*
 * Puts a buff on the ground from its record and table row, and asks the server for it while the
 * living local player is within reach. LoadSkin reads that reach, which Update then tests, and
 * InitRelatedAttributes starts the effect whose handle Uninitialize releases. Dead reports the end
 * at once, without waiting for an animation.
 */
using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A buff lying on the map. The client requests it while the player stands in it; the server removes it.</summary>
public sealed class DropBuff : PlacedObject
{
    private float m_distance = 1;
    private uint m_vfxID;

    public override int GetCharacterType() => (int)CharacterType.DropBuff;

    protected override EntitySkin? LoadSkin(EntityInitInfo info)
    {
        if (info is not CharacterUtils.DropBuffInitInfo || BuffObjectData.Get(info.m_dataId) is not { } row)
            return null;
        m_distance = row.Distance;
        return LoadOwnSkin(info);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        NetCmdUtils.InitStartPose(this, baseInfo.m_x, baseInfo.m_z);
        if (BuffObjectData.Get(baseInfo.m_dataId)?.VFX is { Length: > 0 } effect)
            m_vfxID = VFXManager.Instance.Play(effect, position);
        SetBaseProp(CharacterBaseAttribute.Career, (uint)baseInfo.m_dataId);
        SetBattleHP(1, HPUpdateType.Normal);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (Scene.localPlayer is not { } player || player.IsDead()) return;
        // No earlier request is remembered, so one goes out on each update inside the reach. With
        // a distance of 1 and a body radius of 0.5 that is below 1.5.
        if (GetDistance2d(player.position) < m_distance + player.LogicBodyRadius)
            NetSender.Instance.SendUseBuffObject(code);
    }

    public override void Dead()
    {
        GameSig.Scene.emit_CharacterDeadFinish(this);
        SetFlag(ECharacterFlag.DeadFinish, true);
    }

    public override void Uninitialize()
    {
        RemoveEffect(ref m_vfxID);
        base.Uninitialize();
    }
}
