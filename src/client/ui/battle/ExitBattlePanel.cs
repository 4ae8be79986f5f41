/*
 * Asks whether the player wants to leave the map or change to another, and then sends the matching
 * request. ChangeMap stores the type and id and opens the box. An answer first plays the closing
 * clip, and its action runs afterwards. Confirming leads to DoExitBattle, which either calls Exit
 * at once or starts a countdown that SecondUpdate runs down to Exit. The type and id must stay
 * unchanged until Exit reads them. Opening the box again stops a running countdown and voids an
 * answer whose clip is still playing.
 */
namespace Mirad;

/// <summary>The reason for leaving a map.</summary>
public enum ExitType { Nomal = 0, ImmeExit = 1, ChangeLine = 2, ChangeBoss = 3, WildMap = 4, TheOmen = 5, EnterMain = 6, Border = 7 }

/// <summary>Asks for confirmation before a map is left. On maps with other players, leaving takes a few seconds and can be cancelled.</summary>
public sealed class ExitBattlePanel : BattleUIScene
{
    private const string Site = "Panel/NormalExit/Panel/bgBox/";

    [Child("Panel/NormalExit")] private readonly GameObject m_normalExit = null!;
    [Child("Panel/NormalExit")] private readonly ClipPlayer m_normalAnimation = null!;
    [Child(Site + "title")] private readonly Text _title = null!;
    [Child(Site + "PanelSite/Context")] private readonly Text m_exitText = null!;
    [Child(Site + "btnSite/Sure")] private readonly Button m_normalSure = null!;
    [Child(Site + "btnSite/Sure/Text")] private readonly Text _sureLabel = null!;
    [Child(Site + "btnSite/Cancel")] private readonly Button m_normalCancel = null!;
    [Child(Site + "btnSite/Cancel/Text")] private readonly Text _cancelLabel = null!;

    private ExitType m_exitType;
    private uint m_changeID;
    /// <summary>
    /// The number of SecondUpdate calls left until Exit; 0 means that no countdown is running.
    /// </summary>
    private int m_exitCountDown;
    private PopTips? m_exitCountDownTips;

    // Ignores further taps while the box closes.
    private bool _isAnswered;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>
    /// The last pattern is a range, so an enum value placed between its two ends becomes a
    /// countdown map too.
    /// </summary>
    private static bool IsCountDownMap =>
        Scene.currentMapAI is EMapAI.Arena3v3 or EMapAI.LoverFight or EMapAI.WildBoss or EMapAI.Manor or EMapAI.BattleField
        or EMapAI.WildMap or EMapAI.Melee or EMapAI.Bloody or EMapAI.Heavy or (>= EMapAI.TranslateTheOmen and <= EMapAI.HolyWarRelics);

    /// <summary>
    /// Affects only the countdown text: moving to another line or map reads differently from
    /// leaving.
    /// </summary>
    private bool IsMove => m_exitType is ExitType.ChangeLine or ExitType.ChangeBoss or ExitType.WildMap or ExitType.TheOmen;

    protected override void InitBattleUI()
    {
        _title.Value = Text("BranchAuto1485");
        _cancelLabel.Value = Text("CANCEL");
        _sureLabel.Value = Text("SURE");
        m_normalSure.Clicked.Add(NormalSure);
        m_normalCancel.Clicked.Add(NormalCancel);
        m_normalExit.SetActive(false);
    }

    public void ExitBattle()
    {
        Show();
        ShowMessageBox();
    }

    public void ShowMessageBox() => ChangeMap(LoadExitType(), 0);

    /// <param name="lifeBossLine">A line on which the boss is still alive; 0 if there is none.</param>
    public void ExitWildBossResult(byte lifeBossLine)
    {
        if (lifeBossLine != 0) NetSender.Instance.SendRequestGetMapLine();
    }

    /// <param name="id">The id of a line or map; 0 to leave.</param>
    public void ChangeMap(ExitType type, uint id)
    {
        (m_exitType, m_changeID) = (type, id);
        ShowExit();
    }

    public void NormalCancel() => Answer(() => m_normalExit.SetActive(false));

    public override bool OnESCKeyDown()
    {
        // While the box closes it is still active, so the method returns true although Answer
        // ignores the call.
        if (!m_normalExit.ActiveInHierarchy) return false;
        NormalCancel();
        return true;
    }

    public override void SecondUpdate()
    {
        // Keeps an idle count from dropping below zero. A wait of 3 shows 3, 2 and 1 in three
        // calls, and the third one also calls Exit.
        if (m_exitCountDown == 0) return;
        // If the countdown can't be shown, leaving is cancelled.
        if (!UpdateCountDown()) m_exitCountDown = 0;
        else if (--m_exitCountDown == 0) Exit();
    }

    /// <summary>Called when the player has confirmed.</summary>
    public void DoExitBattle()
    {
        BattleUIManager.Instance.CloseWorldMap();
        BattleUIManager.Instance.CloseTheOmenPanel();
        m_normalExit.SetActive(false);
        // Must come before the new count is set, because it resets the count to 0.
        CloseCountDown();
        // ImmeExit never waits. Other types wait only on a countdown map with a positive time in
        // the settings; without one they leave at once.
        if (m_exitType != ExitType.ImmeExit && IsCountDownMap && globalSetupData.Get("Battlefield_Quittime") is { Param: > 0 } wait)
            m_exitCountDown = wait.Param;
        else Exit();
    }

    /// <summary>
    /// Both types ask the same question and end in Leave; they differ only in whether DoExitBattle
    /// may wait.
    /// </summary>
    private static ExitType LoadExitType() => IsCountDownMap ? ExitType.Nomal : ExitType.ImmeExit;

    private void ShowExit()
    {
        // Lets the new box be answered, and also makes a closing callback that is still pending do
        // nothing.
        _isAnswered = false;
        CloseCountDown();
        m_normalExit.SetActive(true);
        SetExitText();
        // Forced, because the closing clip of the previous answer may still be playing and would
        // otherwise block this one.
        PlayAnimation(m_normalAnimation, PanelShow, false, force: true);
    }

    /// <summary>False on maps without notices.</summary>
    private bool UpdateCountDown()
    {
        // The tip can be gone between two calls, so a dead or missing one is fetched again.
        if (m_exitCountDownTips is not { IsAlive: true })
        {
            m_exitCountDownTips = BattleUIManager.Instance.GetFinalPopTip();
            // Closing the tip resets the count to 0, so this is how the player cancels leaving.
            m_exitCountDownTips?.SetCloseCall(CloseCountDown);
        }
        m_exitCountDownTips?.SetText(LuaCallCS.String1(IsMove ? "BranchAuto1468" : "BranchAuto1469", m_exitCountDown));
        return m_exitCountDownTips != null;
    }

    private void NormalSure() => Answer(() =>
    {
        // The demon square and its guide skip DoExitBattle: the server is asked to end the map at
        // once, without a countdown and whatever the exit type.
        if (Scene.currentMapAI != EMapAI.DemonSquare && !Scene.IsDemonSquareGuid)
        {
            DoExitBattle();
            return;
        }
        m_normalExit.SetActive(false);
        NetSender.Instance.SendRequestOverImmediacy();
    });

    /// <summary>
    /// Takes the first answer only, plays the opening clip backwards and runs the action when the
    /// clip's time is over. The action has to hide the box itself, as the clip leaves it active.
    /// </summary>
    private void Answer(Action closed)
    {
        if (_isAnswered || !m_normalExit.ActiveSelf) return;
        _isAnswered = true;
        PlayAnimation(m_normalAnimation, PanelShow, true, () =>
        {
            // The box may have been opened again for another question meanwhile.
            if (_isAnswered) closed();
        }, force: true);
    }

    private void Exit()
    {
        // Clears the count and the tip but keeps the type and id, which the switch still needs.
        CloseCountDown();
        var server = NetSender.Instance;
        switch (m_exitType)
        {
            case ExitType.ChangeLine:
                server.SendRequestChangeLine((int)m_changeID);
                break;
            case ExitType.ChangeBoss:
                server.SendRequestEnterWildMap(m_changeID);
                break;
            case ExitType.WildMap:
                server.SendRequestEnterMap(m_changeID, 0);
                break;
            case ExitType.TheOmen:
                server.SendRequestEnterDemonMap(m_changeID);
                break;
            case ExitType.EnterMain:
                // The same map request as for WildMap, but the unfinished battle is reported
                // first.
                server.SendUnFinishBattle();
                server.SendRequestEnterMap(m_changeID, 0);
                break;
            case ExitType.Border:
                server.SendUnFinishBattle();
                LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("StormDCManager.GoToOtherMap", GameSceneManager.Instance.CurrBorderServerId);
                break;
            // Nomal and ImmeExit end up here.
            default:
                Leave(server);
                break;
        }
        // Reached for each exit type, so a change of line or map also ends the automatic task.
        TaskManager.Instance.m_PlayAutoTaskFlag = false;
    }

    private static void Leave(NetSender server)
    {
        // Read before leaving, so that OtherSetting gets the map being left even if ExitMap
        // changes the current one.
        var kind = Scene.currentMapAI;
        if (kind == EMapAI.SeaFight) server.SendExitSeaFight();
        else if (kind == EMapAI.Tower) server.SendRequestOverImmediacy();
        else
        {
            BattleManager.Instance.ExitMap();
            server.SendUnFinishBattle();
            server.SendRequestEnterMap(0, 0);
            OtherSetting(kind);
        }
    }

    /// <summary>Tells the scripts which panel to open after leaving.</summary>
    private static void OtherSetting(EMapAI mapAI)
    {
        const int EliteChapters = 2, ElitePanel = 201;
        var scripts = LuaConfigManager.Instance;
        using LuaConfigTable? dungeons = scripts.GetCfg("FBManager"), chapters = scripts.GetCfg("CopyMapManager"),
            progress = scripts.GetCfg("FBProg");
        // All three tables must be there, otherwise nothing is written and no room is quit.
        if (dungeons?.LocalLuaTable is not { } state || chapters == null || progress == null) return;
        // The map type is the default value; the cases below may overwrite it.
        state["UiID"] = (int)mapAI;
        if (mapAI is EMapAI.QiXI or EMapAI.Team)
        {
            if (Convert.ToInt32(state["Cooper_other"]) != 0) state["UiID"] = 0;
            NetSender.Instance.SendU2GS_QuitRoom();
        }
        if (mapAI != EMapAI.NormalMain) return;
        // The first entry of Oder is stored as the chapter; without an entry the old value stays.
        if (BattleManager.Instance.GetBaseData()?.Oder is [var chapter, ..]) state["FB_CHAPTER"] = chapter;
        if (Convert.ToInt32(chapters["MainType"]) == EliteChapters) state["UiID"] = ElitePanel;
    }

    /// <summary>
    /// Also called when nothing is running, as it just returns the three parts of the countdown to
    /// their idle state.
    /// </summary>
    private void CloseCountDown()
    {
        m_exitCountDown = 0;
        m_exitCountDownTips?.Delete();
        m_exitCountDownTips = null;
    }

    private void SetExitText()
    {
        // The id may be a line, or 0 when leaving, so the row can be missing. Only the last case
        // uses it, and shows an empty text without it.
        var map = MapsettingData.Get((int)m_changeID);
        m_exitText.Value = m_exitType switch
        {
            ExitType.ChangeLine => LuaCallCS.String1("BranchAuto1471", m_changeID),
            ExitType.Border => Text("SureEnterSelfBorder"),
            ExitType.Nomal or ExitType.ImmeExit => QuestionOf(Scene.currentMapAI),
            _ => map == null ? "" : LuaCallCS.String1("BranchAuto1470", Text(map.Name ?? "")),
        };
    }

    /// <summary>The text of the question, which depends on the map's type.</summary>
    private static string QuestionOf(EMapAI map) => map switch
    {
        EMapAI.Arena3v3 or EMapAI.LoverFight => Text("KF_Text41"),
        EMapAI.YanMoBoss when BattleUIManager.Instance.GetWorldBossState() == YanMoBossState.WillOpen => Text("FBLeaveDesc4"),
        EMapAI.Bloody => Text("Ashura_Desc43"),
        _ => globalSetupData.Get($"DunConsType{(int)map}")?.Param switch
        {
            null => Text("BranchAuto1472"),
            >= 1 and <= 3 and var cost => Text($"FBLeaveDesc{cost}"),
            _ => "Error! Not configure, just sure or cancel!",
        },
    };
}
