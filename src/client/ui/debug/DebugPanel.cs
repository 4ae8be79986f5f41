/*
 * Runs two displays in one persistent panel. Create opens the panel and, if asked, has AddPages
 * build the pages; m_curDebugInfo is then the current page, which OnFrame keeps updated.
 * ShowSimpleInfo switches the line on and off, and OnFrame rewrites it about once a second. Before
 * Create, ShowSimpleInfo has no effect, as Instance is still null.
 */
using Common;

namespace Mirad;

/// <summary>For testers: a line with frame rate and memory, and pages with measurements.</summary>
public sealed class DebugPanel : UIScene
{
    private const string Template = "Default/UI/Prefabs/DebugPanel";
    private const int Order = 3000;

    [Child("Root")] private readonly GameObject m_root = null!;
    [Child("Root/template")] private readonly GameObject m_template = null!;
    [Child("Root/Right")] private readonly Button m_nextInfoButton = null!;
    [Child("Root/Left")] private readonly Button m_lastInfoButton = null!;
    [Child("Open")] private readonly Button m_open = null!;
    [Child("Info")] private readonly Text m_simpleInfoText = null!;

    private readonly List<DebugTemplate> m_listDebugInfos = [];
    private DebugTemplate? m_curDebugInfo;
    private int m_debugInfoIndex;
    private float m_debugIntervalTime;
    /// <summary>
    /// Read only in OnCreated and ShowSimpleInfo, so the memory figure is as old as the last
    /// switch, while the frame rate beside it is current.
    /// </summary>
    private string m_cachedInfo = "";

    public static DebugPanel? Instance { get; private set; }

    public bool mIsOpen { get; private set; } = true;

    /// <summary>A tester has switched on the line or the pages.</summary>
    internal bool IsUsed => m_simpleInfoText.Enabled || m_curDebugInfo is not null;

    /// <summary>
    /// AddPages sets m_curDebugInfo through TurnTo, so a panel with pages can't be hidden even
    /// while the line is off.
    /// </summary>
    public override bool CanHide() => !IsUsed;

    /// <param name="enableDebug">If true, there are pages besides the line.</param>
    public static void Create(bool enableDebug)
    {
        Instance = UIManager.Instance.OpenScene<DebugPanel>(Template, UIManager.LayerUI_2, Order, persistentPanel: true, play: false);
        // A repeated call must not add the pages and button handlers a second time; a set
        // m_curDebugInfo shows that they exist.
        if (Instance != null && enableDebug && Instance.m_curDebugInfo is null) Instance.AddPages();
    }

    /// <summary>Shows or hides the line.</summary>
    public static void ShowSimpleInfo()
    {
        if (Instance == null) return;
        KivoUtils.SetActiveSelf(Instance.GameObject, true);
        var line = Instance.m_simpleInfoText;
        // Enabled switches only the text component, so its object has to be active for the text to
        // appear.
        line.GameObject.SetActive(true);
        line.Enabled = !line.Enabled;
        Instance.m_cachedInfo = Profile.MemoryInfo("内存信息"); // "Memory"
    }

    public void Open(bool isOpen)
    {
        GameObject.SetActive(isOpen);
        mIsOpen = isOpen;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_template.SetActive(false);
        m_root.SetActive(false);
        m_cachedInfo = Profile.MemoryInfo("内存信息");
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (graphicRaycaster != null) graphicRaycaster.Enabled = true;
    }

    protected override void OnFrame()
    {
        m_curDebugInfo?.Update(Clock.Delta);
        if (m_debugIntervalTime > 0) m_debugIntervalTime -= Clock.Delta;
        else if (m_simpleInfoText.Enabled) (m_simpleInfoText.Value, m_debugIntervalTime) = ($"FPS: {FPSCounter.fps:F1}{m_cachedInfo}", 1);
    }

    private void AddPages()
    {
        m_listDebugInfos.AddRange(
            new DeviceInfo(m_template), new BaseFunctionsInfo(m_template), new FunctionsInfo(m_template),
            new TarselMemoryAllocInfo(m_template), new BundleLoadInfo(m_template), new AudioClipInfo(m_template),
            new HoldsInfo(m_template));
        // Going forward wraps from the last page to the first, while going back stops at the
        // first.
        m_nextInfoButton.Clicked.Add(() => TurnTo((m_debugInfoIndex + 1) % m_listDebugInfos.Count));
        m_lastInfoButton.Clicked.Add(() => TurnTo(Math.Max(0, m_debugInfoIndex - 1)));
        m_open.Clicked.Add(() => m_root.SetActive(true));
        m_open.GameObject.SetActive(true);
        TurnTo(0);
    }

    private void TurnTo(int page)
    {
        // The old page is switched off first. Going back on the first page picks that page again,
        // and in the other order it would end switched off.
        m_curDebugInfo?.Active(false);
        (m_debugInfoIndex, m_curDebugInfo) = (page, m_listDebugInfos[page]);
        m_curDebugInfo.Active(true);
    }
}
