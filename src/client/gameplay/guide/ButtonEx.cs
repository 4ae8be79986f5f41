namespace Mirad;

/// <summary>On an overlay over the screen: a tap closes the overlay, and presses the button that was under it.</summary>
public sealed class ButtonEx : Behaviour
{
    private const string GuideTag = "GuidePanle";

    /// <summary>Tapping one of these doesn't close the overlay.</summary>
    public GameObject[] checkButtons = [];
    public GameObject? handleMask;

    /// <summary>Buttons behind this panel can't be pressed.</summary>
    public GameObject? basePanel;

    private readonly List<UiHit> results = [];

    protected override void OnFrame()
    {
        if (handleMask == null || !IsTapped) return;
        if (GameObject.FindWithTag(GuideTag).OrNull() is { ActiveInHierarchy: true }) return;
        results.Clear();
        EventSystem.CastAll(Input.TouchCount == 1 ? Input.GetTouch(0).Position : Input.MousePosition, results);
        if (!WasHit(GameObject) || Array.Exists(checkButtons, WasHit)) return;
        handleMask.SetActive(false);
        ButtonBelow().OrNull()?.Clicked.Invoke();
    }

    private static bool IsTapped => Input.Touches is [] ? Input.MouseButtonUp(0) : Input.Touches is [{ Phase: TouchPhase.Began }];

    private bool WasHit(GameObject thing) => results.Exists(hit => hit.GameObject == thing);

    private Button? ButtonBelow()
    {
        foreach (var hit in results)
        {
            if (hit.GameObject == GameObject) continue;
            if (hit.GameObject == basePanel) break;
            if (hit.GameObject.Get<Button>().OrNull() is { } button) return button;
        }
        return null;
    }
}
