using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class ComponentTests : GameTest
{
    public static TheoryData<string> Components =>
        [.. ComponentTypes.Names.Where(name => ComponentTypes.Find(name)!.Assembly.GetName().Name == "Mirad.Client")];

    /// <summary>Templates hold every component in a sleeping tree, and clones copy its public members there.</summary>
    [Theory]
    [MemberData(nameof(Components))]
    public void Each_component_can_sleep_in_a_template_and_be_cloned(string name)
    {
        var sleeping = new GameObject("template", typeof(RectTransform));
        sleeping.SetActive(false);
        var part = sleeping.Add(ComponentTypes.Find(name)!);
        Assert.NotSame(part, EngineObject.Clone(part));
    }
}
