/*
 * Lets a player's companions return to a pool when they end, instead of being destroyed. The
 * shared base holds the owner, and each kind answers true to its own type query. Uninitialize
 * first resets the companion to the placeholder model, then hands it to the scene manager's push
 * method for that kind.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Walks behind a player and fights for it.</summary>
public abstract class Follower : Character
{
    public Player? Owner { get; internal set; }

    /// <summary>Puts it where it belongs beside its player.</summary>
    public virtual void SyncPosition() => Unbuilt.Report();

    /// <summary>
    /// Each kind here reports Count, so only the queries such as IsPet tell them apart.
    /// </summary>
    public override int GetCharacterType() => (int)CharacterType.Count;
}

public sealed class Pet : Follower
{
    public override bool IsPet() => true;

    /// <summary>
    /// The inherited version isn't called, since Entity's would destroy the skin that the pooled
    /// object keeps.
    /// </summary>
    public override void Uninitialize()
    {
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushPet(this);
    }
}

public sealed class Guard : Follower
{
    public override bool IsGuard() => true;

    public override void Uninitialize()
    {
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushGuard(this);
    }
}

public sealed class Relic : Follower
{
    public override bool IsRelic() => true;

    public override void Uninitialize()
    {
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushRelic(this);
    }
}

public sealed class HolyShield : Follower
{
    public override bool IsHolyShield() => true;

    public override void Uninitialize()
    {
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushHolyShield(this);
    }
}
