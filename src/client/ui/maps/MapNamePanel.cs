/*
 * Shows the map's name and lets the player switch between its lines. InitLine rebuilds the name
 * after a scene change and, on a map with several lines, requests their list for the hint. A tap
 * runs InitLineList, which sends the same request to show the list. IsShowGuide and Lines
 * therefore record what an answer is for. ShowLine fills the list, and choosing an entry sends the
 * request to enter that line.
 */
using Network.Messages;

namespace Mirad;

/// <summary>The name of the map. If there are several copies (lines) of it, a tap lists them, so that the player can change
/// lines.</summary>
public sealed class MapNamePanel : BattleUIScene
{
    private const string m_green = "#49C20EFF";

    [Child("HuanXian")] private readonly Button m_lineButton = null!;
    [Child("HuanXian/MapName")] private readonly Text m_nameText = null!;
    [Child("HuanXian/LineTip")] private readonly GameObject m_lineTip = null!;
    [Child("HuanXian/LineTip/Name")] private readonly Text _tipText = null!;
    [Child("HuanXian/List")] private readonly GameObject lineList = null!;
    [Child("HuanXian/List/Grid")] private readonly Transform lineList_grid = null!;
    [Child("HuanXian/Item")] private readonly GameObject lineList_item = null!;
    [Child("HuanXian/BgBtn")] private readonly Button closeBtn = null!;
    [Child("HuanXian/Arrow")] private readonly Transform arrowImage = null!;
    [Child("HuanXian")] private readonly ClipPlayer anim = null!;

    /// <summary>
    /// The first field changes only when the sliding animation has ended, and decides the direction
    /// of the next slide.
    /// </summary>
    private bool isOpenPanel = true, isShowGuide = true;

    /// <summary>True if the panel itself has requested the list of lines to show a hint, not the player.</summary>
    public bool IsShowGuide { get => isShowGuide; set => isShowGuide = value; }

    /// <summary>The list that the player has asked for. A second one would open again after the player has chosen from the first.</summary>
    public PendingAnswer Lines { get; set; }

    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void InitBattleUI()
    {
        _tipText.Value = Text("BranchAuto2860");
        closeBtn.Clicked.Add(OnClickCloseList);
        m_lineButton.Clicked.Add(InitLineList);
        m_lineTip.SetActive(false);
        lineList_item.SetActive(false);
        // Brings the list, its closing button and the arrow into the same closed state, whatever
        // the template had.
        OnClickCloseList();
    }

    public override void OnSceneChangedRefresh() => InitLine();

    public void InitLine()
    {
        // The dungeon's name takes precedence; the name from the map settings is used only if that
        // is null.
        var name = LuaCallCS.String0(BattleManager.Instance.GetBaseData()?.DungeonName ?? Scene.mapsettingData?.Name);
        if (CombatUtils.IsMutilMap())
        {
            AskForLines(true);
            if (Scene.currentMapAI is EMapAI.YanMoBoss or EMapAI.Melee or EMapAI.WildBoss)
                name += $"<color={m_green}>({LuaCallCS.String1("WorldBoss_Line", BattleManager.Instance.MapLine)})</color>";
        }
        const int none = -1;
        // An answer of -1 keeps the name built so far. Any other number is bound to border and
        // replaces the whole name, including a line number added above.
        if (Scene.IsInStormDCBorder && ScriptTables.Ask("StormDCManager", "GetCurrBorder", none) is not none and var border)
            name = LuaCallCS.String1("longchengbianjing01", Scene.GetStormDCTransferName(border));
        m_nameText.Value = name;
    }

    /// <summary>Shows a hint that there are other lines.</summary>
    public void ShowGuide()
    {
        // The comparison with true also rules out null, so a map type without settings shows no
        // hint.
        if (CanChangeLine() == true) m_lineTip.SetActive(true);
    }

    /// <summary>
    /// A tap on an open list closes it. Otherwise the wedding check comes first, then the map's
    /// permission: null does nothing more, false shows a message, and true sends a request unless
    /// one is still awaited.
    /// </summary>
    public void InitLineList()
    {
        m_lineTip.SetActive(false);
        if (lineList.ActiveSelf) OnClickCloseList();
        else if (MarryManager.Instance.isSelfLovers()) LuaCallCS.ShowFloatTextByName("SwitchingLine1");
        else if (CanChangeLine() is { } may)
        {
            if (!may) LuaCallCS.ShowFloatTextByName("SwitchingLine2");
            else if (!Lines.IsAwaited)
            {
                // Set before the request is sent, so that further taps send no second one while
                // the answer is awaited.
                Lines = PendingAnswer.Await();
                AskForLines(false);
            }
        }
    }

    /// <param name="myLine">Not listed.</param>
    public void ShowLine(List<MapLineInfo> data, byte myLine)
    {
        // With fewer than two lines there is nothing to switch to, and the list stays as it was.
        if (data.Count < 2)
        {
            Log.Error("MapLineInfo data.Count <= 1");
            return;
        }
        ShowList(true);
        // Removes the entries of the previous answer, which would otherwise be listed again.
        ClearGroup(lineList_grid);
        foreach (var line in data)
        {
            // With a maximum of 50, a line with 50 players is full and one with 49 is not. Without
            // map settings the comparison with null is false, so the line counts as free.
            if (line.m_line != myLine) AddLine(line.m_line, line.m_player_num >= Scene.mapsettingData?.player_max);
        }
    }

    public override bool OnESCKeyDown()
    {
        if (!lineList.ActiveInHierarchy) return false;
        OnClickCloseList();
        return true;
    }

    /// <summary>Slides the name in or out.</summary>
    public void OnClickHidePanel() => AnimLinePanel(!isOpenPanel);

    private void AnimLinePanel(bool reverse) => PlayAnimation(anim, "TransOut", reverse, () => isOpenPanel = !isOpenPanel);

    private void AddLine(byte line, bool isFull)
    {
        var entry = AddCopy(lineList_item, lineList_grid);
        entry.Transform.Write("ItemText", LuaCallCS.String2("SwitchingLine3", line, Text(isFull ? "SwitchingLine4" : "SwitchingLine5")));
        // A full line stays clickable, but answers with a message instead of a request.
        entry.Get<Button>()!.Clicked.Add(isFull ? FullLine : () => EnterLine(line));
    }

    private void EnterLine(byte lineNum)
    {
        OnClickCloseList();
        NetSender.Instance.SendRequestEnterLine(lineNum);
    }

    private void FullLine()
    {
        OnClickCloseList();
        LuaConfigManager.Instance.ShowPopupText(Text("SwitchingLine6"));
    }

    private void OnClickCloseList() => ShowList(false);

    private void ShowList(bool show)
    {
        lineList.SetActive(show);
        closeBtn.GameObject.SetActive(show);
        // A negative vertical scale turns the arrow upside down while the list is open.
        arrowImage.LocalScale = new Vector3(1, show ? -1 : 1, 1);
    }

    private void AskForLines(bool toHint)
    {
        // If the player is already waiting for the list, a request for the hint must not mark the
        // answer as a hint.
        IsShowGuide = toHint && !Lines.IsAwaited;
        NetSender.Instance.SendRequestGetAllLineInfo((uint)Scene.mapId);
    }

    /// <summary>Null if the table lacks this type of map.</summary>
    private static bool? CanChangeLine()
    {
        // A setting other than 1 gives false, which callers tell apart from the null for missing
        // settings.
        if (Scene.mapAISetData is { } setting) return setting.ChangeLine == 1;
        Log.Error("mapAISetData is null");
        return null;
    }
}
