/*
 * Clones one component of each engine type and checks that its data members have the same values
 * in the copy. The type names come from ComponentTypes, and ComponentData lists the members to
 * read, so a new engine component is covered without a new test.
 */
using System.Collections;
using Mirad.Devices;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>A component's public members are copied one by one, so no setter may change another member, and no getter may create an object.</summary>
public sealed class CloneTests : GameTest
{
    /// <summary>
    /// Leaves out components from other assemblies, such as those defined by tests, and the
    /// transforms, whose names end in "Transform".
    /// </summary>
    public static TheoryData<string> Components =>
        [.. ComponentTypes.Names.Where(name => ComponentTypes.Find(name)!.Assembly == typeof(GameObject).Assembly && !name.EndsWith("Transform"))];

    [Theory]
    [MemberData(nameof(Components))]
    public void Each_component_keeps_its_data_in_a_clone(string name)
    {
        HeadlessDevice.Use();
        var type = ComponentTypes.Find(name)!;
        var source = new GameObject("thing", typeof(RectTransform), type).Get(type)!;
        var data = ComponentData.Of(type);
        // The values are read before cloning and compared with source and copy afterwards, so a
        // getter or a clone that alters the source fails too.
        var before = data.Members.ToDictionary(member => member.Name, member => member.Get(source));

        var copy = EngineObject.Clone(source);

        foreach (var member in data.Members)
        {
            Same(member, before[member.Name], member.Get(source));
            Same(member, before[member.Name], member.Get(copy));
        }
    }

    /// <summary>
    /// Lists are compared item by item, since the copy may hold another list. References to
    /// components and game objects are not compared. An expected null must still be null.
    /// </summary>
    private static void Same(DataMember member, object? expected, object? actual)
    {
        if (expected is IList list)
            Assert.Equal(list.Cast<object?>(), ((IList?)actual)?.Cast<object?>());
        else if (expected is not Component && expected is not GameObject)
            Assert.True(Equals(expected, actual), $"{member.Name} was {expected} and is {actual}.");
    }
}
