using Common;

namespace Mirad;

/// <summary>Fills an item cell from the table of items, and can show the item's tip when the cell is pressed.</summary>
public sealed class ItemClassPrefab : Behaviour
{
    private const int LargestPlainCount = 99999, CountUnit = 10000;
    private const float StarSize = 12;
    private const string Ground = "Image1", Icon = "Image2", Frame = "Image3", Stars = "StarGrid", Fragment = "RawImage";
    private const string TipPanel = "TipsDownUp", TipScript = "ui/TipPanel/TipsDownUp.lua";

    private int m_id;

    /// <param name="equipLevel">Shown in place of the count. When both are 0 the texts stay as they are.</param>
    public void SetData(int id, int equipLevel = 0, int itemCount = 0, bool grey = false)
    {
        m_id = id;
        if (ItemData.Get(id) is not { } item)
        {
            Log.Error("配置档有问题");
            return;
        }
        if (equipLevel != 0) Write("+" + equipLevel, "");
        else if (itemCount != 0) Write("", itemCount > LargestPlainCount ? LuaCallCS.String1("itemcount_count", itemCount / CountUnit) : $"{itemCount}");
        TextureLoader.SetTexture(Part<RawImage>(Icon), LuaCallCS.GetItemIconPath(id));
        SpriteLoader.SetSprite(Part<Image>(Frame), "UniversalTextures/TY_Pinzhi" + item.Character);
        SpriteLoader.SetSprite(Part<Image>(Ground), "UniversalTextures/TY_pinitem" + item.Character);
        foreach (var picture in (ReadOnlySpan<string>)[Icon, Frame, Ground]) LuaCallCS.SetGrey(this, picture, grey);
        LuaCallCS.SetActive(this, Fragment, IsFragment(item));
        GameObject.SetActive(true);
    }

    public void ShowStar(int stars)
    {
        if (LuaCallCS.GetChild(this, Stars, stars >= 1) is RectTransform row && stars >= 1)
            (row.SizeDelta, row.LocalScale) = (new Vector2(stars, 1) * StarSize, Vector3.One);
    }

    public void SetStarSize(float size) => LuaCallCS.SetLocalScale(Transform.Find(Stars), size, size, size);

    public void SetFlagSize(float size) => LuaCallCS.SetLocalScale(Transform.Find(Fragment), size, size, size);

    public void ApplyTips() => OnPress(_ => ShowTip());

    public void ClearTips() => OnPress(null);

    public void Hide() => GameObject.SetActive(false);

    public void Reset() => ShowStar(0);

    protected override void OnCreated() => Reset();

    private static bool IsFragment(ItemData item) => item.ItemType is 4 or 6 or 11 or 14;

    private T? Part<T>(string name) where T : Component => Transform.Find(name)?.Get<T>();

    private void Write(string level, string count)
    {
        LuaCallCS.SetText(Part<Text>("Level"), level);
        LuaCallCS.SetText(Part<Text>("Count"), count);
    }

    // The frame lies over the ground, which takes the clicks of a cell without a tip.
    private void OnPress(CanvasEventListener.VoidDelegate? action)
    {
        if (Part<Image>(Frame) is not { } frame) return;
        frame.TakesHits = action is not null;
        CanvasEventListener.Get(frame.GameObject).onDown = action;
    }

    private void ShowTip()
    {
        var panel = UIManager.Instance.FindUISceneByNameInLua(TipPanel) ?? UIManager.Instance.OpenSceneInLua(TipPanel, TipScript);
        if (panel == null) return;
        panel.SetActive(true);
        using var refresh = panel.GetLuaTable()?["Refresh"] as LuaFunction;
        refresh?.CallWithOO_V(m_id, GameObject);
    }
}
