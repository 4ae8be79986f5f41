namespace Common.BitMsger;

/// <summary>A message of the bus. Its daemon reuses it, so handlers must not keep a reference.</summary>
public class BaseMessage : IDisposable, ICloneable
{
    public virtual void Dispose() { }

    public virtual object? Clone() => null;

    /// <summary>Called before each handler.</summary>
    public virtual void PreCall() { }

    /// <summary>Called after each handler.</summary>
    public virtual void PostCall() { }

    object ICloneable.Clone() => Clone()!;
}
