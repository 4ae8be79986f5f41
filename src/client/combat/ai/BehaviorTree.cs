using Mirad;
using VeRazov;

namespace CharacterBT;

/// <summary>The behaviour of a character as a tree of conditions and acts, read from a file.</summary>
public partial class BehaviorTree(int id, Character owner)
{
    public int Id { get; } = id;
    public Character Owner { get; } = owner;
    public void Tick(float dt) => Unbuilt.Report();
}
