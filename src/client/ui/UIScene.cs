using Common;

namespace Mirad;

/// <summary>The base of all panels, on the root object of a panel's template. <see cref="UIManager"/> creates, sorts, shows and closes
/// it.</summary>
public partial class UIScene : Behaviour
{
    /// <summary>Not the id of any panel.</summary>
    public const uint Invalid_InstanceId = 0;

    /// <summary>The position of hidden panels, far outside of the screen.</summary>
    public static readonly Vector3 ImpossiblePosition = new(-(float)Screen.Width * 100, -(float)Screen.Height * 100, 0);

    private static uint s_instanceIdGen;

    /// <summary>The sorting order on its camera layer. Setting it doesn't change the canvas.</summary>
    public int m_chainId = UISceneChain.UnDefine;

    private uint m_instanceId;
    private bool m_isCanHide = true;
    private Vector3 m_cachedPosition = ImpossiblePosition;
    private bool m_useImpossiblePositionReplaceDisactive, _letsFingersThrough;
    private Dictionary<Text, float>? m_titleTextPosYDict;

    /// <summary>Its own after <see cref="Init"/>; the parent panel's if it was attached as a child.</summary>
    [NotData] public Canvas? canvas { get; set; }
    [NotData] public CanvasGroup? canvasGroup { get; set; }
    [NotData] public CanvasChain? canvasChain { get; set; }
    [NotData] public HitTester? graphicRaycaster { get; set; }
    [NotData] public RectTransform? rectTransform { get; set; }

    /// <summary>True if it stays open when all panels are closed.</summary>
    [NotData] public bool IsPersistentPanel { get; set; }

    /// <summary>True if it is shown again after a cinematic or a dialogue, like the panels in the table.</summary>
    [NotData] public bool IsShownAgain { get; set; }

    /// <summary>If true, hiding the panel destroys it.</summary>
    [NotData] public bool DestroyWhenFinish { get; set; }

    /// <summary>Set by the camera layer while a transition runs.</summary>
    [NotData] public bool IsTransitionPlaying { get; set; }

    public int chainId => m_chainId;
    public uint instanceId => m_instanceId;
    public bool IsAsChild { get; private set; }

    /// <summary>The active flag of the panel's own object.</summary>
    [NotData]
    public virtual bool active
    {
        get => this != null && GameObject.ActiveSelf;
        set
        {
            if (this == null) return;
            if (value) CancelClosing();
            GameObject.SetActive(value);
        }
    }

    /// <summary>Called about once a second while the panel is open and active.</summary>
    public virtual void SecondUpdate() { }

    /// <summary>Called each time after the panel was enabled.</summary>
    public virtual void OnSceneChangedRefresh() { }

    /// <summary>True if full-screen views may hide the panel.</summary>
    public virtual bool CanHide() => m_isCanHide;

    public void SetCanHide(bool isCanHide) => m_isCanHide = isCanHide;

    /// <summary>Called before the panel is disabled, but not before it is moved off the screen.</summary>
    public virtual void OnPreDisable() { }

    public virtual void OnPreDestroy() { }

    /// <summary>Handles the back key, which is passed to the open panels from top to bottom until one returns true.</summary>
    public virtual bool OnESCKeyDown() => false;

    protected override void OnCreated() => PanelChildren.Fill(this);

    protected override void OnEnabled()
    {
        PlayAnimation();
        OnSceneChangedRefresh();
    }

    protected override void OnDisabled()
    {
        CutTransition();
        InitAnimationPlayer();
        DisposeAllTexture();
        ReleasePatternObjects();
        ReleaseAllVFX();
        ReleaseAllCachedMaterials();
    }

    protected override void OnFirstFrame() => InitAnimationPlayer();

    protected override void OnLateFrame() => CheckTransitionEnd();

    /// <summary>Moves the panel to a camera layer.</summary>
    public void SetParent(CanvasChain? canvasChain)
    {
        if (canvasChain != null)
        {
            this.canvasChain = canvasChain;
            Transform.SetParent(canvasChain.chainObject.Transform, false);
        }
        KivoUtils.Reset(Transform);
    }

    /// <summary>Sets any object as the parent; the camera layer stays the same.</summary>
    public void SetParent(Transform parent)
    {
        Transform.SetParent(parent, false);
        KivoUtils.Reset(Transform);
    }

    /// <summary>Sets the camera layer without moving the panel.</summary>
    public void SetCanvasChin(CanvasChain? canvasChain)
    {
        if (canvasChain != null) this.canvasChain = canvasChain;
    }

    /// <summary>Adds the panel's canvas, group and hit tester. The camera layer has to be set before.</summary>
    public void Init(int sortLayer)
    {
        InitRectTransform();
        PutOnLayer(IsHiddenByLayer ? LayerUtils.Hide : InterfaceLayer);
        graphicRaycaster = KivoUtils.RequireComponent<HitTester>(GameObject);
        canvasGroup = KivoUtils.RequireComponent<CanvasGroup>(GameObject);
        canvas = KivoUtils.RequireComponent<Canvas>(GameObject);
        canvas.OverrideSorting = true;
        canvas.SortingOrder = sortLayer;
        m_chainId = sortLayer;
    }

    /// <summary>Attaches the panel to another one, whose canvas and sorting order it shares.</summary>
    public void SetAsChild(UIScene? parentScene)
    {
        if (parentScene != null)
        {
            canvasChain = parentScene.canvasChain;
            canvas = parentScene.canvas;
            graphicRaycaster = parentScene.graphicRaycaster;
            m_chainId = parentScene.m_chainId;
            var children = parentScene.Transform.Find("ChildsRoot")
                ?? throw new InvalidOperationException($"The panel \"{parentScene.Name}\" has no child \"ChildsRoot\" for \"{Name}\".");
            Transform.SetParent(children, false);
            KivoUtils.Reset(Transform);
            InitRectTransform();
            PutOnLayer(InterfaceLayer);
        }
        IsAsChild = true;
    }

    public uint NewInstanceId() => m_instanceId = GenInstanceId();

    private static uint GenInstanceId() => ++s_instanceIdGen;

    /// <summary>Returns a title text's original height, if it is known.</summary>
    public bool ContainsTitleText(Text t, out float posY)
    {
        posY = 0;
        return m_titleTextPosYDict != null && m_titleTextPosYDict.TryGetValue(t, out posY);
    }

    public void AddTitleTextPosYDict(Text t, float posY) => (m_titleTextPosYDict ??= [])[t] = posY;

    /// <summary>Disables touch input for good, for panels that only display something.</summary>
    protected void LetFingersThrough()
    {
        _letsFingersThrough = true;
        GameObject.GetOrAdd<HitTester>().Enabled = false;
    }

    /// <summary>Enables or disables touch input for the panel. A child panel leaves this to its parent, whose hit tester it uses.</summary>
    private protected void TakeTouches(bool takes)
    {
        if (!IsAsChild && graphicRaycaster != null) graphicRaycaster.Enabled = takes && !IsHidden && !_letsFingersThrough;
    }

    private CanvasChain Chain => canvasChain
        ?? throw new InvalidOperationException($"The panel \"{Name}\" has no camera layer yet: call SetParent or SetCanvasChin first.");

    private int InterfaceLayer => LayerUtils.UILayers[Chain.cameraDepth];

    private void PutOnLayer(int layer) => KivoUtils.SetLayer(Transform, layer, true, int.MaxValue);

    private void InitRectTransform()
    {
        if (rectTransform == null)
            rectTransform = Transform as RectTransform ?? (RectTransform)GameObject.Add(typeof(RectTransform));
        // A panel that fills the screen has no margins, whatever its template says.
        if (rectTransform.AnchorMin == Vector2.Zero && rectTransform.AnchorMax == Vector2.One)
            rectTransform.SizeDelta = Vector2.Zero;
    }
}
