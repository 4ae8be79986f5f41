/*
 * Opens a box with three pages of characters, one of which is in view. ShowPanel refills the pages
 * from the scene; while the box is open, CharacterCreate and CharacterRemove keep them up to date.
 * A page calls ChangePage when its tab is switched on and OnClickCharacter when a row is chosen.
 * Apart from that, SendRescueMsg starts a cool-down that SecondUpdate counts down and shows on the
 * rescue button.
 */
using VeRazov;

namespace Mirad;

/// <summary>Lists the players, collection points and monsters nearby to select a target. Dead players can call for rescue.</summary>
public sealed partial class MagnifierPanel : ActivityPanel
{
    private const string Root = "Panel/Magnifier/";
    private const string ShowClip = "MagnifierShow", LeftClip = "PanelLeft", RightClip = "PanelRight";
    private const string RescueKey = "bounty10028";
    private const int m_rescueCDMAX = 5;

    [Child("Panel")] private readonly ClipPlayer m_uiAnimation = null!;
    [Child(Root + "Close")] private readonly Button m_closeButton = null!;
    [Child(Root + "btnlist/rescueBtn")] private readonly Button m_rescueBtn = null!;
    [Child(Root + "btnlist/rescueBtn/Text")] private readonly Text m_rescueText = null!;

    /// <summary>
    /// Empty until InitBattleUI, so a character removed before then finds no page to search.
    /// </summary>
    private Page[] _pages = [];
    private MagnifierType m_curPage;
    private Character? m_curSelectPlayer;

    // Below 0 without a cool-down.
    private int m_RescueCD = -1;

    /// <summary>The pages from left to right, by their names in the template.</summary>
    public enum MagnifierType { Player = 0, NPC = 1, Monster = 2 }

    protected override void InitBattleUI()
    {
        Captions(Root,
            ("ButtonPanel/Player/BackGround/Image/Text", "JiaNianHua_Rank_Text2"), ("ButtonPanel/Monster/BackGround/Image/Text", "BranchAuto1450"),
            ("Static/Title", "BranchAuto2811"), ("btnlist/rescueBtn/Text", RescueKey),
            ("ContextPanel/Player/Title/Name", "BranchAuto2340"), ("ContextPanel/Player/Title/Battle", "Sevenday_Title16"),
            ("ContextPanel/NPC/Title", "BranchAuto2340"),
            ("ContextPanel/Monster/Title/Name", "BranchAuto2340"), ("ContextPanel/Monster/Title/Battle", "BranchAuto2309"));
        Label(Root + "ButtonPanel/NPC/BackGround/Image/Text", "NPC");
        _pages = [.. Enum.GetValues<MagnifierType>().Select(type => new Page(this, type))];
        m_closeButton.Clicked.Add(ClosePanel);
        m_rescueBtn.Clicked.Add(SendRescueMsg);
        m_uiAnimation.Show(false);
        // Needs the pages built above, as it switches on the tab of the current one.
        InitButton();
    }

    /// <summary>
    /// The value serves as the index, which works because the values run 0, 1, 2 and Enum.GetValues
    /// returns them in that order. A new type has to continue the numbers without a gap.
    /// </summary>
    private Page this[MagnifierType type] => _pages[(int)type];

    public void ShowPanel()
    {
        InitPage();
        OpenBox(m_uiAnimation, clip: ShowClip);
    }

    public void ClosePanel() => CloseBox(m_uiAnimation, clip: ShowClip);

    public override bool OnESCKeyDown() => CloseByKey(m_uiAnimation, ClosePanel);

    public void CharacterCreate(Character character)
    {
        // Nothing is added while the box is closed, since ShowPanel refills the pages anyway.
        // Characters that fit no page are skipped.
        if (m_uiAnimation.IsShown()) PageOf(character)?.Add(character);
    }

    public void CharacterRemove(Character character)
    {
        // Also needed while the panel is closed: the character's object returns to its pool and may become another character.
        if (m_curSelectPlayer == character) m_curSelectPlayer = null;
        foreach (var page in _pages) page.Remove(character.code);
    }

    /// <summary>
    /// After a call for rescue the counter is 5. The next update disables the button and shows (5),
    /// the following ones show (4) to (1), and the sixth restores the plain text, enables the
    /// button and leaves the counter at -1.
    /// </summary>
    public override void SecondUpdate()
    {
        if (m_RescueCD < 0) return;
        if (m_RescueCD == m_rescueCDMAX) LuaCallCS.SetButtonDisableDefault(m_rescueBtn);
        m_rescueText.Value = m_RescueCD == 0 ? Text(RescueKey) : $"{Text(RescueKey)}({m_RescueCD})";
        if (m_RescueCD == 0) LuaCallCS.SetButtonAble(m_rescueBtn);
        m_RescueCD--;
    }

    private void InitButton() => this[m_curPage].Tab.On = true;

    private void InitPage()
    {
        // Hides the slides that ChangePage has left active, so the box opens with the current page
        // alone.
        foreach (var page in _pages) page.Slide.Show(page == this[m_curPage]);
        FillPlayerData();
        FillNPCData();
        FillMonsterData();
    }

    private void FillPlayerData() => this[MagnifierType.Player].Fill(Scene.remotePlayers);

    private void FillNPCData() => this[MagnifierType.NPC].Fill(Scene.collections);

    /// <summary>
    /// True sorts after false, so the descending order puts bosses first; the sort is stable and
    /// keeps the scene's order otherwise.
    /// </summary>
    private void FillMonsterData() =>
        this[MagnifierType.Monster].Fill(Scene.monsters.Where(monster => monster.IsMonster()).OrderByDescending(monster => monster.IsMonsterBoss()));

    private Page? PageOf(Character character) =>
        character.IsPlayer() ? this[MagnifierType.Player]
        : character.IsMonster() ? this[MagnifierType.Monster]
        : character.IsCollection() ? this[MagnifierType.NPC]
        : null;

    private void ChangePage(MagnifierType next)
    {
        // Switching on the tab of the current page, as InitButton does, must not play the clips.
        if (next == m_curPage) return;
        // The slide may still be hidden by InitPage and has to be active before its clip plays.
        this[next].Slide.Show(true);
        var toTheRight = next > m_curPage;
        // Of the two pages, the left one plays PanelLeft and the right one PanelRight: forwards if
        // it leaves, in reverse if it comes in. From Player to Monster, Player plays PanelLeft
        // forwards and Monster PanelRight in reverse; on the way back, both directions are
        // swapped.
        PlayLeftAnimation(this[toTheRight ? m_curPage : next].Slide, reverse: !toTheRight);
        PlayRightAnimation(this[toTheRight ? next : m_curPage].Slide, reverse: toTheRight);
        // Set last, because the lines above still need the page that is being left.
        m_curPage = next;
    }

    private void PlayLeftAnimation(ClipPlayer page, bool reverse) => PlayAnimation(page, LeftClip, reverse, force: true);

    private void PlayRightAnimation(ClipPlayer page, bool reverse) => PlayAnimation(page, RightClip, reverse, force: true);

    private void OnClickCharacter(Character character)
    {
        m_curSelectPlayer?.OnDeselect();
        // Fill leaves out the dead, but a character can die while its row is listed, so this is
        // checked again on the click.
        if (character.IsDead()) return;
        character.OnSelect(true);
        m_curSelectPlayer = character;
    }

    private void SendRescueMsg()
    {
        // Without a local player the comparison with true fails as well, so the popup is shown and
        // nothing is sent.
        if (Scene.localPlayer?.IsDead() != true)
        {
            ShowPopup("BranchAuto1435");
            return;
        }
        // The button is only disabled at the next one-second update, so it can still be pressed during the cool-down.
        if (m_RescueCD >= 0) return;
        Scripts.CallPushWithVoid("GameBattleManager.SendRescueMsg");
        m_RescueCD = m_rescueCDMAX;
    }
}
