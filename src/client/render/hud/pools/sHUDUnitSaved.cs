using Mirad;

namespace HUD.NHUD;

/// <summary>One drawn piece of a display. Its object always stays in the scene; while unused it just isn't drawn.</summary>
public sealed class sHUDUnitSaved
{
    private readonly Graphic[] _graphics;
    private bool _shown = true;

    public sHUDUnitSaved(GameObject unitGameObject)
    {
        unitGameObject.SetActive(true);
        unitRect = (RectTransform)unitGameObject.Transform;
        _graphics = unitGameObject.GetAllInChildren<Graphic>(true);
        Shown = false;
    }

    public RectTransform unitRect { get; }
    public bool isBeBorrow { get; private set; }
    public Text? text { get; set; }
    public TextGradientShadow? gradientShadow { get; set; }
    public Image? image0 { get; set; }
    public Image? image1 { get; set; }

    /// <summary>Whether it is drawn. Deactivating the object instead would make its canvas rebuild all the others.</summary>
    public bool Shown
    {
        set
        {
            if (_shown == value) return;
            _shown = value;
            foreach (var graphic in _graphics) graphic.Tint = value ? Color.White : Color.Clear;
        }
    }

    public sHUDUnitSaved Borrow()
    {
        isBeBorrow = true;
        return this;
    }

    public void Repay()
    {
        Shown = false;
        isBeBorrow = false;
    }
}
