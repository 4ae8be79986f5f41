/*
 * Forms the common base of the AIs for players and monsters, each of which passes its own
 * character up as Owner. Run, Level and Operation are plain values that callers set.
 */
using VeRazov;

namespace Mirad;

/// <summary>Decides what a character does.</summary>
public abstract partial class AIState(Character owner)
{
    public Character Owner { get; } = owner;
    /// <summary>
    /// Setting it only stores the value; nothing is started or stopped here.
    /// </summary>
    public bool Run { get; set; }
    public int Level { get; set; }
    public bool Operation { get; set; }
    /// <summary>The act in hand: false when it has ended.</summary>
    public Func<float, bool>? Current => Unbuilt.Report<Func<float, bool>?>();
    /// <summary>
    /// Takes no argument and returns nothing, so a caller has to read Current to learn which act is
    /// in hand.
    /// </summary>
    public void MoveNext() => Unbuilt.Report();
    public void NormalUpdate(float dt) => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void Reset() => Unbuilt.Report();
    public void ResetData() => Unbuilt.Report();
    public void Destroy() => Unbuilt.Report();
    public void SetOperationTime(float seconds) => Unbuilt.Report();
    public void ClearOperationTime() => Unbuilt.Report();
    public void SetSuperTarget(ulong code) => Unbuilt.Report();
}
