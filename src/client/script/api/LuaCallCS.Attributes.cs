namespace Mirad;

/// <summary>Names and values of attributes as players read them.</summary>
public static partial class LuaCallCS
{
    /// <summary>The value of an attribute as text.</summary>
    public static string GetAttrStr(int attrId, int value) => Unbuilt.Report<string>();
}
