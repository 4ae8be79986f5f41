using Xunit;

namespace Mirad.Tests;

/// <summary>
/// A panel with one widget of each kind, for scripts to work on. tell(...) reports values of any kind: numbers rounded to hundredths,
/// objects by their names, vectors and colours by their components. shown(path, ...) reports which children are active.
/// </summary>
public abstract class ScriptWidgetTest : WidgetTest
{
    private const string Widgets = """
        <Node name="Row" xy="-400 200">
          <Node name="A" scale="2"><Node name="Deep" active="0"/></Node><Node name="B" active="0"/><Node name="C" xy="5 7"/>
        </Node>
        <Button name="Go" xy="-400 0" wh="120 60" sprite="Atlas00/panel"><Text color="red"><c.Outline color="blue"/></Text></Button>
        <Toggle name="Check" xy="-400 -200"/><Slider name="Bar" xy="-200 -200"/><InputField name="Field" xy="200 -200"/>
        <Dropdown name="Choice" xy="0 -200" caption="@Choice/Text"><Text/></Dropdown>
        <Image name="Picture" wh="80 60" hit="1"><Text xy="0 3"/></Image><Raw name="Icon" xy="200 0"/>
        <Scroll name="List" xy="400 0" wh="100 200"><Node name="Content" a="t" pivot="0.5 1" wh="100 500"/></Scroll>
        """;

    private const string Helpers = """
        new = LuaStructInit
        local function number(value) return (("%g"):format(math.floor(value * 100 + 0.5) / 100)) end
        local function name(value) return ctype 'EngineObject':IsInstanceOfType(value) and value.Name or tostring(value) end
        local words = { number = number, userdata = name }
        local function word(value) return (words[type(value)] or tostring)(value) end
        function tell(...)
          local words = table.pack(...)
          for i = 1, words.n do words[i] = word(words[i]) end
          say(table.unpack(words))
        end
        function tell2(v) tell(v.x, v.y) end
        function tell3(v) tell(v.x, v.y, v.z) end
        function colour(c) tell(c.r, c.g, c.b, c.a) end
        function shown(...) for _, path in ipairs { ... } do tell(cs.IsActiveSelf(at(path))) end end
        function grey(path) local material = part(path, "Image").Material; return material ~= nil and material:IsKeywordEnabled "USE_GRAY_COLOR" end
        function note(name) return function(...) tell(name, ...) end end
        """;

    /// <summary>Runs scripts separated by "|", with half a second after each, and compares what they reported.</summary>
    protected void Check(string scripts, string expected, string moreWidgets = "")
    {
        OpenWidgets(moreWidgets);
        foreach (var script in scripts.Split(" | "))
        {
            Run(script);
            Seconds(0.5f);
        }
        Assert.Equal(expected, Heard());
    }

    protected void OpenWidgets(string more = "")
    {
        Open(Widgets + more);
        Run(Helpers);
        // The first click, too, is subject to the cooldown.
        Seconds(0.5f);
    }
}
