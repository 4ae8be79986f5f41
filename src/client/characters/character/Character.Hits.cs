using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

// What others do to the character: hits, death and revival.
public partial class Character
{
    /// <summary>An effect of a hit that still plays on the character.</summary>
    public readonly record struct HitVFX(uint m_id, string m_vfxPath);

    public void HitResult(ulong targetCode, Object_Damage damageInfo) => Unbuilt.Report();
    public void OnHandleAttackResult(AttackData data) => Unbuilt.Report();
    public virtual void OnBeAttackedResponse(ulong attackCode, AttackData data, int type) => Unbuilt.Report();

    void RemoveHitEffects()
    {
        foreach (var effect in m_hitVFX) VFXManager.Instance.Remove(effect.m_id);
        m_hitVFX.Clear();
    }

    public bool IsBattleState
    {
        get => m_isBattleState;
        set
        {
            if (value) m_inBattleStateTime = DateTime.Now;
            if (value == m_isBattleState) return;
            m_isBattleState = value;
            BattleStateChange(value, value);
        }
    }

    protected virtual void BattleStateChange(bool oldState, bool newState) { }

    /// <summary>From where the last hit came.</summary>
    public Vector3 AttackDir => m_beAttackDir;
    public float BeAttackedHP { get => m_beAttackedHP; set => m_beAttackedHP = value; }

    /// <summary>Also true for a character that is not in use.</summary>
    public override bool IsDead() =>
        m_code == 0 || HasFlag(ECharacterFlag.Dead | ECharacterFlag.DeadFinish | ECharacterFlag.WillDead);

    public virtual void HandleDeadMsg(GS2U_Dead deadMsg) => Unbuilt.Report();

    public virtual bool SetDead()
    {
        Unbuilt.Report();
        return true;
    }

    /// <summary>Ends a death, when its animation is over.</summary>
    public override void Dead() => Unbuilt.Report();

    public virtual void OnRevive() => Unbuilt.Report();
    public virtual void LieDown() { }

    public List<DropObject> DropObjects { get => m_dropObject; set => m_dropObject = value; }
    protected virtual float GetDropRadius() => 1;
    protected void Drop() => Unbuilt.Report();

    public bool SpecDead { get => m_specDead; set => m_specDead = value; }
}
