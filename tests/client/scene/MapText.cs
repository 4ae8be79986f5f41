namespace Mirad.Tests;

/// <summary>Pieces of a map's file.</summary>
static class MapText
{
    public static string Element(string type, string name, float x, float z, string fields, string size = "2,4,2") => $"""
        <Object type="Object" name="{name}">
          <component type="Transform" valueType="Place" value="{x},0,{z},0,0,0,1"/>
          <component type="BoxCollider" valueType="Box" value="True,0,0,0,{size}"/>
          <component type="Component" valueType="MapElement.{type}, Elsewhere, Version=1.0.0.0">{fields}</component>
        </Object>
        """;

    public static string Number(string name, int value) => $"""<{name} type="Atom" valueType="System.Int32" value="{value}"/>""";

    public static string Texts(string name, params string[] values) =>
        $"""<{name} type="List" valueType="System.Collections.Generic.List`1[System.String]" count="{values.Length}">"""
        + string.Concat(values.Select(value => $"""<item type="String" valueType="System.String" value="{value}"/>""")) + $"</{name}>";

    public static string Barrier(int id, float x, float z) => Element("DynamicBlocker", $"Barrier{id}", x, z, Number("m_id", id) + """
        <m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="Circle"/>
        """);
}
