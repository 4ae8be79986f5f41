/*
 * Holds a pool of pieces for each unit type, cloned from templates and placed under the canvas
 * that its Kind names. The constructor fills each pool with MAXUnitTypeNum pieces, and
 * BorrowHUDUnit lends a free one or clones one more. The text and images of a piece are looked up
 * once, when it is cloned, so borrowers reach them without searching. Pools only grow here: a
 * piece that comes back stays for the next borrower.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>Makes the pieces of displays from their templates, and lends them.</summary>
public sealed class HUDBaseUnitManager
{
    /// <param name="Template">Its name among the templates.</param>
    /// <param name="Canvas">What changes together lies on one canvas.</param>
    /// <param name="Text">Where the text is; null without one.</param>
    /// <param name="Image">Where the picture is, of a bar the value.</param>
    /// <param name="Image1">Of a bar what was lost just now.</param>
    private sealed record Kind(string Template, string Canvas, string? Text = null, string? Image = null, string? Image1 = null);

    /// <summary>
    /// The names of canvases that must be found below the runtime root.
    /// </summary>
    private const string TextCanvas = "TextCanvas", Bars = "UniversalTexturesCanvas", Titles = "NameTitleCanvas", Others = "OthersCanvas";

    /// <summary>
    /// In the paths, null means that the piece has no such part, an empty path means a component on
    /// the piece itself, and anything else is a child below it. Level, for example, has its text on
    /// the child LevelValue and its picture on its own root. A type missing here, such as CombatUI,
    /// has no pool and can't be borrowed.
    /// </summary>
    private static readonly Dictionary<eHUDUnitType, Kind> s_kinds = new()
    {
        [eHUDUnitType.Level] = new("LevelUnit", Others, "LevelValue", ""),
        [eHUDUnitType.Bar] = new("BarUnit", Bars, null, "BarAnim/Bar", "BarAnim"),
        [eHUDUnitType.LBar] = new("LBarUnit", Bars, null, "BarAnim/Bar", "BarAnim"),
        [eHUDUnitType.Name] = new("NameUnit", TextCanvas, ""),
        [eHUDUnitType.Dynamic] = new("DynamicUnit", Others, "Text", ""),
        [eHUDUnitType.Title] = new("TitleUnit", TextCanvas, ""),
        [eHUDUnitType.AchiTitle] = new("AchiTitleUnit", Titles, "Text", ""),
        [eHUDUnitType.Faction] = new("GuildUnit", TextCanvas, ""),
        [eHUDUnitType.Vip] = new("VIPUnit", Others, "Text", ""),
        [eHUDUnitType.Honour] = new("ORUnit", Titles, null, ""),
        [eHUDUnitType.NameEx] = new("NameExUnit", Others, "NameUnit"),
        [eHUDUnitType.Buff] = new("BuffUnit", Titles, null, ""),
        [eHUDUnitType.CampMarked] = new("CampMarkUnit", Others, "Text", ""),
        [eHUDUnitType.Emoji] = new("EmojiUnit", Others),
        [eHUDUnitType.SpecName] = new("SpecNameUnit", TextCanvas, ""),
        [eHUDUnitType.DropOwn] = new("DropOwnUnit", Titles, null, ""),
        [eHUDUnitType.PetStar] = new("PetStar", Titles, null, ""),
        [eHUDUnitType.HolyShield] = new("HolyShield", Bars, null, "BarAnim/Bar", "BarAnim"),
    };

    /// <summary>
    /// Holds lent and free pieces alike; isBeBorrow tells them apart.
    /// </summary>
    private readonly Dictionary<eHUDUnitType, List<sHUDUnitSaved>> m_hudUnitHeap = [];
    private readonly Transform m_unitTypeLib;
    private readonly Transform m_runtimeRoot;

    public HUDBaseUnitManager(Transform unitTypeLib, Transform runtimeRoot)
    {
        (m_unitTypeLib, m_runtimeRoot) = (unitTypeLib, runtimeRoot);
        foreach (var type in s_kinds.Keys)
        {
            // InitUnitType adds to this list, so it has to be there first.
            m_hudUnitHeap.Add(type, []);
            for (var i = 0; i < HUDDefine.MAXUnitTypeNum; i++) InitUnitType(type);
        }
    }

    /// <summary>The names that the templates have to have.</summary>
    public static IEnumerable<string> Templates => s_kinds.Values.Select(kind => kind.Template);

    /// <summary>Null for a kind without a piece of its own.</summary>
    public sHUDUnitSaved? BorrowHUDUnit(eHUDUnitType type)
    {
        // This also guards InitUnitType, which looks the type up in s_kinds without a check; both
        // tables have the same keys.
        if (!m_hudUnitHeap.TryGetValue(type, out var made)) return null;
        // With all pieces lent, a further one is cloned and stays in the pool.
        var unit = made.Find(unit => !unit.isBeBorrow) ?? InitUnitType(type);
        // Marked before it is handed out, or the next call would find the same piece free.
        if (unit != null) unit.isBeBorrow = true;
        return unit;
    }

    /// <summary>
    /// Clones one piece and adds it to its pool, still free. Null, with the pool unchanged, when
    /// the template or the canvas isn't found.
    /// </summary>
    private sHUDUnitSaved? InitUnitType(eHUDUnitType type)
    {
        var kind = s_kinds[type];
        if (m_unitTypeLib.Find(kind.Template) is not { } template || m_runtimeRoot.Find(kind.Canvas) is not { } canvas) return null;
        var unit = EngineObject.Clone(template.GameObject, canvas);
        unit.SetActive(true);
        var saved = new sHUDUnitSaved(unit)
        {
            text = Part<Text>(kind.Text),
            gradientShadow = unit.Get<TextGradientShadow>(),
            image0 = Part<Image>(kind.Image),
            image1 = Part<Image>(kind.Image1),
        };
        // Listed even when it is made for a borrower at once, so that it can be found again after
        // it is repaid.
        m_hudUnitHeap[type].Add(saved);
        return saved;

        // A child that isn't found gives null instead of failing, so users of a piece have to
        // check its parts.
        T? Part<T>(string? path) where T : class => path == null ? null : path == "" ? unit.Get<T>() : unit.Transform.Find(path)?.GameObject.Get<T>();
    }
}
