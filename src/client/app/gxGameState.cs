#pragma warning disable IDE1006 // Scripts know the class by this name.

namespace Mirad;

/// <summary>One entry of the stack of game states: the login, a map being loaded, or the world.</summary>
public abstract class gxGameState
{
    private bool m_bStateLoading;

    /// <param name="index">A constant of <see cref="GameStateKind"/>.</param>
    public virtual bool IsKindOf(int index) => false;

    /// <summary>Called when the state enters the stack. A negative result means that it failed.</summary>
    public virtual int Init() => 0;

    public virtual void Release() { }
    public virtual void Render() { }
    public virtual void Pause() { }
    public virtual void Resume() { }

    /// <summary>One step of loading; true while there is more to load.</summary>
    public virtual bool Load() => false;

    public virtual bool IsLoading() => m_bStateLoading;
    public virtual void SetLoading(bool loading) => m_bStateLoading = loading;
    public abstract void Update(float dt);
}
