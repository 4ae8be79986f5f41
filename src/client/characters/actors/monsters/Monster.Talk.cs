/*
 * Lets a monster speak when an event of the fight happens. InitMonsterTalk goes through the map's
 * talk rows and, for those that name this monster, registers a listener for the moment given by
 * PlayType. After some lines the fight goes on through AfterBossTalk: the monster escapes after
 * its counterattack, or EndFlight finishes its flight. The GameSig signals are shared by all
 * monsters, so their listeners keep the m_code from registration to notice when the pooled object
 * has become another monster.
 */
using Mirad;

namespace VeRazov;

// Bosses speak to the player at certain moments of the fight.
public partial class Monster
{
    public void InitMonsterTalk()
    {
        foreach (var id in Scene.mapsettingData?.MonsterTalk ?? [])
            if (MonsterTalkData.Get(id) is { } row) InitMonsterTalk(row);
    }

    public void InitMonsterTalk(MonsterTalkData row)
    {
        // The first list holds the monster's id and then an optional value, which is 0 when it is
        // missing. The value is a point, a skill or a health threshold, depending on PlayType; as
        // a threshold, 5000 means 50 percent.
        if (row.PlayParam is not [[var monster, .. var rest], ..] || monster != dataId) return;
        var value = rest is [var first, ..] ? first : 0;
        void Talk() => BattleUIManager.Instance.BossTalk(row.ID);
        switch ((BossTalkType)row.PlayType)
        {
            case BossTalkType.BirthCinemaEnd: Once(Talk, act => BirthEnd += act, act => BirthEnd -= act); break;
            // The value is in hundredths of a percent. A monster that starts below the threshold says nothing.
            case BossTalkType.WithHp: AtHealth(health => Share(health) <= value / 100f && value / 100f < Share(BattleHp), Talk); break;
            case BossTalkType.ReachWayPoint:
                AtPoint(value, () =>
                {
                    Talk();
                    // Only the last point of the route ends the flight; at earlier points the
                    // monster just speaks.
                    if (_monsterLife.WayPoint is [.., var last] && last == value) EndFlight(row.ID);
                });
                break;
            case BossTalkType.CounterAttackEnd:
                AfterStand(value, () =>
                {
                    Talk();
                    AfterBossTalk(row.ID, () =>
                    {
                        // It may have been killed while it was speaking.
                        if (!IsDead()) CurAI?.Escape(true);
                    });
                });
                break;
            case BossTalkType.UseSkill: AtEverySkill(value, Talk); break;
        }
    }

    private void AfterStand(int point, Action act)
    {
        var code = m_code;
        GameSig.Dymic.slot_MonsterCounterAttackEnd += Listen;

        void Listen(Monster monster, int ended)
        {
            // While this is still the same monster, signals from others or for other points are
            // ignored. Once it isn't, the next signal of any kind passes, which removes the
            // listener without acting.
            if (m_code == code && (monster != this || ended != point)) return;
            GameSig.Dymic.slot_MonsterCounterAttackEnd -= Listen;
            if (m_code == code) act();
        }
    }

    private void AtEverySkill(int skill, Action act)
    {
        var code = m_code;
        GameSig.Dymic.slot_MonsterUseSkill += Listen;

        void Listen(Monster monster, int used)
        {
            // The pooled object may have become another monster.
            if (m_code != code) GameSig.Dymic.slot_MonsterUseSkill -= Listen;
            else if (monster == this && used == skill) act();
        }
    }

    private void AfterBossTalk(int talk, Action act)
    {
        var code = m_code;
        GameSig.Dymic.slot_BossTalkEnd += Listen;

        void Listen(int ended)
        {
            // The signal carries only the talk's id and not the speaker.
            if (ended != talk) return;
            GameSig.Dymic.slot_BossTalkEnd -= Listen;
            if (m_code == code) act();
        }
    }

    /// <summary>The monster has escaped: it turns to the player, speaks, and disappears.</summary>
    private void EndFlight(int talk)
    {
        m_actionController?.StopAction();
        if (CurAI is { } ai) ai.Operation = true;
        if (CameraManager.Instance.mainCamera.OrNull() is { } camera)
            LookAtPosition(camera.GameObject.Transform.Position);
        AfterBossTalk(talk, () =>
        {
            BattleUIManager.Instance.EscapeSuccess();
            // The text has the form reason|cinematic. Unless the reason is the number of
            // BossReachPoint, nothing follows the success message.
            if (Scene.mapsettingData?.FinishCinematic?.Split('|') is not [var reason, var cinematic, ..]
                || reason != $"{(int)ECopySuccessType.BossReachPoint}")
                return;
            TryPlayEscapeRunCinematic(cinematic, () =>
            {
                // The origin counts as arrived in IsReachEndPoint, so the monster is moved there
                // before the end of the game is checked.
                SetPosition(Vector3.Zero, true);
                BattleManager.Instance.CheckGameEnd(this, ECopySuccessType.BossReachPoint);
            });
        });
    }
}
