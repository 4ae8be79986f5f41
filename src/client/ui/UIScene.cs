using Common;

namespace Mirad;

/// <summary>The base of every panel. It sits on the root object of the panel's template; <see cref="UIManager"/> makes, sorts, shows and closes
/// it.</summary>
public partial class UIScene : Behaviour
{
    /// <summary>Never given to a panel.</summary>
    public const uint Invalid_InstanceId = 0;

    /// <summary>Where parked panels wait, far outside of the screen.</summary>
    public static readonly Vector3 ImpossiblePosition = new(-(float)Screen.Width * 100, -(float)Screen.Height * 100, 0);

    private static uint s_instanceIdGen;

    /// <summary>The sorting order on its camera layer. Writing it doesn't move the canvas.</summary>
    public int m_chainId = UISceneChain.UnDefine;

    private uint m_instanceId;
    private bool m_isCanHide = true;
    private Vector3 m_cachedPosition = ImpossiblePosition;
    private bool m_useImpossiblePositionReplaceDisactive, _letsFingersThrough;
    private Dictionary<Text, float>? m_titleTextPosYDict;

    /// <summary>Its own after <see cref="Init"/>; that of the panel around it when it was attached as a child.</summary>
    [NotData] public Canvas? canvas { get; set; }
    [NotData] public CanvasGroup? canvasGroup { get; set; }
    [NotData] public CanvasChain? canvasChain { get; set; }
    [NotData] public HitTester? graphicRaycaster { get; set; }
    [NotData] public RectTransform? rectTransform { get; set; }

    /// <summary>Stays open when all panels are closed.</summary>
    [NotData] public bool IsPersistentPanel { get; set; }

    /// <summary>Returns after a cinematic or a dialogue, as the panels do that the table names.</summary>
    [NotData] public bool IsShownAgain { get; set; }

    /// <summary>Hiding the panel destroys it.</summary>
    [NotData] public bool DestroyWhenFinish { get; set; }

    /// <summary>Set by the camera layer while a transition runs.</summary>
    [NotData] public bool IsTransitionPlaying { get; set; }

    public int chainId => m_chainId;
    public uint instanceId => m_instanceId;
    public bool IsAsChild { get; private set; }

    /// <summary>Whether the panel's object is switched on by itself.</summary>
    [NotData]
    public virtual bool active
    {
        get => this != null && GameObject.ActiveSelf;
        set
        {
            if (this != null) GameObject.SetActive(value);
        }
    }

    /// <summary>Called about once a second while the panel is open and active.</summary>
    public virtual void SecondUpdate() { }

    /// <summary>Called at the end of every switching on.</summary>
    public virtual void OnSceneChangedRefresh() { }

    /// <summary>Whether full-screen views may take the panel off the screen.</summary>
    public virtual bool CanHide() => m_isCanHide;

    public void SetCanHide(bool isCanHide) => m_isCanHide = isCanHide;

    /// <summary>Called before the panel is switched off, but not before it is parked.</summary>
    public virtual void OnPreDisable() { }

    public virtual void OnPreDestroy() { }

    /// <summary>Handles the back key. It is offered to the open panels from the top down until one returns true.</summary>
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

    /// <summary>Hangs the panel under a camera layer.</summary>
    public void SetParent(CanvasChain? canvasChain)
    {
        if (canvasChain != null)
        {
            this.canvasChain = canvasChain;
            Transform.SetParent(canvasChain.chainObject.Transform, false);
        }
        KivoUtils.Reset(Transform);
    }

    /// <summary>Hangs the panel under any object; its camera layer stays.</summary>
    public void SetParent(Transform parent)
    {
        Transform.SetParent(parent, false);
        KivoUtils.Reset(Transform);
    }

    /// <summary>Notes the camera layer without moving the panel.</summary>
    public void SetCanvasChin(CanvasChain? canvasChain)
    {
        if (canvasChain != null) this.canvasChain = canvasChain;
    }

    /// <summary>Gives the panel its canvas, group and hit tester. Its camera layer has to be known.</summary>
    public void Init(int sortLayer)
    {
        InitRectTransform();
        PutOnLayer(InterfaceLayer);
        graphicRaycaster = KivoUtils.RequireComponent<HitTester>(GameObject);
        canvasGroup = KivoUtils.RequireComponent<CanvasGroup>(GameObject);
        canvas = KivoUtils.RequireComponent<Canvas>(GameObject);
        canvas.OverrideSorting = true;
        canvas.SortingOrder = sortLayer;
        m_chainId = sortLayer;
    }

    /// <summary>Attaches the panel inside of another one, whose canvas and sorting order it shares.</summary>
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

    /// <summary>Whether a title text's first height is known, and which it is.</summary>
    public bool ContainsTitleText(Text t, out float posY)
    {
        posY = 0;
        return m_titleTextPosYDict != null && m_titleTextPosYDict.TryGetValue(t, out posY);
    }

    public void AddTitleTextPosYDict(Text t, float posY) => (m_titleTextPosYDict ??= [])[t] = posY;

    /// <summary>For panels that only show something. It stays so, however often they are hidden and shown.</summary>
    protected void LetFingersThrough()
    {
        _letsFingersThrough = true;
        GameObject.GetOrAdd<HitTester>().Enabled = false;
    }

    /// <summary>Enables or disables touch input for the panel.</summary>
    private protected void TakeTouches(bool takes)
    {
        // The hit tester of a panel inside of another one is the other one's.
        if (graphicRaycaster != null) graphicRaycaster.Enabled = takes && (IsAsChild || !_letsFingersThrough);
    }

    private CanvasChain Chain => canvasChain
        ?? throw new InvalidOperationException($"The panel \"{Name}\" has no camera layer yet: call SetParent or SetCanvasChin first.");

    private int InterfaceLayer => LayerUtils.UILayers[Chain.cameraDepth];

    private void PutOnLayer(int layer) => KivoUtils.SetLayer(Transform, layer, true, int.MaxValue);

    private void InitRectTransform()
    {
        if (rectTransform == null)
            rectTransform = Transform as RectTransform ?? (RectTransform)GameObject.Add(typeof(RectTransform));
        // A panel that is stretched over the screen gets zero margins, whatever its template says.
        if (rectTransform.AnchorMin == Vector2.Zero && rectTransform.AnchorMax == Vector2.One)
            rectTransform.SizeDelta = Vector2.Zero;
    }
}
