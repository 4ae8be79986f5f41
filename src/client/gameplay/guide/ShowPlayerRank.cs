/*
 * Dims the screen around one widget by reusing the guide's veil as a pure highlight. The opener
 * hands the finished panel to Lua, which picks the widget with LockItem and the words with
 * SetText. Tapping the mask hides the panel.
 */
namespace Mirad;

/// <summary>Highlights one widget like a guide step does, until the player taps anywhere.</summary>
public sealed class ShowPlayerRank : UIScene
{
    private const int Order = 2000;

    [Child("mask")] private Button maskTransform = null!;
    [Child("bg")] private GameObject _veil = null!;
    [Child("Panel/arrPos")] private RectTransform arrTrans = null!;
    [Child("Panel/arrPos/arr3/Text")] private Text _text = null!;
    [Child("Panel/k")] private RectTransform lightBox = null!;

    private MagicImage mi = null!;

    /// <param name="opened">Called with the panel once it is open.</param>
    public static void OpenShowPlayerRank(LuaFunction? opened) =>
        UIManager.Instance.OpenSceneAsyncInternal<ShowPlayerRank>(nameof(ShowPlayerRank), panel =>
        {
            // The Lua function serves this one call and is disposed right after it, even if the
            // call throws.
            using (opened) opened?.Tell(panel as ShowPlayerRank);
        }, UIManager.LayerUI_2, Order, true, true, null, false);

    protected override void OnCreated()
    {
        base.OnCreated();
        mi = MagicImage.VeilOn(_veil);
        _veil.SetActive(true);
        lightBox.GameObject.SetActive(true);
        maskTransform.Clicked.Add(() => SetActive(false));
    }

    public void LockItem(RectTransform item)
    {
        maskTransform.GameObject.SetActive(true);
        GuidePointer.Cover(lightBox, item);
        GuidePointer.Cover(arrTrans, item);
        // Comes before the drawing: with this set, the veil draws the hole at scale 1 even while
        // SetLockObjct's shrinking animation runs, and lets presses through.
        mi.SetForServerOpen(true);
        mi.SetLockObjct(G_FinishType.ClickUI, G_GuideCaseType.Square, item, null);
        mi.SetRectValue(1);
    }

    public void SetText(string text) => _text.Value = text;
}
