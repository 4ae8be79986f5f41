using Common;

namespace Mirad;

/// <summary>A pooled item cell with references to its parts.</summary>
public sealed class ItemPrefabInfo
{
    /// <summary>The optional marks: their names and the paths of their objects.</summary>
    private static readonly (string Name, string Child)[] s_marks =
    [
        ("itemTL", "ItemTL"), ("itemTLOut", "ItemTLOut"), ("Node_Equip", "Node_Equip"), ("Node_Suit", "Node_Suit"),
        ("Node_Frag", "Node_Frag"), ("Node_Rarity", "Node_Rarity"), ("Node_Sprite", "Node_Sprite"), ("LockImage", "LockImage"),
    ];

    private readonly Transform?[] _marks = new Transform?[s_marks.Length];

    public ItemPrefabInfo(GameObject cell)
    {
        itemObj = cell;
        itemTrans = (RectTransform)cell.Transform;
        image1 = Take<Image>("Image1");
        image2 = Take<RawImage>("Image2");
        image3 = Take<Image>("Image3");
        star = Take<Text>("Star");
        level = Take<Text>("Level");
        count = Take<Text>("Count");
        vfx = Part<RawImage>("vfx");
        vfxAniation = Part<RawImage>("vfx/saoguang");
        Clear();
        PooledLook.Remember(cell, UIManager.ItemTemplate);
        Disable();
    }

    public GameObject itemObj { get; }
    public RectTransform itemTrans { get; }

    /// <summary>The background, which receives touches.</summary>
    public Image? image1 { get; }

    /// <summary>The icon.</summary>
    public RawImage? image2 { get; }

    /// <summary>The frame, coloured by quality.</summary>
    public Image? image3 { get; }

    public RawImage? vfx { get; }
    public RawImage? vfxAniation { get; }
    public Text? star { get; }
    public Text? level { get; }
    public Text? count { get; }

    // The optional marks; null while the cell doesn't have one.
    public Transform? itemTL => GetNode("itemTL");
    public Transform? itemTLOut => GetNode("itemTLOut");
    public Transform? node_Equip => GetNode("Node_Equip");
    public Transform? node_Suit => GetNode("Node_Suit");
    public Transform? node_Frag => GetNode("Node_Frag");
    public Transform? node_Rarity => GetNode("Node_Rarity");
    public Transform? node_Sprite => GetNode("Node_Sprite");
    public Transform? lockImage => GetNode("LockImage");

    public Button? clickBtn => image1.OrNull()?.Get<Button>();
    public CanvasEventListener? clickListener => image1.OrNull()?.Get<CanvasEventListener>();

    /// <summary>True while the cell is in use.</summary>
    public bool isUsing { get; private set; }

    public Transform? ClickTransform => image1 == null ? null : image1.Transform;

    public void Enable()
    {
        isUsing = true;
        itemObj.SetActive(true);
        itemTrans.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Returns the cell to the pool and gives it back its first look.</summary>
    public void Disable()
    {
        isUsing = false;
        UIScene.RemovePictures(itemObj);
        PooledLook.Restore(itemObj);
        clickBtn.OrNull()?.Clicked.Clear();
        itemObj.SetActive(false);
        if (UIManager.uiPoolObjectTransofrm.OrNull() is { } pool) itemTrans.SetParent(pool, false);
    }

    /// <summary>An optional mark by its name; null if the cell doesn't have it yet.</summary>
    public Transform? GetNode(string? name)
    {
        var index = Array.FindIndex(s_marks, mark => mark.Name == name);
        if (index < 0) return null;
        if (_marks[index] == null) _marks[index] = itemTrans.Find(s_marks[index].Child);
        return _marks[index];
    }

    public void SetNode(string name, Transform node)
    {
        var index = Array.FindIndex(s_marks, mark => mark.Name == name);
        if (index < 0) return;
        _marks[index] = node;
        if (name != "Node_Frag" || node is not RectTransform rect) return;
        rect.AnchoredPosition = new Vector2(3, -3);
        rect.Get<Image>()?.SetNativeSize();
    }

    /// <summary>Shows a mark, and creates it from its template if the cell doesn't have it yet.</summary>
    public Transform? LoadItemNode(string name, string template, int sibling)
    {
        var node = GetNode(name);
        if (node == null)
        {
            if (UIManager.Instance.SyncLoadUIPrefab(template) is not { } made) return null;
            made.Name = name;
            node = made.Transform;
            node.SetParent(itemTrans, false);
            KivoUtils.Reset(node);
            node.SiblingIndex = sibling;
            if (node is RectTransform rect)
            {
                rect.AnchoredPosition = Vector2.Zero;
                rect.OffsetMin = rect.OffsetMax = Vector2.One;
            }
            SetNode(name, node);
        }
        node.GameObject.SetActive(true);
        return node;
    }

    public void SetLock(bool locked) => KivoUtils.SetActiveSelf(lockImage, locked);

    /// <summary>Shows an animated picture over the cell; an empty name removes it.</summary>
    public void SetVfx1(UIScene? panel, string? name) => LuaCallCS.SetVfx(panel, vfx, name);

    public void SetVfx2(UIScene? panel, string? name) => LuaCallCS.SetVfx(panel, vfxAniation, name);

    // The template may have samples in it, and scripts also release cells that they have made themselves.
    private void Clear()
    {
        foreach (var mark in s_marks) KivoUtils.SetActiveSelf(itemTrans.Find(mark.Child), false);
        ClearWidget(vfx);
        ClearWidget(vfxAniation);
        ClearWidget(star);
        ClearWidget(level);
        ClearWidget(count);
        if (count != null) count.Anchor = TextAnchor.LowerRight;
        itemObj.Get<ItemClassPrefab>()?.ClearTips();
        foreach (var listener in itemObj.GetAllInChildren<CanvasEventListener>(true)) EngineObject.DestroyNow(listener);
    }

    private T? Part<T>(string path) where T : Component => itemTrans.Find(path) is { } child ? child.Get<T>() : null;

    private T? Take<T>(string path) where T : Graphic
    {
        var part = Part<T>(path);
        if (part != null) part.GameObject.SetActive(true);
        return part;
    }

    private static void ClearWidget(Text? text)
    {
        if (text == null) return;
        text.Value = "";
        text.Enabled = true;
    }

    private static void ClearWidget(RawImage? effect)
    {
        if (effect == null) return;
        effect.Enabled = true;
        KivoUtils.SetActiveSelf(effect.GameObject, false);
    }
}
