namespace Mirad;

/// <summary>A bar of tabs. The selected button has one style, the others another, and a script function gets the selection.</summary>
public sealed class SwitchPageGroup : Behaviour
{
    private readonly record struct GroupInfo(int pageIndex, Image? image, Text? text, Shadow? outLine, Button button, LuaFunction? luaFunction);

    private readonly List<GroupInfo> buttonGroups = [];
    private LuaFunction? switchFunction;

    /// <summary>The styles of the selected tab and of the others.</summary>
    public Sprite? onLightSprite, offLightSprite;
    public Color onLightTextColor, offLightTextColor;
    public Color onLightTextOutlineColor, offLightTextOutlineColor;

    /// <summary>Reads the two styles from the first two children.</summary>
    public void InitWithDefaultChild()
    {
        if (Transform.ChildCount < 2) Log.Error("child count need >= 2");
        else InitWithChild(Transform.Child(0), Transform.Child(1));
    }

    public void InitWithChild(Transform? on, Transform? off)
    {
        if (on == null || off == null) return;
        ReadStyle(on, ref onLightSprite, ref onLightTextColor, ref onLightTextOutlineColor);
        ReadStyle(off, ref offLightSprite, ref offLightTextColor, ref offLightTextOutlineColor);
    }

    /// <summary>Binds the children, and a function that gets the index of the selected one.</summary>
    public void DefaulBindButtons(LuaFunction? function, int index = 0, int count = 0)
    {
        switchFunction = function;
        BindStyle(index, count);
    }

    /// <param name="index">The tab to select; negative for none.</param>
    /// <param name="count">How many of the children are tabs; 0 means all.</param>
    public void BindStyle(int index = 0, int count = 0)
    {
        count = count == 0 ? Transform.ChildCount : Math.Min(count, Transform.ChildCount);
        for (var i = 0; i < count; i++) BindButton(Transform.Child(i), i);
        if (index >= 0) SwitchPach(index);
    }

    public void BindButton(Transform? buttonTrans, int index) => BindButton(buttonTrans, index, null);

    /// <param name="luaf">Called after each click on this tab.</param>
    public void BindButton(Transform? buttonTrans, int index, LuaFunction? luaf)
    {
        if (buttonTrans == null || buttonTrans.Get<Button>() is not { } button) return;
        button.Clicked.Add(() =>
        {
            SwitchPach(index);
            // The function for all tabs may have cleared them.
            if (buttonGroups.Exists(tab => tab.luaFunction == luaf)) luaf?.Tell();
        });
        buttonGroups.Add(new GroupInfo(index, button.Get<Image>(), LabelOf(buttonTrans), OutlineOf(buttonTrans), button, luaf));
    }

    public void BindFunction(LuaFunction? function)
    {
        switchFunction?.Dispose();
        switchFunction = function;
    }

    public void SwitchPach(int index)
    {
        foreach (var tab in buttonGroups)
        {
            if (tab.button == null || !tab.button.Interactable || tab.image == null) continue;
            var chosen = tab.pageIndex == index;
            tab.image.Sprite = chosen ? onLightSprite : offLightSprite;
            if (tab.text != null) tab.text.Color = chosen ? onLightTextColor : offLightTextColor;
            if (tab.outLine != null) tab.outLine.Color = chosen ? onLightTextOutlineColor : offLightTextOutlineColor;
        }
        switchFunction?.TellNumber(index);
    }

    public void Clear()
    {
        foreach (var tab in buttonGroups)
        {
            tab.button.Clicked.Clear();
            tab.luaFunction?.Dispose();
        }
        buttonGroups.Clear();
        BindFunction(null);
    }

    protected override void OnDestroyed() => BindFunction(null);

    protected override void OnReleased() => buttonGroups.Clear();

    private static void ReadStyle(Transform model, ref Sprite? sprite, ref Color text, ref Color outline)
    {
        if (model.Get<Image>() is { } image) sprite = image.Sprite;
        text = LabelOf(model)?.Color ?? text;
        outline = OutlineOf(model)?.Color ?? outline;
    }

    // The tabs that serve as templates are often inactive, so inactive labels are searched too.
    private static Text? LabelOf(Transform tab) => tab.GetInChildren<Text>() ?? tab.GetInChildren<Text>(true);

    private static Shadow? OutlineOf(Transform tab) => (Shadow?)tab.Find("Text")?.Get<TextOutLine>() ?? tab.GetInChildren<Outline>(true);
}
