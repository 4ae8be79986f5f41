/*
 * Runs a single step that any tap can end. ShowGuide stores the step and restarts both clocks,
 * then OnFrame searches for the widget and keeps the pointer on it once found. The button and the
 * time limit both end in ClickGuide, which closes the panel and asks the manager for the next
 * step.
 */
namespace Mirad;

/// <summary>Points at a widget and explains it, until the player taps anywhere or the step's time is over.</summary>
public sealed class GuideSpacePanel : UIScene
{
    /// <summary>Seconds during which a tap may still have been meant for the previous step.</summary>
    private const float ShortestShow = 0.5f;

    [Child("Button")] private Button checkButton = null!;
    [Child("Panel/arrPos")] private RectTransform arrTrans = null!;
    [Child("Panel/k")] private Image lightBox = null!;

    private GuidePointer _pointer = null!;
    private GuideItem? curGuideItem;
    private GuideData? curGuideData;
    private RectTransform? lockTransForm;
    /// <summary>
    /// The first is a reading of the unscaled clock, compared with ShortestShow; the second adds up
    /// frame time and stands still while the panel is hidden.
    /// </summary>
    private float guideShowTime, runTime;

    public int curGuideId => curGuideItem?.id ?? 0;
    public string? Explained => curGuideItem?.ui;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The step goes on after a cinematic.
        IsShownAgain = true;
        _pointer = new(lightBox, arrTrans);
        checkButton.Clicked.Add(ClickGuide);
    }

    public void ShowGuide(GuideItem? item)
    {
        if (item == null || GuideData.Get(item.id) is not { } row) return;
        (curGuideItem, curGuideData, lockTransForm) = (item, row, null);
        (guideShowTime, runTime) = (Clock.UnscaledTime, 0);
        SetActive(true);
        _pointer.Prepare(row);
        if (string.IsNullOrEmpty(row.music)) return;
        SFXManager.Instance.StopAllSound();
        SFXManager.Instance.Play2DSound(row.music);
    }

    public void ClickGuide()
    {
        // This also delays the time limit: with a time of 200 the step is over after 0.2 seconds,
        // but OnFrame has to call again until 0.5 seconds have passed.
        if (Clock.UnscaledTime - guideShowTime < ShortestShow) return;
        SetActive(false);
        // Steps of a chain have consecutive ids: with a last_ID of 14, step 13 starts 14, and 14
        // starts nothing.
        if (curGuideData != null && curGuideData.last_ID != curGuideId)
            CSGuideManager.Instance.ShowGuide(curGuideId + 1);
    }

    protected override void OnFrame()
    {
        if (curGuideItem is not { } item)
        {
            SetActive(false);
            return;
        }
        if (IsHiddenBy(Holder.Cover) != GuidePanel.IsCovered) Hide(Holder.Cover, GuidePanel.IsCovered);
        if (IsHidden) return;
        runTime += Clock.Delta;
        var isOver = runTime > curGuideData!.time * 0.001;
        if (lockTransForm == null && !isOver)
            lockTransForm = GuideStep.Widget(UIManager.Instance.FindUISceneByName(item.ui), item.com).OrNull()?.Transform as RectTransform;
        if (lockTransForm != null) _pointer.Follow(lockTransForm, Clock.Delta);
        if (isOver) ClickGuide();
    }
}
