/*
 * Pools the pieces that displays are built from, in one list per unit type. The constructor fills
 * the lists in advance; BorrowHUDUnit takes a free piece or clones one more, and RepayHUDUnit
 * finds the piece by its transform and marks it as free.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>Creates the pieces of displays from their templates, and lends them. They are never destroyed.</summary>
public sealed class HUDBaseUnitManager
{
    /// <summary>
    /// Bits 0 to 19 give the types from Level, 1, to HolyShield, 524288. A new type needs a higher
    /// Num, or it gets no list and can't be borrowed.
    /// </summary>
    private readonly eHUDUnitType[] m_hudUnitTypeList = [.. Enumerable.Range(0, (int)eHUDUnitType.Num).Select(bit => (eHUDUnitType)(1 << bit))];
    private readonly Dictionary<eHUDUnitType, List<sHUDUnitSaved>> m_hudUnitHeap = [];
    private readonly sHUDUnitTypeLib m_hudUnitTypeLib;

    public HUDBaseUnitManager(Transform unitTypeLib, Transform runtimeRoot)
    {
        // Has to exist before the heap is filled, which clones from it.
        m_hudUnitTypeLib = new(unitTypeLib, runtimeRoot);
        InitHudUnitHeap();
    }

    /// <summary>Null for types without a drawn piece.</summary>
    public sHUDUnitSaved? BorrowHUDUnit(eHUDUnitType unitType) =>
        m_hudUnitHeap.TryGetValue(unitType, out var made) ? BorrowHUDUnitSaved(made) ?? InitUnitType(unitType)?.Borrow() : null;

    /// <summary>
    /// A wrong return is logged and otherwise ignored. A piece that isn't in a filled list of this
    /// type is dropped without a message, so the type has to be the one it was borrowed with.
    /// </summary>
    public void RepayHUDUnit(Transform? unit, eHUDUnitType unitType)
    {
        if (unitType == eHUDUnitType.Undefine) return;
        if (!m_hudUnitHeap.TryGetValue(unitType, out var made)) Log.Error("Don't contain this type: " + (int)unitType);
        // A joke: "Your Majesty, what you returned to me is broken, I don't want it!"
        else if (unit == null) Log.Error("皇上，你还给臣妾的东西坏了，臣妾不要！");
        // "Your Majesty, you never took anything from here, so how can you return it!"
        else if (made.Count == 0) Log.Error("皇上，你根本就没从后宫要过东西啊，怎么还给臣妾！");
        else made.Find(saved => saved.unitRect == unit)?.Repay();
    }

    private void InitHudUnitHeap()
    {
        foreach (var unitType in m_hudUnitTypeList)
        {
            // The list comes first, because InitUnitType looks it up. Types without a template
            // keep an empty one, so borrowing them gives null rather than an error.
            m_hudUnitHeap.Add(unitType, []);
            for (var i = 0; i < HUDDefine.MAXUnitTypeNum; i++) InitUnitType(unitType);
        }
    }

    private static sHUDUnitSaved? BorrowHUDUnitSaved(List<sHUDUnitSaved> made) => made.Find(saved => !saved.isBeBorrow)?.Borrow();

    private sHUDUnitSaved? InitUnitType(eHUDUnitType unitType)
    {
        // Needs both the template and the canvas to put the clone on.
        if (m_hudUnitTypeLib.Of(unitType) is not { Node: { } node, Canvas: { } canvas } template) return null;
        var saved = InstantiateHUDUnit(node, canvas, m_hudUnitHeap[unitType]);
        CacheUnitTypeComponent(saved, template);
        return saved;
    }

    private static sHUDUnitSaved InstantiateHUDUnit(Transform template, Transform canvas, List<sHUDUnitSaved> made)
    {
        made.Add(new sHUDUnitSaved(EngineObject.Clone(template.GameObject, canvas)));
        return made[^1];
    }

    private static void CacheUnitTypeComponent(sHUDUnitSaved saved, sHUDUnitTypeLib.Template template)
    {
        // The components are looked up once per clone, so that displays needn't search on each
        // borrowing. Text and shadow share a path because they sit on the same object; a part the
        // template doesn't name stays null.
        saved.text = Part<Text>(template.Text);
        saved.gradientShadow = Part<TextGradientShadow>(template.Text);
        saved.image0 = Part<Image>(template.Image0);
        saved.image1 = Part<Image>(template.Image1);

        T? Part<T>(string? path) where T : class =>
            path == null ? null : (path == "" ? saved.unitRect : saved.unitRect.Find(path))?.GameObject.Get<T>();
    }
}
