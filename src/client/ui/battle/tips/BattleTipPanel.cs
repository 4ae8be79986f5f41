using Common;
using VeRazov;

namespace Mirad;

/// <summary>What happens on the map, in the middle of the screen: its aim, count-downs, peace and war, blessings over characters.</summary>
public sealed class BattleTipPanel : BattleUIScene
{
    private const float AimSeconds = 1.8f, PeaceSeconds = 3.5f, SafeSeconds = 5;
    private const int MostTips = 10;
    private const string Tips = "Prefabs/VFX/UI/";

    // By what the map's players may do to each other.
    private static readonly string[] PKTypeVFXPath = ["", "HD/UI_duizhanchangdi", "HD/UI_hepingmoshi", "", "Fx_UI_luandoumoshi"];
    private static readonly string[] AIControlVFXPath = ["", "", "Fx_UI_SemiAutoFight_1", "Fx_UI_AutoFight_1"];

    [Child("Panel/PKType")] private readonly GameObject m_pkType = null!;
    [Child("Panel/BossUseSkill")] private readonly GameObject m_bossUseSkill = null!;
    [Child("Panel/Auto")] private readonly GameObject m_aiControl = null!;
    [Child("Panel/SafeTrigger")] private readonly GameObject m_safeTrigger = null!;
    [Child("Panel/StartCountDown")] private readonly GameObject m_countDown = null!;
    [Child("Panel/StartCountDown/BattleCountDown")] private readonly GameObject m_battleCountDown = null!;
    [Child("Panel/StartCountDown/BattleCountDown/num")] private readonly Text m_countNumText = null!;
    [Child("Panel/StartCountDown/BattleCountDown/Text")] private readonly Text _countText = null!;
    [Child("Panel/BuffItem")] private readonly GameObject m_buffItem = null!;
    [Child("Panel/TaskTarget/bg")] private readonly GameObject m_taskTextBg = null!;
    [Child("Panel/TaskTarget/Text")] private readonly Text m_taskText = null!;

    private readonly List<BuffItem> m_buffItemList = [];
    private TaskTargetType m_taskType;
    private VFXBase? m_pkVFX, m_safeVFX, m_aiControlVFX, m_countDownVFX;
    private float m_taskStayTime, m_pkTypeTime, m_safeVFXStayTime, m_countDownTime;
    private bool? m_cacheSafeTrigger;
    private int _battleSeconds;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void InitBattleUI()
    {
        m_buffItem.SetActive(false);
        m_battleCountDown.SetActive(false);
        ShowAim(false);
        var map = Scene.mapsettingData;
        m_taskText.Value = Text(map?.CutsenceUIString ?? "");
        m_taskType = map?.CutsenceUI switch
        {
            [(sbyte)TaskTargetType.GuideScene, ..] => TaskTargetType.GuideScene,
            [_, ..] => TaskTargetType.Normal,
            _ => TaskTargetType.None,
        };
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        ShowPKBanner(Scene.mapsettingData?.PkTypeShow ?? "");
    }

    public override void DestroyUI()
    {
        // A fight that waits for this panel would wait for good.
        if (m_countDownTime > 0) HideStartCountDown();
        EndTaskVFX();
    }

    public override void UpdateUI(float time)
    {
        for (var i = m_buffItemList.Count - 1; i >= 0; i--)
        {
            if (m_buffItemList[i].Update(time)) continue;
            m_buffItemList[i].Destroy();
            m_buffItemList.RemoveAt(i);
        }
        if (Ends(ref m_taskStayTime, time)) EndTaskVFX();
        if (Ends(ref m_countDownTime, time)) HideStartCountDown();
        if (Ends(ref m_safeVFXStayTime, time)) StopVFX(ref m_safeVFX);
        if (!Ends(ref m_pkTypeTime, time)) return;
        StopVFX(ref m_pkVFX);
        if (m_cacheSafeTrigger is { } safe) SafeTriggerTip(safe);
    }

    public override void SecondUpdate()
    {
        if (_battleSeconds <= 0) return;
        m_countNumText.Value = $"{--_battleSeconds}";
        if (_battleSeconds == 0) m_battleCountDown.SetActive(false);
    }

    /// <summary>What players may do to each other has changed.</summary>
    public void RefreshPKTip() => ShowPKBanner(PKTypeVFXPath.ElementAtOrDefault((int)Scene.currentPKType) is { Length: > 0 } path ? Tips + path : "");

    public void SafeTriggerTip(bool safe)
    {
        // One banner after the other.
        if (m_pkTypeTime > 0)
        {
            m_cacheSafeTrigger = safe;
            return;
        }
        StopVFX(ref m_safeVFX);
        m_safeVFX = PlayVFX(Tips + (safe ? "Fx_UI_fight_jinruanquanqu" : "Fx_UI_fight_likaianquanqu"), m_safeTrigger.Transform);
        m_safeVFXStayTime = SafeSeconds;
        m_cacheSafeTrigger = null;
    }

    public void ShowBossSkillTip() => PlayVFX(Tips + "HD/UI_jinggao", m_bossUseSkill.Transform);

    public void ShowVFXTip(string path)
    {
        if (path.Length > 0) PlayVFX(path, m_countDown.Transform);
    }

    /// <param name="level">One of <see cref="EAutoBattle"/>.</param>
    public void PlayAutoFightingVFX(int level)
    {
        StopVFX(ref m_aiControlVFX);
        if (AIControlVFXPath.ElementAtOrDefault(level) is { Length: > 0 } path) m_aiControlVFX = PlayVFX(Tips + path, m_aiControl.Transform);
    }

    /// <param name="value">The player's strength before it rose.</param>
    public void ShowBattleValue(ulong value)
    {
        const string Rise = "FPChangeShow";
        var now = Scene.localPlayer?.GetBaseProp<ulong>(CharacterBaseAttribute.BattleValue) ?? 0;
        if (value >= now) return;
        if (UIManager.Instance.FindUISceneByName(Rise) is { } open) open.SetActive(true);
        else UIManager.Instance.OpenSceneInLua(Rise, "ui/MainMenuPanel/FPChangeShow.lua");
        ScriptTables.CallPanel(Rise, "ShowValue", now - value, now);
    }

    public void HideOrShowAutoNode(bool show) => m_aiControl.SetActive(show);

    /// <summary>Shows over a character what it got. Several follow one another.</summary>
    public void AddBuff(int buff, Character target)
    {
        if (BuffBaseData.Get(buff) is { BUFF_ICON3: { Length: > 0 } name } row)
            AddItem(Text(name), row.BUFF_ICON3_PNG ?? "", target, m_buffItemList.Count * BuffItem.Seconds / 2);
    }

    public void AddSkillTip(string name, string png, Character user)
    {
        if (name.Length > 0 && m_buffItemList.Count <= MostTips) AddItem(Text(name), png, user, 0);
    }

    private void AddItem(string text, string png, Character character, float wait)
    {
        var item = new BuffItem(EngineObject.Clone(m_buffItem, m_buffItem.Transform.Parent), text, character, wait);
        if (png.Length > 0) SetTextureToArray(item.Icon, "Textures/png/bufficon/" + png);
        m_buffItemList.Add(item);
    }

    /// <summary>Does nothing on maps without an aim, and in the first lesson.</summary>
    public void SetTaskType(TaskTargetType type)
    {
        if (m_taskType is not (TaskTargetType.None or TaskTargetType.GuideScene)) m_taskType = type;
    }

    public void EnterTaskType(TaskTargetType type)
    {
        if (type == m_taskType && type != TaskTargetType.None)
        {
            ShowAim(true);
            m_taskStayTime = AimSeconds;
            Scene.SetCombatWait(true);
        }
        if (type == m_taskType || type == TaskTargetType.Normal && m_taskType == TaskTargetType.None)
            LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("GuideManager.CheckGuideByMapId", Scene.mapId);
    }

    /// <summary>The player has read the map's aim.</summary>
    public void EndTaskVFX()
    {
        m_taskStayTime = 0;
        if (!m_taskText.GameObject.ActiveSelf) return;
        ShowAim(false);
        GameSig.Scene.emit_cutsenceUIClose();
        Scene.SetCombatWait(false);
    }

    /// <summary>Counts down before the fight begins.</summary>
    public void ShowStartCountDown(int seconds)
    {
        if (seconds < 1) return;
        var map = Scene.mapsettingData;
        if (map?.ShowCountVFX is { Length: > 0 } path)
        {
            m_countDownVFX = PlayVFX("Prefabs/VFX/" + path, m_countDown.Transform);
            if (map.CountingHideUI == 0) UIManager.Instance.HideAllUIScene(this, "GameLoadingPanel");
        }
        ShowBattleStartCountDown(seconds, "");
        m_countDownTime = seconds;
        if (map?.CountingMove == 0) Scene.SetCombatWait(true);
    }

    public void HideStartCountDown()
    {
        m_countDownTime = 0;
        var map = Scene.mapsettingData;
        if (map?.CountingMove == 0) Scene.SetCombatWait(false);
        if (map is { ShowCountVFX.Length: > 0, CountingHideUI: 0 }) UIManager.Instance.ShowBeHideScene();
        StopVFX(ref m_countDownVFX);
    }

    public void ShowBattleStartCountDown(int seconds, string text)
    {
        if (seconds < 1) return;
        _battleSeconds = seconds;
        _countText.Value = text;
        m_countNumText.Value = $"{seconds}";
        m_battleCountDown.SetActive(true);
    }

    private void ShowPKBanner(string path)
    {
        if (path.Length == 0 || BattleUIManager.Instance.m_openPKType) return;
        StopVFX(ref m_pkVFX);
        m_pkVFX = PlayVFX(path, m_pkType.Transform);
        m_pkTypeTime = PeaceSeconds;
        // There the rules change all the time.
        if (Scene.currentMapAI == EMapAI.Melee) BattleUIManager.Instance.m_openPKType = true;
    }

    private void ShowAim(bool show)
    {
        m_taskTextBg.SetActive(show);
        m_taskText.GameObject.SetActive(show);
    }

    private static bool Ends(ref float left, float time)
    {
        if (left <= 0) return false;
        left = MathF.Max(left - time, 0);
        return left == 0;
    }

    /// <summary>A word that rises from a character.</summary>
    private sealed class BuffItem(GameObject item, string text, Character character, float wait)
    {
        public const float Seconds = 1;

        private readonly RectTransform _place = (RectTransform)item.Transform;
        private readonly Text _label = Written(item.Get<Text>()!, text);
        private readonly ulong _code = character.code;
        private float m_time = -wait;

        public RawImage? Icon { get; } = item.Transform.Find("Image")?.GameObject.Get<RawImage>();

        /// <summary>False when it has ended.</summary>
        public bool Update(float time)
        {
            m_time += time;
            if (m_time < 0) return true;
            if (!item.ActiveSelf) item.SetActive(true);
            Vector3 offset = default;
            float size = 1, alpha = 1;
            if (GameConfigManager.Instance.m_BuffIconCurve is { Length: 4 } curves)
                (offset, size, alpha) = (new Vector3(curves[0].Evaluate(m_time), curves[1].Evaluate(m_time), 0), curves[2].Evaluate(m_time), curves[3].Evaluate(m_time));
            if (Scene.FindEntity(_code) is Character { } character && !character.IsDead())
            {
                var at = KivoUtils.WorldToHUDPoint(character.position + Vector3.Up * (character.LogicBodyHeight / 2)) + offset;
                _place.AnchoredPosition3D = UIManager.Instance.IsFullScreen ? at * UIManager.Instance.ScreenAdjustor : at;
            }
            _place.LocalScale = new Vector3(size, size, size);
            _label.Tint = new Color(1, 1, 1, alpha);
            if (Icon != null) Icon.Tint = _label.Tint;
            return m_time < Seconds;
        }

        public void Destroy() => KivoUtils.DestroyObject(item);

        private static Text Written(Text label, string text)
        {
            label.Value = text;
            return label;
        }
    }
}
