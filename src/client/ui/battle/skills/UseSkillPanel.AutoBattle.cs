/*
 * Lets the player step through the levels of automatic combat. InitAutoAttack connects the button
 * and picks the first level; each click picks the next one from the map's list. Both only pass the
 * level to PlayerController.m_inputer, while SetAutoFightState draws the image, text and glow for
 * the level it is given. InitAutoAttack adds a click handler, so it should run once per button.
 */
using System.Globalization;
using VeRazov;

namespace Mirad;

// The switch for the level of automatic combat. It only displays the level, which is controlled by the player's input.
public sealed partial class UseSkillPanel
{
    private const int MapWithoutAuto = 101101, GlowOrder = 98;

    // By level, from 1.
    private static readonly string[] m_buttonImage = ["Atlas03/03_btn_AutoButton2", "Atlas03/03_btn_AutoButton1", "Atlas03/03_btn_AutoButton3"];
    private static readonly string[] m_buttonText = ["BranchAuto1458", "BranchAuto1459", "BranchAuto1460"];

    [Child(Buttons + "AutoAttack")] private readonly Button m_autoAttack = null!;
    [Child(Buttons + "AutoAttack")] private readonly Image _autoImage = null!;
    [Child(Buttons + "AutoAttack/Text")] private readonly Text m_buttonTextComponent = null!;

    private VFXBase? m_autoFightingVFX;

    /// <param name="ai">One of <see cref="EAutoBattle"/>.</param>
    public void SetAutoFightState(int ai)
    {
        // Keeps ai - 1 within the image and text arrays, whatever level is passed.
        ai = Math.Clamp(ai, (int)EAutoBattle.Close, (int)EAutoBattle.Auto);
        SpriteLoader.SetSprite(_autoImage, m_buttonImage[ai - 1]);
        m_buttonTextComponent.Value = Text(m_buttonText[ai - 1]);
        PlayAutoFightingVFX(ai);
    }

    private void PlayAutoFightingVFX(int ai)
    {
        // Stopped for each level, so that switching between two active levels leaves one glow and
        // Close leaves none.
        StopVFX(ref m_autoFightingVFX);
        if (ai == (int)EAutoBattle.Close) return;
        m_autoFightingVFX = PlayVFX(Effects + "Fx_UI_AutoAttack", m_autoAttack.Transform, new Vector3(0, -5, 0), GlowOrder);
    }

    public void SetAutoAttackButtonShow(bool show) => m_autoAttack.GameObject.SetActive(show);

    private void InitAutoAttack()
    {
        m_buttonTextComponent.Value = Text("BranchAuto3002");
        m_autoAttack.Clicked.Add(ClickAutoAttack);
        SetAutoAttackButtonShow(Scene.mapAISetData is { Auto2: 1 } && !Scene.IsGuideScene);
        InitAiState();
    }

    /// <summary>Restores the player's last choice, unless the map or a task overrides it.</summary>
    private static void InitAiState()
    {
        if (Local is not { } player) return;
        // The first match wins: a map without automatic combat, a level forced by the map, the
        // current level during a task, and last the stored choice. A forced 2 thus beats a stored
        // 3. The storage key starts with the player's code, so each character has its own choice.
        var level = Scene.mapId == MapWithoutAuto || Scene.IsGuideScene ? (int)EAutoBattle.Close
            : Scene.mapAISetData is { Auto3: not 0 and var forced } ? forced
            : TaskManager.Instance.isInTaskAction ? player.AI?.Level ?? (int)EAutoBattle.Close
            : StoredSettings.GetInt(player.code.ToString(CultureInfo.InvariantCulture) + "AIControl", (int)EAutoBattle.Close);
        PlayerController.m_inputer?.SetAIControl(level, false);
    }

    /// <summary>Switches to the next level that the map allows. Ends an automatic task.</summary>
    private static void ClickAutoAttack()
    {
        // An empty list must stop here, because its count is the divisor below.
        if (Scene.mapAISetData?.Auto1 is not { Count: > 0 } levels || Local is not { } player
            || !UIManager.Instance.CheckCanClick())
            return;
        // With levels 1 and 3, a current 3 has index 1 and wraps to 1. A level that is not in the
        // list gives -1, is treated as index 0 and leads to the second entry.
        var now = levels.IndexOf((sbyte)(player.AI?.Level ?? (int)EAutoBattle.Close));
        PlayerController.m_inputer?.SetAIControl(levels[(Math.Max(now, 0) + 1) % levels.Count], true);
        if (TaskManager.Instance.EndCurTask()) TaskManager.Instance.m_PlayAutoTaskFlag = false;
    }
}
