/*
 * Builds the XML of a map from strings, in the form that ObjectSerializer reads. The small helpers
 * write single fields, and Element wraps them in an object with a place, a box and one component;
 * Sender, Rule and Barrier are ready-made elements. Nothing is escaped, so names and values must
 * already be fit for XML.
 */
namespace Mirad.Tests;

/// <summary>Pieces of a map's file.</summary>
internal static class MapText
{
    /// <summary>
    /// The object stands at height 0 without rotation, and size is the box's x, y and z. The
    /// component names an assembly "Elsewhere", so the reader has to find the type by its name and
    /// not by the assembly.
    /// </summary>
    public static string Element(string type, string name, float x, float z, string fields, string size = "2,4,2") => $"""
        <Object type="Object" name="{name}">
          <component type="Transform" valueType="Place" value="{x},0,{z},0,0,0,1"/>
          <component type="BoxCollider" valueType="Box" value="True,0,0,0,{size}"/>
          <component type="Component" valueType="MapElement.{type}, Elsewhere, Version=1.0.0.0">{fields}</component>
        </Object>
        """;

    /// <summary>
    /// The argument's type picks the overload and with it the valueType: 7 is written as Int32, 7f
    /// as Single.
    /// </summary>
    public static string Number(string name, int value) => $"""<{name} type="Atom" valueType="System.Int32" value="{value}"/>""";

    public static string Number(string name, float value) => $"""<{name} type="Atom" valueType="System.Single" value="{value}"/>""";

    public static string Word(string name, string value) => $"""<{name} type="String" valueType="System.String" value="{value}"/>""";

    public static string Point(string name, float x, float y, float z) =>
        $"""<{name} type="NonAton" valueType="Vector3">{Number("x", x)}{Number("y", y)}{Number("z", z)}</{name}>""";

    /// <summary>A trigger that sends a message when the player comes in.</summary>
    public static string Sender(int id, float x, float z, string message, params string[] values) =>
        Element("Trigger", $"Trigger{id}", x, z, Number("m_id", id) + Word("m_inMessageId", message) + Texts("m_inArgs", values));

    /// <summary>
    /// The count is taken from the values, so it agrees with the items; with no values the list is
    /// empty and its count 0.
    /// </summary>
    public static string Texts(string name, params string[] values) =>
        $"""<{name} type="List" valueType="System.Collections.Generic.List`1[System.String]" count="{values.Length}">"""
        + string.Concat(values.Select(value => $"""<item type="String" valueType="System.String" value="{value}"/>""")) + $"</{name}>";

    /// <summary>A rule of the map about the player.</summary>
    public static string Rule(string type, string active, string param) => Element("AITrigger", "Rules", 0, 0, $"""
        <m_data type="List" valueType="System.Collections.Generic.List`1[MapElement.AITriggerData]">
          <item type="NonAton" valueType="MapElement.AITriggerData">
            <type type="Enum" valueType="MapElement.EAITriggerType" value="{type}"/>{Word("active", active)}{Word("param", param)}
          </item>
        </m_data>
        """);

    /// <summary>
    /// The barrier's id is what a trigger lists in m_inArgs to switch it.
    /// </summary>
    public static string Barrier(int id, float x, float z) => Element("DynamicBlocker", $"Barrier{id}", x, z, Number("m_id", id) + """
        <m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="Circle"/>
        """);
}
