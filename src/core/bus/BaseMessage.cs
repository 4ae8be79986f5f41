namespace Common.BitMsger;

/// <summary>A message of the bus. The daemon that owns it clears and reuses it: nobody keeps one after its delivery.</summary>
public class BaseMessage : IDisposable, ICloneable
{
    public virtual void Dispose() { }

    public virtual object? Clone() => null;

    /// <summary>Before each handler.</summary>
    public virtual void PreCall() { }

    /// <summary>After each handler.</summary>
    public virtual void PostCall() { }

    object ICloneable.Clone() => Clone()!;
}
