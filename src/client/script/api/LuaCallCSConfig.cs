namespace Mirad;

/// <summary>Settings of the interface that scripts may change.</summary>
public static partial class LuaCallCSConfig
{
    public static string DefaultUIButtonClickSound = "Sounds/UI/ui_normal_click";
    public static string DefaultUIToggleClickSound = "Sounds/UI/ui_normal_click";
    public static string DefaultUIDropdownClickSound = "Sounds/UI/ui_normal_click";
}
