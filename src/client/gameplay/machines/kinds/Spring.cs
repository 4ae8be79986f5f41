/*
 * A trigger leads to Give after a delay. In local mode Give applies the buff and starts the
 * refill, which Update counts down; otherwise it hands over to the base trigger.
 */
using Common;

namespace Mirad;

/// <summary>Gives a buff to a player who steps into it, then takes a while to refill.</summary>
public sealed class Spring : PassiveDungeon
{
    private float m_attackTime;

    /// <summary>
    /// Converts milliseconds to seconds: 5000 becomes 5.
    /// </summary>
    private float m_attackCD => dungeonData.Att_CD / 1000f;

    public override MachineType GetDungeonType() => MachineType.Spring;

    public override void UpdateState(sbyte state) => Switch(state);

    public override void OnTrigger() => KivoUtils.WaitDo(Give, m_activeTime);

    private void Give()
    {
        // The delay leaves time for the spring or the player to disappear, so both are checked
        // again.
        if (IsGone || Scene.localPlayer is not { } player) return;
        if (!Scene.isLocalMode)
        {
            base.OnTrigger();
            return;
        }
        OnTrap();
        UpdateState(Spent);
        BuffManager.Instance.AddLocalBuff(player.code, player.code, dungeonData.Active_Param);
        m_attackTime = m_attackCD;
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (!Scene.isLocalMode) return;
        m_attackTime -= dt;
        // The timer keeps falling below zero, so the state check limits re-arming to a spent
        // spring.
        if (m_attackTime <= 0 && m_state == Spent) UpdateState(Armed);
    }
}
