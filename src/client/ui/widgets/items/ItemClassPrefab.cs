/*
 * Shows an item's icon, quality pictures, level or count, and stars in a cell whose children are
 * looked up by name at each use. SetData stores the id and fills the cell; ApplyTips makes the
 * frame react to a press, and ShowTip then passes the stored id to the tooltip's script. Stars are
 * set separately through ShowStar, which may run before OnCreated.
 */
using Common;

namespace Mirad;

/// <summary>Fills an item cell from the item table, and can show the item's tooltip when the cell is tapped.</summary>
public sealed class ItemClassPrefab : Behaviour
{
    private const int MaxFullCount = 99999, CountUnit = 10000;
    private const float StarSize = 12;
    private const string TipPanel = "TipsDownUp", TipScript = "ui/TipPanel/TipsDownUp.lua";

    private int m_id;
    /// <summary>
    /// Keeps OnCreated from hiding stars that were set before it ran.
    /// </summary>
    private bool _hasSetStars;

    // Found when they are needed, because a cell is often filled before it is active.
    private Text? levelText => Part<Text>("Level");
    private Text? countText => Part<Text>("Count");
    private Image? pzdimage => Part<Image>("Image1");
    private RawImage? iconimage => Part<RawImage>("Image2");
    private Image? pzkimage => Part<Image>("Image3");
    private RectTransform? starTrans => Transform.Find("StarGrid") as RectTransform;
    private GameObject? fragmentObj => LuaCallCS.GetChildObject(this, "RawImage");

    /// <param name="equipLevel">Shown instead of the count. If both are 0, the texts aren't changed.</param>
    public void SetData(int id, int equipLevel = 0, int itemCount = 0, bool grey = false)
    {
        // Stored before the lookup, so an unknown id still replaces the old one, while the cell's
        // look and active state stay as they were.
        m_id = id;
        if (ItemData.Get(id) is not { } item)
        {
            Log.Error($"配置档有问题: {id}"); // "Error in the configuration"
            return;
        }
        // A level wins over a count, and writing one empties the other. 99999 is written in full;
        // 123456 goes through the text "itemcount_count" as 12, because the division drops the
        // rest.
        if (equipLevel != 0) Write("+" + equipLevel, "");
        else if (itemCount != 0)
            Write("", itemCount > MaxFullCount ? LuaCallCS.String1("itemcount_count", itemCount / CountUnit) : $"{itemCount}");
        TextureLoader.SetTexture(iconimage, LuaCallCS.GetItemIconPath(id));
        SpriteLoader.SetSprite(pzkimage, "UniversalTextures/TY_Pinzhi" + item.Character);
        SpriteLoader.SetSprite(pzdimage, "UniversalTextures/TY_pinitem" + item.Character);
        foreach (var picture in (ReadOnlySpan<Graphic?>)[iconimage, pzkimage, pzdimage])
            LuaCallCS.SetGrey(picture, "", grey);
        LuaCallCS.SetActive(fragmentObj, IsFragment(item));
        GameObject.SetActive(true);
    }

    public void ShowStar(int stars)
    {
        _hasSetStars = true;
        LuaCallCS.SetActive(starTrans, stars >= 1);
        // Three stars give a row of 36 by 12. The scale returns to 1 here, so SetStarSize only
        // lasts if it is called after this.
        if (stars >= 1 && starTrans.OrNull() is { } row)
            (row.SizeDelta, row.LocalScale) = (new Vector2(stars, 1) * StarSize, Vector3.One);
    }

    public void SetStarSize(float size) => LuaCallCS.SetLocalScale(starTrans, size, size, size);

    public void SetFlagSize(float size) => LuaCallCS.SetLocalScale(fragmentObj, size, size, size);

    public void ApplyTips() => OnPress(_ => ShowTip());

    public void ClearTips() => OnPress(null);

    public void Hide() => GameObject.SetActive(false);

    public void Reset() => ShowStar(0);

    protected override void OnCreated()
    {
        if (!_hasSetStars) Reset();
    }

    private static bool IsFragment(ItemData item) => item.ItemType is 4 or 6 or 11 or 14;

    private T? Part<T>(string name) where T : Component => Transform.Find(name)?.Get<T>();

    private void Write(string level, string count)
    {
        LuaCallCS.SetText(levelText, level);
        LuaCallCS.SetText(countText, count);
    }

    // The frame covers the background, which handles the clicks of a cell without a tooltip.
    private void OnPress(CanvasEventListener.VoidDelegate? action)
    {
        // Without a frame there is nothing to press, so the call has no effect.
        if (pzkimage.OrNull() is not { } frame) return;
        frame.TakesHits = action is not null;
        // Assigned rather than added, so repeated ApplyTips calls leave one handler, and null
        // removes it.
        CanvasEventListener.Get(frame.GameObject).onDown = action;
    }

    private void ShowTip()
    {
        // Reuses the panel if it is found, and opens it with its script otherwise.
        var panel = UIManager.Instance.FindUISceneByNameInLua(TipPanel) ?? UIManager.Instance.OpenSceneInLua(TipPanel, TipScript);
        if (panel == null) return;
        panel.SetActive(true);
        // The reference to the script function is released after the call.
        using var refresh = panel.GetLuaTable()?["Refresh"] as LuaFunction;
        // The id is read at the press, so a refilled cell shows its current item without another
        // ApplyTips.
        refresh?.Tell(m_id, GameObject);
    }
}
