using UniCinematic;

namespace Mirad;

/// <summary>Runs the steps of a chain. Each one darkens the screen around a widget and waits for the player.</summary>
public sealed partial class GuidePanel : UIScene
{
    public enum StepStatue { none = 0, check = 1, ready = 2, enter = 3, show = 4, exit = 5 }

    /// <summary>Blocks all presses until the step has found its widget.</summary>
    [Child("mask")] private GameObject maskTransform = null!;
    [Child("bg")] private GameObject _veil = null!;
    [Child("Panel")] private GameObject guideArrPanel = null!;
    [Child("Panel/arrPos")] private RectTransform arrTrans = null!;
    [Child("Panel/k")] private Image lightBox = null!;

    private MagicImage mi = null!;
    private GuidePointer _pointer = null!;
    private GuideItem? curGuideItem;
    private GuideStep? cur;
    private bool m_Check;

    /// <summary>The step is for the dead: it shows how to revive.</summary>
    private bool _isForDead;

    /// <summary>The step was aborted, and its chain ends with it.</summary>
    private bool breakGuide;

    [NotData] public CSGuideManager? manager_ins { get; set; }
    public StepStatue Step { get; private set; }
    public int curID { get; private set; }

    /// <summary>A step is shown, or about to be.</summary>
    public bool IsBusy => active && curGuideItem != null || Step is not (StepStatue.none or StepStatue.exit);

    /// <summary>The step lets the player do nothing but what it shows. Some wait for something that happens in the fight.</summary>
    public bool TakesScreen => IsBusy && !AwaitsDialogue && !WaitsForLife
        && cur?.FinishType is not (G_FinishType.ClickSc or G_FinishType.Four or G_FinishType.PadButton);

    /// <summary>The step explains a dialogue that is still to open.</summary>
    private bool AwaitsDialogue => (curGuideItem?.ui ?? cur?.Panel) == DialogueAction.Panel && !GameSceneManager.Instance.IsTalking;

    private static bool IsPlayerDead => GameSceneManager.Instance.localPlayer?.IsDead() == true;

    /// <summary>The player has died during the step, and must be able to revive.</summary>
    public bool WaitsForLife => IsPlayerDead && !_isForDead;

    /// <summary>Until a step has found its widget, unless it has to wait for something else.</summary>
    [NotData] public bool BlocksPresses { get => maskTransform.ActiveInHierarchy && !IsHidden; set => maskTransform.SetActive(value); }

    private static CSGuideManager Manager => CSGuideManager.Instance;

    private GuideData? curData => cur?.Row;

    public int GetCurGuideId() => curData?.ID ?? 0;

    /// <summary>Has the step found its widget? After that it isn't searched again.</summary>
    public bool Check() => m_Check = m_Check || cur?.CheckGuide() == true;

    public void StopPreview() => ShowGuideStep(null);

    public void FinishCur()
    {
        if (cur != null && Step != StepStatue.none) Step = StepStatue.exit;
    }

    public void FinishId(int gid)
    {
        if (curData?.ID == gid) Step = StepStatue.exit;
    }

    /// <summary>Queues a step that replaces the running one; null ends the chain.</summary>
    /// <param name="isFinished">It isn't shown any more, and the chain goes on.</param>
    public void ShowGuideStep(GuideItem? item, bool isFinished = false)
    {
        LeaveStep();
        (curGuideItem, _wait, Step, _isForDead) = (null, null, StepStatue.none, IsPlayerDead);
        lightBox.GameObject.SetActive(false);
        if (item == null) SetActive(false);
        else if (GuideData.Get(item.id)?.finish_type == (int)G_FinishType.ClickAnywhere)
        {
            SetActive(false);
            Manager.ShowGuideSpace(item);
        }
        else
        {
            SetActive(true);
            curGuideItem = item;
            maskTransform.SetActive(true);
            if (!isFinished) return;
            Begin(item);
            FinishCur();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _pointer = new(lightBox, arrTrans);
        mi = MagicImage.VeilOn(_veil);
        _veil.SetActive(false);
        maskTransform.SetActive(false);
    }

    protected override void OnEnabled()
    {
        SetCanHide(false);
        base.OnEnabled();
        manager_ins?.OnPanelShow();
        _pointer.Hide();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        maskTransform.SetActive(false);
        RemoveFinger();
        if (Step != StepStatue.exit) Step = StepStatue.none;
        LeaveStep();
        screenClicked = false;
        manager_ins?.OnPanelHide();
    }

    /// <summary>The panel that the step points at, or the next one after the player has pressed the widget.</summary>
    public string? Explained => curGuideItem?.ui ?? (cur is { Finish: true } ? cur.NextStep()?.ui : cur?.Panel);

    /// <summary>True while something else has the player's attention. A question lies below this panel, and its answer may be the only way
    /// on. A step that explains the question is seen with it.</summary>
    public static bool IsCovered => CinematicManager.Instance.HasScreen || IsGreatSkillShown
        || SinglePanelManger.Instance.GameLoadingPanel is { active: true }
        || UIManager.Instance.Questions.Shown is { Box: var box } && box != UIManager.Instance.FindUISceneByName(Manager.ExplainedPanel);

    // On the tutorial map it waits for the step, which stops the world there.
    private static bool IsGreatSkillShown => BattleManager.Instance.Pause && !GameSceneManager.Instance.IsGuideScene;

    protected override void OnFrame()
    {
        var waits = IsCovered || WaitsForLife;
        if (IsHiddenBy(Holder.Cover) != waits) Hide(Holder.Cover, waits);
        if (waits) return;
        if (Input.TouchCount > 0 || Input.MouseButton(0)) screenClicked = true;
        if (_wait != null)
        {
            UpdateWait(_wait);
            return;
        }
        if (curGuideItem != null && Step == StepStatue.none) Begin(curGuideItem);
        if (cur is not { } step) return;
        CheckPatience(step.Row);
        UpdateStep(step, Clock.Delta);
        if (Step == StepStatue.none) GoOn(step);
    }

    // Asks the scripts every frame until they agree.
    private void GoOn(GuideStep step)
    {
        if (!Manager.OnGuideFinish(step.Row.ID)) return;
        if (step.Row.scene > 0 || breakGuide) StopPreview();
        else if (curGuideItem != null) return;
        else if (step.NextStep() is not { } next) StopPreview();
        else if (CSGuideManager.CanBeSeen(next) && Manager.OnGuideContinue(next.id)) ShowGuideStep(next);
    }
}
