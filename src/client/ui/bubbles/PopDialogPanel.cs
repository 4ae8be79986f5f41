using Common;

namespace Mirad;

/// <summary>The parent panel of the speech bubbles. Ignores touches.</summary>
public sealed class PopDialogPanel : UIScene
{
    public const string PopTextPath = "PopText";

    private RectTransform m_anchor = null!;
    private bool mIsOpen = true;

    public static PopDialogPanel? instance { get; private set; }

    public GameObject root => m_anchor.GameObject;

    /// <summary>Adds a bubble to the panel; null without its template.</summary>
    public GameObject? CreatePopText()
    {
        var bubble = UIManager.Instance.SyncLoadUIPrefab(PopTextPath);
        if (bubble == null) return null;
        KivoUtils.SetActiveSelf(GameObject, true);
        KivoUtils.SetActiveSelf(bubble, true);
        return KivoUtils.AddChild(GameObject, bubble);
    }

    /// <summary>Shows or hides the panel. New bubbles don't show a hidden panel.</summary>
    public void Open(bool isOpen)
    {
        KivoUtils.SetActiveSelf(GameObject, isOpen);
        mIsOpen = isOpen;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_anchor = (RectTransform)Transform;
        instance = this;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LetFingersThrough();
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        LetFingersThrough();
    }

    protected override void OnFrame()
    {
        if (!mIsOpen) GameObject.SetActive(false);
    }
}
