using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Announcements and lines of bosses.
public partial class GameSceneManager
{
    public const string BattleBossTipVfxPath = "UI/Fx_UI_bosschuxian_1";
    private const string BossMusic = "Sounds/music/music_map_boss", BossSound = "*shoulinglaixi";
    private const int BossWave = 2;
    // The player is warned this many seconds before a boss's rage.
    private const int RageWarning = 5;

    private VFXffect? m_battleBossTipVfx;

    public VFXffect? BattleBossTip => m_battleBossTipVfx;

    /// <summary>Announces the map's boss if this is its trigger, once per map.</summary>
    /// <param name="finish">Called at the end of the announcement.</param>
    /// <returns>False when there is no announcement to wait for.</returns>
    public bool StartBossTip(int trigger, Action? finish)
    {
        if (trigger == 0 || trigger != m_mapSettingData?.BossTriggerTip || m_battleBossTipVfx != null) return false;
        var id = VFXManager.Instance.Play(BattleBossTipVfxPath, Maths.Vector3.Zero, LayerUtils.UI);
        m_battleBossTipVfx = VFXManager.Instance.Get(id) as VFXffect;
        SFXManager.Instance.PlayMusic(BossMusic, true);
        SFXManager.Instance.Play2DSound(BossSound);
        if (m_battleBossTipVfx is not { HasEnd: true }) return false;
        if (finish != null) m_battleBossTipVfx.OnFinish += _ => finish();
        return true;
    }

    /// <summary>Announces a boss that appears in the current wave.</summary>
    public void UpdateBossTip()
    {
        if (m_mapSettingData is { ExcelMonster: 1 } map && MapMonsterData.Get($"{m_mapId}_{_map.Wave}_1")?.BornTips == BossWave)
            StartBossTip(map.BossTriggerTip, null);
    }

    private void ReleaseBossTip()
    {
        if (m_battleBossTipVfx == null) return;
        // Nothing must be called back after the player has left the map.
        m_battleBossTipVfx.OnFinish = null;
        VFXManager.Instance.RemoveImmediate(m_battleBossTipVfx.id);
        m_battleBossTipVfx = null;
    }

    /// <summary>Plays the boss's lines for this event on the map.</summary>
    public static void BossTalk(Character monster, BossTalkType type)
    {
        foreach (var talk in Instance.m_mapSettingData?.MonsterTalk ?? [])
        {
            if (MonsterTalkData.Get(talk) is { PlayParam: [{ } speakers, ..] } row && row.PlayType == (int)type && speakers.Contains(monster.dataId))
                BattleUIManager.Instance.BossTalk(row.ID);
        }
    }

    private void BindBosses() => Bind<GS2U_MonsterBossNotify>(static msg => msg.m_id, OnBossNotify);

    /// <summary>A boss starts or stops calling for help or raging.</summary>
    internal void OnBossNotify(GS2U_MonsterBossNotify msg)
    {
        if (FindCharacter(msg.m_id) is { } boss && boss.IsMonsterBoss() && MonsterBaseData.Get(boss.dataId) is { } row)
            ShowBossNotifyText(msg, row, boss);
    }

    public void ShowBossNotifyText(GS2U_MonsterBossNotify msg, MonsterBaseData data, Character character)
    {
        var text = ((EBossState)msg.m_bossState, (EBossNotifyType)msg.m_type) switch
        {
            (EBossState.Rage, _) => ShowBossRageText(msg, data, character),
            (EBossState.WeakNess, EBossNotifyType.Start) => Say(data, "Boss_WeakStart"),
            (EBossState.WeakNess, EBossNotifyType.End) => Say(data, "Boss_WeakEnd"),
            (EBossState.Call, EBossNotifyType.Start) => Say(data, "Boss_CallStart"),
            (EBossState.Call, EBossNotifyType.End) => Say(data, "Boss_CallEnd"),
            (EBossState.Trap, EBossNotifyType.Start) => Say(data, "Boss_TrapStart"),
            (EBossState.Trap, EBossNotifyType.End) => Say(data, "Boss_TrapEnd"),
            _ => "",
        };
        if (text.Length > 0) LuaConfigManager.Instance.ShowPopupText(text);
    }

    private static string Say(MonsterBaseData boss, string text) => LuaCallCS.String0(boss.Name) + LuaCallCS.String0(text);

    /// <summary>Applies the boss's rage.</summary>
    /// <returns>The text for the player; empty for none.</returns>
    public string ShowBossRageText(GS2U_MonsterBossNotify msg, MonsterBaseData data, Character character)
    {
        if (character is not Monster { Rage: { } rage } boss || BossAiData.Get(boss.dataId) is not { } ai) return "";
        var name = LuaCallCS.String0(data.Name);
        switch ((EBossNotifyType)msg.m_type)
        {
            case EBossNotifyType.Early:
                return name + (rage.m_count != 0
                    ? LuaCallCS.String2("Boss_Rage1", RageWarning, rage.m_count + 1)
                    : LuaCallCS.String1("Boss_RageEarly", RageWarning));
            case EBossNotifyType.Start:
                rage.StartRage();
                RageChanged(boss, true);
                var strength = RageStrength(ai);
                return name + (rage.m_count == 1 ? LuaCallCS.String1("Boss_Rage2", $"{strength}%")
                    : LuaCallCS.String2("Boss_Rage3", rage.m_count, $"{strength * rage.m_count}%"));
            case EBossNotifyType.End:
                rage.EndRage();
                RageChanged(boss, false);
                return Say(data, "Boss_Rage_End");
            default:
                return "";
        }
    }

    private static void RageChanged(Monster boss, bool rages)
    {
        GameSig.Monster.emit_MonsterRageChange(boss);
        boss.EnableMixRimColor(rages, Holder.Rage);
    }

    // In percent.
    private static int RageStrength(BossAiData ai) =>
        BuffBaseData.Get(ai.KB_buff)?.AttrPara?.Find(entry => entry.Count == 3) is { } bonus ? (int)(bonus[2] / 100f) : 0;

    /// <summary>Hides the monsters' shadows while a boss appears.</summary>
    public void EnableBossBirthShadowEffect(bool enable)
    {
        foreach (var monster in monsters) monster.TryEnableSimpleShadow(enable);
    }
}
