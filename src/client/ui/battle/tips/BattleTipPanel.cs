using VeRazov;

namespace Mirad;

/// <summary>Notices in the middle of the screen: the map's objective, countdowns, PvP rules, and buffs above characters.</summary>
public sealed partial class BattleTipPanel : BattleUIScene
{
    private const string Tips = "Prefabs/VFX/UI/";
    private const string BossUseSkillVFXPath = Tips + "HD/UI_jinggao";
    private const string SafeTriggerIn = Tips + "Fx_UI_fight_jinruanquanqu", SafeTriggerOut = Tips + "Fx_UI_fight_likaianquanqu";
    private const float PeaceSeconds = 3.5f, SafeSeconds = 5;
    private const int BadgeOrder = 90;

    // By PvP rule, and by level of automatic combat.
    private static readonly string[] PKTypeVFXPath = ["", Tips + "HD/UI_duizhanchangdi", Tips + "HD/UI_hepingmoshi", "", Tips + "Fx_UI_luandoumoshi"];
    private static readonly string[] AIControlVFXPath = ["", "", Tips + "Fx_UI_SemiAutoFight_1", Tips + "Fx_UI_AutoFight_1"];

    [Child("Panel/PKType")] private readonly Transform m_pkType = null!;
    [Child("Panel/BossUseSkill")] private readonly Transform m_bossUseSkill = null!;
    [Child("Panel/Auto")] private readonly Transform m_aiControl = null!;
    [Child("Panel/SafeTrigger")] private readonly Transform m_safeTrigger = null!;
    [Child("Panel/GoldItem")] private readonly GameObject m_goldItem = null!;

    private VFXBase? m_pkVFX, m_safeVFX, m_aiControlVFX;
    private float m_pkTypeTime, m_safeVFXStayTime;

    /// <summary>The pending banner for entering (true) or leaving (false) a safe area, while another one is shown.</summary>
    private bool? m_cacheSafeTrigger;

    private bool m_showPKType => m_pkTypeTime > 0;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static MapsettingData? Map => Scene.mapsettingData;

    protected override void InitBattleUI()
    {
        m_buffItem.SetActive(false);
        m_goldItem.SetActive(false);
        HideBattleStartCountDown();
        InitTaskTarget();
        ShowPKTip();
    }

    public override void DestroyUI()
    {
        // Ends the countdown and the objective, because the fight waits for them.
        if (m_countDownTime > 0) EndStartCountDown();
        EndTaskVFX();
    }

    public override void UpdateUI(float time)
    {
        UpdateBuffItem(time);
        UpdateTaskVFX(time);
        UpdatePKTime(time);
        UpdateSafeTriggerVFXTime(time);
        UpdateStartCountDown(time);
    }

    /// <summary>Called when the PvP rules have changed.</summary>
    public void RefreshPKTip() => SetPkVFX(PKTypeVFXPath.ElementAtOrDefault((int)Scene.currentPKType));

    public void SafeTriggerTip(bool isIn)
    {
        // Only one banner at a time.
        m_cacheSafeTrigger = m_showPKType ? isIn : null;
        if (m_cacheSafeTrigger != null) return;
        StopVFX(ref m_safeVFX);
        m_safeVFX = PlayVFX(isIn ? SafeTriggerIn : SafeTriggerOut, m_safeTrigger);
        m_safeVFXStayTime = SafeSeconds;
    }

    public void ShowBossSkillTip() => PlayVFXAbove(BossUseSkillVFXPath, m_bossUseSkill);

    public void ShowVFXTip(string? vfxPath)
    {
        if (!string.IsNullOrEmpty(vfxPath)) PlayVFXAbove(vfxPath, m_countDown);
    }

    /// <param name="ai">One of <see cref="EAutoBattle"/>.</param>
    public void PlayAutoFightingVFX(int ai)
    {
        StopAutoFightingVFX();
        if (ai < (int)EAutoBattle.Close) return;
        if (AIControlVFXPath.ElementAtOrDefault(ai) is { Length: > 0 } badge)
            m_aiControlVFX = PlayVFX(badge, m_aiControl, order: BadgeOrder);
        UIVFXManager.Instance.StopPathFindingVFX();
    }

    public void StopAutoFightingVFX() => StopVFX(ref m_aiControlVFX);

    public void HideOrShowAutoNode(bool bShow) => m_aiControl.GameObject.SetActive(bShow);

    /// <param name="value">The player's previous strength.</param>
    public void ShowBattleValue(ulong value)
    {
        const string Rise = "FPChangeShow";
        var now = Scene.localPlayer?.GetBaseProp<ulong>(CharacterBaseAttribute.BattleValue) ?? 0;
        if (value >= now) return;
        if (UIManager.Instance.FindUISceneByName(Rise) is { } open) open.SetActive(true);
        else UIManager.Instance.OpenSceneInLua(Rise, "ui/MainMenuPanel/FPChangeShow.lua");
        ScriptTables.TellPanel(Rise, "ShowValue", now - value, now);
    }

    /// <summary>Shows the map's PvP rules. Those sent by the server take precedence over the map's table.</summary>
    private void ShowPKTip()
    {
        if (BattleManager.Instance.m_wildStateInit) RefreshPKTip();
        else if (Scene.currentPKType != PKFlag.Random) SetPkVFX(Map?.PkTypeShow);
    }

    private void SetPkVFX(string? path)
    {
        if (string.IsNullOrEmpty(path) || BattleUIManager.Instance.m_openPKType) return;
        StopVFX(ref m_pkVFX);
        m_pkVFX = PlayVFX(path, m_pkType);
        m_pkTypeTime = PeaceSeconds;
        // On this kind of map the rules change constantly, so they are not announced again.
        if (Scene.currentMapAI == EMapAI.Melee) BattleUIManager.Instance.m_openPKType = true;
    }

    private void UpdateSafeTriggerVFXTime(float dt)
    {
        if (Ends(ref m_safeVFXStayTime, dt)) StopVFX(ref m_safeVFX);
    }

    private void UpdatePKTime(float dt)
    {
        if (!Ends(ref m_pkTypeTime, dt)) return;
        StopVFX(ref m_pkVFX);
        if (m_cacheSafeTrigger is { } isIn) SafeTriggerTip(isIn);
    }

    private static bool Ends(ref float left, float time)
    {
        if (left <= 0) return false;
        left = MathF.Max(left - time, 0);
        return left == 0;
    }
}
