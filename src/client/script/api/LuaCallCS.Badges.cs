/*
 * Hands out pooled item cells and marks widgets with badges, which are child objects known by
 * fixed names. A setter first looks for the child of that name and reuses it, and creates one only
 * when it is missing and wanted. New badges come from UIManager or, through Badge, as clones of
 * cached templates; Pin gives most of them their parent and corner. Switch toggles a child and
 * reports whether it exists, which tells the setters whether to create it. Renaming a badge
 * therefore breaks its reuse, and the calls pile up copies.
 */
namespace Mirad;

/// <summary>Pooled item cells, and the badges of widgets: dots, flags, frames and covers.</summary>
public static partial class LuaCallCS
{
    /// <summary>
    /// Pin uses these as anchor and pivot alike, with y growing upwards, so at offset 0 a badge's
    /// own corner lies exactly on the widget's corner.
    /// </summary>
    private static readonly Vector2 Middle = new(0.5f, 0.5f), TopLeftCorner = new(0, 1), TopRightCorner = new(1, 1);

    /// <summary>The position of hidden red dots.</summary>
    private static readonly Vector3 s_parkedDot = new(100001, 1, 1);

    /// <summary>
    /// Templates, loaded by Badge on first need. Only clones of them are attached to widgets.
    /// </summary>
    private static GameObject? redPointObject, redNumberObject, assembleFlagObject;

    /// <summary>Creates an item cell, centred in its parent.</summary>
    public static ItemPrefabInfo? GetItemPrefabInfo(Transform? parent)
    {
        if (parent == null) return null;
        var cell = UIManager.Instance.GetItemPrefabInfo(parent.GameObject);
        if (Rect(cell?.itemObj) is { } rect) rect.AnchorMin = rect.AnchorMax = Middle;
        return cell;
    }

    public static GameObject? GetItem(Transform? parent) => GetItemPrefabInfo(parent)?.itemObj;
    public static GameObject? GetItemWithName(Transform? parent) => parent == null ? null : UIManager.Instance.GetItemWithName(parent.GameObject);

    /// <summary>Returns a cell to the pool. Anything else is destroyed.</summary>
    public static void ReleaseItem(EngineObject? itemObj)
    {
        // UIManager's ReleaseItem returns false for an object that it doesn't take back; only then
        // is it destroyed here.
        if (itemObj is GameObject cell && cell != null && !UIManager.Instance.ReleaseItem(cell))
            EngineObject.Destroy(cell);
    }

    public static void ReleaseAllItemChild(EngineObject? parentObj)
    {
        var parent = GetTranformType(parentObj);
        // Runs backwards, because children leave the parent during the loop: going forwards,
        // removing child 0 would move child 1 into its place and skip it. A null parent starts at
        // -1, so nothing happens.
        for (var i = parent == null ? -1 : parent.ChildCount - 1; i >= 0; i--)
        {
            var cell = parent!.Child(i);
            if (!UIManager.Instance.ReleaseItem(cell.GameObject)) Discard(cell);
        }
    }

    public static void ReleaseAllItemWithNameChild(EngineObject? parentObj)
    {
        var parent = GetTranformType(parentObj);
        for (var i = parent == null ? -1 : parent.ChildCount - 1; i >= 0; i--)
            ReleaseItemWithName(parent!.Child(i).GameObject);
    }

    public static void ReleaseItemWithName(EngineObject? itemObj)
    {
        if (itemObj is GameObject cell && cell != null && !UIManager.Instance.ReleaseItemWithName(cell))
            Discard(cell.Transform);
    }

    // Detached immediately, so that the parent can be filled again in this frame.
    private static void Discard(Transform child)
    {
        child.SetParent(null);
        EngineObject.Destroy(child.GameObject);
    }

    /// <summary>Removes all badges from a cell.</summary>
    public static void ClearItem(EngineObject? item)
    {
        ReadOnlySpan<string> marks = ["ItemTL", "ItemTLOut", "Node_Equip", "Node_Suit", "Node_Frag", "Node_Rarity", "Node_Sprite", "vfx",
            "vfx/saoguang"];
        // The marks are only disabled, so setters such as SetItemTL can find them by name and
        // enable them again. Marks that the cell doesn't have are passed over.
        foreach (var mark in marks) Switch(Target(item, mark), false);
        // Labels are emptied but enabled, so the next user of the cell only has to write the text.
        foreach (var name in (ReadOnlySpan<string>)["Level", "Count"])
            if (TargetComponent<Text>(item, name) is { } label) (label.Value, label.Enabled) = ("", true);
    }

    /// <summary>The red dot in a widget's corner. A hidden one is moved away instead of disabled, which is cheaper.</summary>
    /// <param name="changeSprite">Uses the style of the main menu for a new dot.</param>
    public static GameObject? SetRedPoint(EngineObject? component, bool enable, float x = 0, float y = 0, bool changeSprite = false)
    {
        if (Rect(component, "redpoint") is { } dot)
        {
            // Hiding leaves the object active, so its active state alone doesn't tell whether the
            // dot is visible; IsRedPointShown checks the position as well.
            dot.AnchoredPosition3D = enable ? new(x, y, 0) : s_parkedDot;
            // Moving the dot back isn't enough if it has been deactivated elsewhere.
            if (enable) Switch(dot, true);
            return dot.GameObject;
        }
        // Hiding a dot that doesn't exist must not create one: the first test ends the condition
        // before Badge is called.
        if (!enable || Badge(ref redPointObject, "RedPoint", "redpoint", component, TopRightCorner, x, y) is not { } made)
            return null;
        // Only a dot made just now gets here. The style swaps pictures: the child is shown, and
        // the dot's own image is disabled.
        if (changeSprite)
        {
            Switch(made.Transform.Find("mainmenuRed"), true);
            if (made.Get<Image>() is { } image) image.Enabled = false;
        }
        return made;
    }

    /// <summary>
    /// Depends on SetRedPoint parking dots at this same constant; with different values, hidden
    /// dots would count as shown.
    /// </summary>
    internal static bool IsRedPointShown(RectTransform? dot) => IsActive(dot) && dot!.AnchoredPosition3D != s_parkedDot;

    /// <summary>The red dot with a number.</summary>
    public static GameObject? SetRedPointWithNum(EngineObject? uicomponent, string str, bool enable, float x = 0, float y = 0)
    {
        var dot = GetGameObjectType(Target(uicomponent, "rednumber"));
        // Unlike the plain dot, this one is really deactivated. The offsets apply only when it is
        // created; an existing one stays where it is.
        if (dot != null) dot.SetActive(enable);
        else if (enable) dot = Badge(ref redNumberObject, "rednumber", "rednumber", uicomponent, TopRightCorner, x, y);
        // The number is written even while hiding, so an existing dot never keeps an outdated one.
        if (dot != null) SetText(dot, "Text", str);
        return dot;
    }

    /// <summary>The flag for items with a multiplier.</summary>
    public static GameObject? SetMultyFlag(EngineObject? component, bool enable, string doubles, float x = 0, float y = 0)
    {
        var widget = GetTranformType(component);
        if (widget == null) return null;
        var flag = GetGameObjectType(widget.Find("doubleIcon"));
        if (enable)
        {
            if (flag == null)
            {
                flag = UIManager.Instance.SyncLoadUIPrefab("MultyFlag");
                if (flag == null) return null;
                // The prefab arrives under another name; without this one, the next call wouldn't
                // find the flag and would load a second.
                flag.Name = "doubleIcon";
            }
            // An existing flag is pinned again too, so new offsets take effect on each enabling
            // call.
            Pin(flag, widget, TopLeftCorner, x, y);
            SetText(flag, "Text", doubles);
        }
        if (flag != null) flag.SetActive(enable);
        return flag;
    }

    public static GameObject? SetDoubleIcon(EngineObject? component, bool enable, int doubles = 0, float x = 0, float y = 0) =>
        doubles == 1 ? null : SetMultyFlag(component, enable, String1("Award_Rate", doubles), x, y);

    /// <param name="mcount">Above 1, the flag has a richer style.</param>
    public static GameObject? SetMMultyFlag(EngineObject? component, bool enable, string doubles, int mcount, float x = 0, float y = 0)
    {
        var flag = SetMultyFlag(component, enable, doubles, x, y);
        // A hidden flag, or one without a picture, is returned before any material or sprite is
        // loaded.
        if (!enable || Target(flag, "Img") is not { } picture) return flag;
        Switch(picture, true);
        ChangeSpriteMaterial(picture, "UI/Atlas/Atlas27/Atlas27Mat");
        SetImageSprite(picture, "", mcount > 1 ? "Atlas27/27_bb_tipsDiBan003" : "Atlas27/27_bb_tipsDiBan001");
        return flag;
    }

    public static GameObject? SetAssembleFlag(object? component)
    {
        var widget = component as EngineObject;
        var flag = GetGameObjectType(Target(widget, "AssembleFlag"));
        // A new flag sticks out of the corner by 3 units to the left and 3 upwards; an existing
        // one is only activated.
        if (flag == null)
            return Badge(ref assembleFlagObject, "AssembleFlag", "AssembleFlag", widget, TopLeftCorner, -3, 3);
        flag.SetActive(true);
        return flag;
    }

    /// <summary>Sets the badge of an item cell: below 0 the one in its corner, above 0 the one that covers it, 0 none.</summary>
    public static void SetItemTL(EngineObject? parent, float state, float x = 0, float y = 0)
    {
        var cell = GetTranformType(parent);
        if (cell == null) return;
        // The badges exclude each other: -1 hides the covering one, 1 hides the one in the corner,
        // and 0 hides both.
        if (state >= 0) Switch(cell.Find("ItemTL"), false);
        if (state <= 0) Switch(cell.Find("ItemTLOut"), false);
        if (state < 0 && !Switch(cell.Find("ItemTL"), true)) NewMark("ItemTL", cell, TopRightCorner, x, y);
        // NaN fails every comparison above and would otherwise get the covering badge, so it is
        // excluded here and changes nothing.
        if (state <= 0 || float.IsNaN(state)) return;
        // A new cover is first pinned to the middle, then stretched over the cell with a margin of
        // 4 on each side: a cell of 100 by 100 gets a cover of 92 by 92.
        if (!Switch(cell.Find("ItemTLOut"), true) && NewMark("ItemTLOut", cell, Middle, 0, 0) is { } mark)
        {
            (mark.AnchorMin, mark.AnchorMax) = (Vector2.Zero, Vector2.One);
            (mark.OffsetMin, mark.OffsetMax) = (new(4, 4), new(-4, -4));
        }
        SetText(cell, "ItemTLOut/Text", GetStringByName("Yingqin_text56"));
    }

    private static RectTransform? NewMark(string template, Transform cell, Vector2 corner, float x, float y)
    {
        var mark = UIManager.Instance.SyncLoadUIPrefab(template);
        if (mark == null) return null;
        // The child's name equals the template's, which is what SetItemTL searches for.
        mark.Name = template;
        Pin(mark, cell, corner, x, y);
        mark.SetActive(true);
        return mark.Transform as RectTransform;
    }

    /// <summary>The badge of a VIP level over a widget; level 0 removes it.</summary>
    /// <param name="v">Writes "V3" instead of "VIP3".</param>
    public static void SetVipBgDisplay(UIScene? uiscene, Transform? transform, short vipLv = 0, bool v = false)
    {
        if (uiscene == null || transform == null) return;
        const string name = "VipLvPre";
        // Level 0 only disables the badge, so a later level can reuse it. For other levels, the
        // result tells whether one must be made.
        var exists = Switch(transform.Find(name), vipLv != 0);
        if (vipLv == 0) return;
        if (!exists)
        {
            var made = UIManager.Instance.GetVipBgInstance(transform.GameObject);
            if (made == null) return;
            // The lookup by name just below relies on this, as do later calls.
            made.Name = name;
        }
        // The widget must be a RectTransform, or the cast throws. Its size is copied on each call,
        // so the badge follows a widget that has been resized.
        var (badge, label, size) = (Rect(transform, name)!, Rect(transform, name + "/Text"), ((RectTransform)transform).SizeDelta);
        (badge.SizeDelta, badge.AnchoredPosition) = (size, Vector2.Zero);
        if (badge.GameObject.Get<Image>() is { } picture)
        {
            picture.Enabled = true;
            uiscene.SetImageSprite(picture, GetVipBgPicPath(vipLv), false, true);
        }
        if (label == null) return;
        // The label has a minimum size, so that small widgets don't squeeze the text: 40 by 40
        // becomes 48 by 40.
        label.SizeDelta = new(Math.Max(size.x, 48), Math.Max(size.y, 28));
        // The gradient needs two colours; with fewer, both ends are white.
        var (top, bottom) = GetVipBgColor(vipLv) is [var upper, var lower, ..] ? (ColorOf(upper), ColorOf(lower)) : (Color.White, Color.White);
        TrySetTextGradientShadowColor(label, top, bottom);
        SetText(label, "", (v ? "V" : "VIP") + vipLv);
    }

    /// <summary>
    /// Converts channels from 0–255 to 0–1, so [255, 51, 0] becomes (1, 0.2, 0). The list needs at
    /// least three numbers.
    /// </summary>
    private static Color ColorOf(List<int> parts) => new(parts[0] / 255f, parts[1] / 255f, parts[2] / 255f);

    /// <summary>Shows or hides a dark overlay over a widget.</summary>
    public static void SetCover(EngineObject? obj, bool show, float alpha)
    {
        var widget = Rect(obj);
        if (widget == null) return;
        // An existing cover is only toggled, so alpha counts just for a new one. If there is none
        // and none is wanted, nothing is created.
        if (Switch(widget.Find("Cover"), show) || !show) return;
        var cover = new GameObject("Cover", typeof(RectTransform), typeof(Image)) { Layer = widget.GameObject.Layer };
        Pin(cover, widget, Middle, 0, 0);
        var place = (RectTransform)cover.Transform;
        (place.AnchorMin, place.AnchorMax, place.SizeDelta) = (Vector2.Zero, Vector2.One, widget.SizeDelta);
        // The cover takes no hits, so the widget beneath can still be pressed.
        var picture = cover.Get<Image>()!;
        (picture.Color, picture.TakesHits) = (new Color(0, 0, 0, alpha), false);
        SpriteLoader.SetSprite(picture, "UI/Atlas/UniversalTextures/ZJ-tilidi");
    }

    /// <summary>Replaces the material of an image; an empty path resets it to the default.</summary>
    public static void ChangeSpriteMaterial(EngineObject? obj, string materialPath)
    {
        var image = TargetComponent<Image>(obj);
        if (image == null) return;
        var use = image.GameObject.GetOrAdd<AssetUse>();
        // Recorded before loading, because a download may finish after another material has been
        // requested. An empty path is recorded too, so a reset also cancels the effect of a
        // pending download.
        use.RequestedPath = materialPath;
        if (materialPath.Length == 0)
            (image.Material, use.Entry) = (null, null);
        else if (!DownLoadAssetHelper.NeedsDownload(ResourcesUtils.GetAssetFullPath(materialPath, AssetsUtils.m_extMat), Arrive)
            && ResourcesManager.sharedInstance.SyncLoadAsset(materialPath, AssetsUtils.m_extMat, out var entry) is { } asset)
            (image.Material, use.Entry) = (asset as Material, entry);

        void Arrive()
        {
            // Runs the whole method again once the file is there, but only if this path is still
            // the latest request; a late arrival must not replace a newer material.
            if (use != null && use.RequestedPath == materialPath) ChangeSpriteMaterial(image, materialPath);
        }
    }

    public static void SetGraphicGrey(Graphic? graphic) => Common.KivoUtils.SetGraphicGrey(graphic);
    public static void SetGraphicNormal(Graphic? graphic) => Common.KivoUtils.SetGraphicNormal(graphic);

    public static void SetGrey(EngineObject? obj, string path, bool grey = true)
    {
        var graphic = TargetComponent<Graphic>(obj, path);
        if (graphic == null) return;
        if (grey) SetGraphicGrey(graphic);
        else SetGraphicNormal(graphic);
    }

    /// <summary>A copy of a cached template, in a corner of a widget.</summary>
    private static GameObject? Badge(ref GameObject? template, string templateName, string name, EngineObject? component, Vector2 corner, float x,
        float y)
    {
        var widget = GetTranformType(component);
        if (widget == null) return null;
        // The reference points to the caller's static field, so the loaded template is kept for
        // later badges. After a failed load the field stays null, and the next call tries again.
        if (template == null) template = UIManager.Instance.SyncLoadUIPrefab(templateName);
        if (template == null) return null;
        var badge = EngineObject.Clone(template);
        badge.Name = name;
        Pin(badge, widget, corner, x, y);
        badge.SetActive(true);
        return badge;
    }

    private static void Pin(GameObject badge, Transform widget, Vector2 corner, float x, float y)
    {
        // With false, the badge keeps its local values instead of its place in the world; the
        // scale is then reset, so that only the parent's scaling applies.
        badge.Transform.SetParent(widget, false);
        badge.Transform.LocalScale = Vector3.One;
        // An object without a RectTransform gets only the parent and the scale.
        if (badge.Transform is not RectTransform place) return;
        badge.GetOrAdd<LayoutElement>().Ignore = true; // It is no row of a list that it marks.
        // With the same point for all three, offsets count from corner to corner: (-3, 3) at the
        // top left moves the badge out to the left and up.
        place.AnchorMin = place.AnchorMax = place.Pivot = corner;
        place.AnchoredPosition3D = new(x, y, 0);
    }

    /// <returns>True if the object exists.</returns>
    private static bool Switch(Transform? target, bool active)
    {
        if (target == null) return false;
        SwitchSelf(target.GameObject, active);
        return true;
    }
}
