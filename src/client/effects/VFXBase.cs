/*
 * Common base of the effects: callers read the id, the place and the end of an effect, but only
 * derived classes set them.
 */
namespace Mirad;

/// <summary>One effect, taken from a pool.</summary>
public partial class VFXBase
{
    public uint id { get; protected set; }
    public Transform? transform { get; protected set; }
    public bool IsFinished { get; protected set; }
    public void Play(bool once, bool restart = false) => Unbuilt.Report();
    public void SetMaxParticles(int count) => Unbuilt.Report();
}
