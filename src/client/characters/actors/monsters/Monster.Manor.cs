/*
 * Gives a manor pillar its coloured effect, and on the holy war map also its title and health HUD.
 * SyncBodySlotVfxs and RefreshHolyAltarManorPillarVfx both end in LoadPillarVFX, which keeps the
 * effect's id in m_manorPillarVFX. A nonzero id blocks a second load, so a change of owner only
 * becomes visible after ClearManorPillarVFX has set the id back to 0.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

// The pillars that guilds fight over show which guild owns them.
public partial class Monster
{
    private uint m_manorPillarVFX;

    public bool IsHolyWarAltar() => Kind == EMonsterType.ManorPillar && GameSceneManager.Instance.currentMapAI == EMapAI.HolyWarRelics;

    private void HolyWarUpdateTitleHUD()
    {
        if (!IsHolyWarAltar()) return;
        HUDManager.Instance.AddHUD(this);
        HUDSys.RefreshHUD(this, eHUDElementType.Title);
    }

    /// <summary>An altar only shows its health while it is fought over.</summary>
    public void HolyWarEnableHPHUD()
    {
        if (!IsHolyWarAltar()) return;
        HUDHelper.EnableHUDUnitHP(BattleManager.Instance.HolyWarAltarInStruggle, this);
        HUDHelper.EnableHUDUnitLevel(BattleManager.Instance.HolyWarAltarInStruggle, this);
    }

    public override void SyncBodySlotVfxs()
    {
        base.SyncBodySlotVfxs();
        LoadPillarVFX();
    }

    public void RefreshHolyAltarManorPillarVfx()
    {
        ClearManorPillarVFX();
        LoadPillarVFX();
    }

    private void LoadPillarVFX()
    {
        // The transform gives the effect its rotation and scale, so nothing can be placed before
        // the body exists.
        if (Kind != EMonsterType.ManorPillar || m_manorPillarVFX != 0 || transform == null) return;
        if (GameSceneManager.Instance.currentMapAI == EMapAI.HolyWarRelics && !BattleManager.Instance.HolyWarAltarInStruggle)
            return;
        // The height is read from the red entry for both colours. A second number of 25 gives 25 /
        // 10 = 2 units; without one the height is 0.1.
        var setup = globalSetupTextData.Get("PillarVFXRed");
        var path = globalSetupTextData.Get(IsOwn ? "PillarVFXGreen" : "PillarVFXRed")?.Param ?? "";
        // In tenths. The integer division is intended: only whole units count.
        var height = setup?.Param2 is [{ Count: > 1 } first, ..] ? first[1] / 10 : 0.1f;
        // A failed load leaves the id at 0, so the next call tries again.
        if (path.Length == 0 || VFXManager.Instance.Load(path, true, false, true) is not { transform: { } place } effect)
            return;
        place.Position = position + Vector3.Up * height;
        place.Rotation = transform.Rotation;
        place.LocalScale = transform.LocalScale;
        effect.Play(true, true);
        m_manorPillarVFX = effect.id;
    }

    private bool IsOwn
    {
        get
        {
            var local = GameSceneManager.Instance.localPlayer;
            // On the holy war map the relation to the local player decides; elsewhere the two
            // guild ids must be equal.
            return GameSceneManager.Instance.currentMapAI == EMapAI.HolyWarRelics ? CombatUtils.IsFriend(local, this) : GuildId == local?.GuildId;
        }
    }

    protected void ClearManorPillarVFX()
    {
        if (m_manorPillarVFX != 0) VFXManager.Instance.Remove(m_manorPillarVFX);
        m_manorPillarVFX = 0;
    }
}
