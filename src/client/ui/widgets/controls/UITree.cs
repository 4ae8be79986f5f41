using Common;

namespace Mirad;

/// <summary>The position of the headers below an opened one.</summary>
public enum UITreeAligment
{
    /// <summary>At the lower edge of the group.</summary>
    TopBottom = 0,

    /// <summary>Directly below the opened entries.</summary>
    Heel = 1,
}

/// <summary>A menu with two levels, created from names. The first level is an accordion.</summary>
public sealed class UITree
{
    /// <summary>An entry of the first level.</summary>
    public sealed class UITreeData(string name, string? spritePath)
    {
        public string name = name;

        /// <summary>Null for no icon.</summary>
        public string? spritePath = spritePath;

        public readonly List<string> childNameList = [];

        public void Add(string childName) => childNameList.Add(childName);
    }

    private const string Template = "UITree", Entries = "View/Group", Face = "Background/Checkmark/";
    private const float SlideSpeed = 45;

    /// <summary>The delay until the layout of a new tree is complete, in seconds.</summary>
    private const float SelectionDelay = 0.2f;

    private readonly List<UITreeData> m_data = [];
    private ToggleGroupEx? m_ToggleGroupEx;
    private RectTransform? viewTrans;
    private float firstItemHight, secondItemHight;
    private int firstItemCount;

    public GameObject? objPrefab { get; private set; }

    public float TreeWidth { get; private set; }

    /// <summary>-1 until an entry was opened or closed.</summary>
    public float TreeHight { get; private set; } = -1;

    public UITreeData NewUITreeData(string name, string? spritePath = null)
    {
        m_data.Add(new UITreeData(name, spritePath));
        return m_data[^1];
    }

    /// <param name="callback">Called with the entry from 0, its item from 1 (0 for the entry itself), and true if it was selected.</param>
    /// <param name="template">The template of the tree; defaults to the game's own.</param>
    public void CreateUITree(Transform parant, Action<int, int, bool>? callback, GameObject? template = null,
        UITreeAligment aligment = UITreeAligment.TopBottom)
    {
        objPrefab = template != null ? template : UIManager.Instance.SyncLoadUIPrefab(Template);
        if (objPrefab == null || objPrefab.Transform.Find("Item") is not RectTransform header) return;
        objPrefab.Transform.SetParent(parant, false);
        (objPrefab.Transform.LocalScale, objPrefab.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        m_ToggleGroupEx = objPrefab.GetOrAdd<ToggleGroupEx>();
        (m_ToggleGroupEx.Speed, m_ToggleGroupEx.NodeAligment, m_ToggleGroupEx.CellSize) = (SlideSpeed, aligment, header.SizeDelta);
        m_ToggleGroupEx.EntryChosen = callback;
        Prepare(header);
        for (var i = 0; i < m_data.Count; i++) AddEntry(header, i);
        (viewTrans, firstItemCount) = (m_ToggleGroupEx.RectTransform, m_data.Count);
        RegisterStateChange();
    }

    public void CreateUITreeLua(Transform parant, LuaFunction? luaCallBack, GameObject? template = null, int aligment = 0) =>
        CreateUITree(parant, (entry, item, on) => luaCallBack?.Tell(entry, item, on), template, (UITreeAligment)aligment);

    public void RegisterStateChange() => m_ToggleGroupEx.OrNull()?.RegisterStateChange(OnEntryChanged);

    /// <summary>Opens entry i, from 0, and selects its item j, from 1, after a short delay.</summary>
    public void SelToggleStatet(int i, int j) => KivoUtils.WaitDo(() => Select(i, j), SelectionDelay);

    private void Select(int entry, int item)
    {
        if (m_ToggleGroupEx == null) return;
        m_ToggleGroupEx.ResetToggleState(entry);
        LuaCallCS.SetToggleOn(m_ToggleGroupEx.Transform.Find($"{entry}/{Entries}/{item}"), true);
        if (entry >= 0 && entry < m_data.Count) Resize(m_data[entry].childNameList.Count);
    }

    private void Prepare(RectTransform header)
    {
        header.GameObject.SetActive(false);
        (TreeWidth, firstItemHight) = (header.SizeDelta.x, header.SizeDelta.y);
        var part = header.GetOrAdd<ToggleGroupExItem>();
        part.m_childView = header.Find("View") as RectTransform;
        part.m_childToggleGroup = LuaCallCS.GetToggleGroup(header, Entries);
        secondItemHight = header.Find(Entries)?.Get<GridLayoutGroup>()?.CellSize.y ?? 0;
    }

    private void AddEntry(Transform template, int index)
    {
        var data = m_data[index];
        var entry = AddNamed(template, index, data.name);
        if (LuaCallCS.GetImage(entry, Face + "Image", data.spritePath != null) is { } icon && data.spritePath != null)
        {
            SpriteLoader.SetSprite(icon, data.spritePath);
            icon.SetNativeSize();
        }
        LuaCallCS.SetActive(entry, Entries, false);
        if (LuaCallCS.GetChild(entry, Entries + "/Item", false) is not { } itemTemplate) return;
        foreach (var (i, name) in data.childNameList.Index())
            AddNamed(itemTemplate, i + 1, name).Get<Toggle>()?.Changed.Add(on => NotifySelection(index, i + 1, on));
    }

    private static GameObject AddNamed(Transform template, int number, string label)
    {
        var copy = LuaCallCS.CreateGameObject(template.Parent, template)!;
        copy.Name = number.ToString();
        copy.Transform.Write(Face + "Label", label);
        return copy;
    }

    private void OnEntryChanged(Toggle toggle, bool on)
    {
        if (toggle == null || !int.TryParse(toggle.Name, out var index)) return;
        LuaCallCS.SetLocalScale(toggle.Transform.Find(Face + "State"), 1, on ? 1 : -1, 1);
        NotifySelection(index, 0, on);
        Resize(on && index < m_data.Count ? m_data[index].childNameList.Count : 0);
    }

    private void NotifySelection(int entry, int item, bool on) => m_ToggleGroupEx.OrNull()?.EntryChosen?.Invoke(entry, item, on);

    private void Resize(int secondItemCount)
    {
        TreeHight = firstItemCount * firstItemHight + secondItemCount * secondItemHight;
        if (viewTrans != null) viewTrans.SizeDelta = new Vector2(TreeWidth, TreeHight);
    }
}
