/*
 * Passes events of the fight to the panels that show them: target and boss health, buffs, death
 * and revival. Buffs go through AddBuff, which sorts them by target and caster. A buff or death
 * reported before the panels exist is queued and run again later, after checking that it still
 * holds or after a revival has removed it. Other events use Get() and are dropped if their panel
 * is missing.
 */
using VeRazov;

namespace Mirad;

// Events of the fight: hits, bosses, buffs, death.
public sealed partial class BattleUIManager
{
    public void UpdateComboNum(int num) => m_comboInfo.Get()?.UpdateComboNum(num);

    public void OnPlayerTargetChanged(ulong code)
    {
        // A target that is gone or is no boss changes nothing, so the boss shown before stays.
        if (Scene.FindEntity(code) is Character boss && boss.IsMonsterBoss())
            m_targetInfo.Get()?.ShowTarget(boss, false);
    }

    /// <summary>Shakes the health bar of a boss that was hit.</summary>
    public void HitBoss(Character monster)
    {
        if (monster.IsMonsterBoss()) m_targetInfo.Get()?.HitBoss(monster);
    }

    public void UpdateBossState() => m_targetInfo.Get()?.UpdateBossState();

    public void ShowTargetBlood(Character? tar)
    {
        if (tar != null) m_targetInfo.Get()?.UpdateHolyAltarBlood(tar);
    }

    public void OnAddBuff(BuffInstance buff) => AddBuff(buff);

    public void OnDeleteBuff(BuffInstance buff)
    {
        // Removals are not queued. An early buff that has gone is left out because KeepBuff looks
        // it up again.
        if (buff.m_target is { } target) DeleteBuff(target, buff);
    }

    public void LocalPlayerDead()
    {
        // The method itself is queued and not a lambda, because delegates with the same method and
        // object are equal. LocalPlayerRevive relies on this to find and remove it.
        if (QueueIfNotReady(LocalPlayerDead)) return;
        m_OnLocalPlayerDead?.Tell();
        m_yanMoBattlePanel.Get()?.LocalPlayerDead();
        m_localDead.Get()?.LocalPlayerDead();
        m_friendViewPanel.Get()?.ShowFriendViewPanel();
        m_killNumPanel.Get()?.LocalDead();
        CloseWorldMap();
    }

    public void LocalPlayerRevive()
    {
        // A death that is still queued for the panels is over.
        m_cacheList.RemoveAll(kept => kept == LocalPlayerDead);
        // Not queued: panels that do not exist yet are skipped, and only the script's callback is
        // sure to be tried.
        m_OnLocalPlayerRevive?.Tell();
        m_yanMoBattlePanel.Get()?.LocalPlayerRevive();
        m_friendViewPanel.Get()?.LocalPlayerRevive();
        m_localDead.Get()?.LocalPlayerReborn();
    }

    public void OpenDeadPanel() => m_localDead.Get()?.OpenDeadPanel();
    public void RefreshDeadPanel() => m_localDead.Get()?.RefreshCost();
    public void LocalDeadPanelToggleSet(bool isOn) => m_localDead.Get()?.AutoRecToggle(isOn);
    public void ShowRebornButton(bool show) => m_basePanel.Get()?.ShowRebornButton(show);

    /// <summary>Called when the player's attackers have changed.</summary>
    public void RefeshBeatBackPanel() => m_BeatBackPanel.Get()?.ShowUI();

    public void ResetCurrSelect(ulong playerId) => m_BeatBackPanel.Get()?.ResetCurrSelect(playerId);
    public void ClearFightBackShowList() => m_BeatBackPanel.Get()?.ClearFightBackShowList();

    public void RefreshExpBuff() => Tell(m_basePanel, panel => panel.ExpBuffRefresh());

    public void RefreshInspire() => Tell(m_basePanel, panel => panel.InspireRefresh());

    public void UpdateMonsterWave(int cur, int total) => Tell(m_basePanel, panel => panel.UpdateMonsterWave(cur, total));

    /// <summary>The automatic purchase of the health potion has failed, so automatic drinking is switched off.</summary>
    public void BuyItemFail(int itemID)
    {
        // Without the setting the left side is null, which equals no item id, so nothing is
        // switched off.
        if (globalSetupData.Get("MedicineID")?.Param == itemID) BattleManager.Instance.AutoUseHP = false;
    }

    private void AddBuff(BuffInstance buff)
    {
        if (buff.m_target is not { } target) return;
        if (!m_initFinish)
        {
            // Returning here keeps the buff from being handled twice: the queued call runs the
            // whole method again.
            KeepBuff(target, buff.m_instanceID);
            return;
        }
        if (target.IsLocalPlayer()) AddOwnBuff(buff);
        if (target.IsMonsterBoss()) m_targetInfo.Get()?.AddBuff(target.code);
        // Ordinary monsters end here, so a buff the player puts on one gives no tip. Bosses and
        // players go on.
        if (target.IsMonster() && !target.IsMonsterBoss()) return;
        if (buff.m_effectType == EBuffEffectType.Invincible && target.IsConvoy() && target.IsLocalCarrier())
            ScriptTables.Tell("FourSeaEscortManager", "EscortWudiUIShow", buff.m_lifeTime);
        // The tip depends on who cast the buff, so there is none if the caster has left the scene.
        if (Scene.FindEntity(buff.m_casterId) is not Character caster) return;
        // && binds tighter than ||: the player must be on one side, or bosses on both. A boss that
        // strengthens itself gives a tip, a stranger healing another stranger does not.
        if (caster.IsLocalPlayer() || target.IsLocalPlayer() || caster.IsMonsterBoss() && target.IsMonsterBoss())
            m_battleTipPanel.Get()?.AddBuff(buff.m_buffId, target);
    }

    // Buff objects are pooled, so an early report keeps the buff's id and not the object.
    private void KeepBuff(Character target, ulong instance) => m_cacheList.Add(() =>
    {
        if (IsInScene(target) && target.GetBuff(instance) is { } buff) AddBuff(buff);
    });

    private void AddOwnBuff(BuffInstance buff)
    {
        if (!GameSettingManager.Instance.HideBuffInfo)
        {
            m_specTipPanel.Get()?.AddBuff(buff.m_buffId);
            ShowInvincible(buff, true);
        }
        // Outside the condition because HideBuffInfo only concerns the display, while experience
        // buffs must still be registered.
        BattleManager.Instance.OnUseExpBuffBack(buff.m_buffId);
    }

    private void DeleteBuff(Character target, BuffInstance buff)
    {
        if (target.IsMonsterBoss()) m_targetInfo.Get()?.DeleteBuff(buff.m_buffId);
        if (!target.IsLocalPlayer()) return;
        // Does not ask for HideBuffInfo, so a state shown before the setting was changed is still
        // withdrawn.
        ShowInvincible(buff, false);
        BattleManager.Instance.DeleteExpBuff(buff.m_buffId);
    }

    private static void ShowInvincible(BuffInstance buff, bool invincible)
    {
        if (buff.m_effectType == EBuffEffectType.Invincible)
            ScriptTables.Tell("PlayerInfo", "PlayerGetInvincibleBuff", invincible);
    }
}
