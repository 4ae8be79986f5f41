/*
 * Answers questions about the owner, its target and the scene, so that selectors and sequences can
 * branch: Success means yes, Failure no. Conditions about a target read TargetCode, which a Find
 * action must have stored before; they fail when it is 0 and answer Break when the target is gone.
 * Only Con_HaveForce, Con_HaveFlag and Con_HaveCharacterType answer through Found and so obey
 * IsNegation; the others use Is. Each class with settings extends Exchange, whose order of calls
 * is the layout of the file.
 */
using Mirad;
using Mirad.Maths;
using VeRazov;
using ZuzOzidi;

namespace CharacterBT;

public abstract class Condition(int subtype) : Node
{
    /// <summary>Only conditions that look for something mind it.</summary>
    public bool IsNegation;

    public override NodeType NodeType => NodeType.Condition;
    public override int NodeTypeEx() => subtype;

    protected static GameSceneManager Scene => GameSceneManager.Instance;
    protected static EStatus Is(bool so) => so ? EStatus.Success : EStatus.Failure;
    /// <summary>
    /// With IsNegation set the answer is turned round, so Found(false) gives Success.
    /// </summary>
    protected EStatus Found(bool found) => Is(found != IsNegation);

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        // Stored for every condition, even where Tick ignores it. Subclasses call the base first,
        // or their own fields would be read from the wrong bytes.
        stream.Value(ref IsNegation);
    }
}

/// <summary>Is the owner near enough to where it would attack from?</summary>
public sealed class Con_TargetDis() : Condition(1)
{
    public float Dis = 0.1f;

    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        // Unless the owner is a guard, GetAttackPos works out the range from UseSkillID, so the
        // answer depends on the chosen skill as well as on the target.
        return LivingTarget is { } target ? Is(Owner!.GetDistance2d(GetAttackPos(target)) <= Dis) : EStatus.Break;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Dis);
    }
}

/// <summary>Is the follower near enough to its player?</summary>
public sealed class Con_OwnerDis() : Condition(2)
{
    public float Dis;

    /// <summary>
    /// An owner that is no follower, or a follower without a player, gets Failure.
    /// </summary>
    public override EStatus Tick(float dt) => Is(Owner is Follower { Owner: { } player } follower && follower.GetDistance2d(player.position) <= Dis);

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Dis);
    }
}

public sealed class Con_IsPause() : Condition(3)
{
    public override EStatus Tick(float dt) => Is(Scene.IsCombatWait);
}

/// <summary>Is somebody of that relation near?</summary>
public sealed class Con_HaveForce() : Condition(4)
{
    public int ForceType;
    public float DisLimit = 100;

    public override EStatus Tick(float dt)
    {
        // Without a middle nobody counts as near, which under IsNegation is a Success.
        if (GetCheckTarget() is not { } middle) return Found(false);
        // The list holds ids, and one whose entity is no longer in the scene is passed over.
        // Somebody exactly DisLimit away is already too far.
        foreach (ulong code in Owner!.GetTargetList(ForceType))
            if (Scene.FindEntity(code) is { } other && !other.IsDead() && other.GetDistance2d(middle.position) < DisLimit) return Found(true);
        return Found(false);
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref ForceType);
        stream.Value(ref DisLimit);
    }
}

public sealed class Con_HaveFlag() : Condition(5)
{
    public int CheckType, Value;

    /// <summary>
    /// CheckType decides as which enum Value is read. An unknown CheckType counts as a missing
    /// flag, so it succeeds when negated.
    /// </summary>
    public override EStatus Tick(float dt) => Found((FlagType)CheckType switch
    {
        FlagType.Base => Owner!.HasFlag((ECharacterFlag)Value),
        FlagType.MoveBreak => Owner!.HasMoveBreak((EMoveBreakType)Value),
        FlagType.SoftControl => Owner!.HasSoftControl((ESoftControlType)Value),
        FlagType.HardControl => Owner!.HasHardControl((EHardControlType)Value),
        _ => false,
    });

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref CheckType);
        stream.Value(ref Value);
    }
}

/// <summary>Is somebody of that kind near?</summary>
public sealed class Con_HaveCharacterType() : Condition(6)
{
    public int CharacterType;
    public float DisLimit = 100;

    public override EStatus Tick(float dt)
    {
        // A missing player and a missing list both count as nobody found, not as an error.
        if (GetCheckTarget() is not { } middle || Scene.GetCharacterWithType(CharacterType) is not { } others) return Found(false);
        foreach (var other in others)
            if (!other.IsDead() && other.GetDistance2d(middle.position) < DisLimit) return Found(true);
        return Found(false);
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref CharacterType);
        stream.Value(ref DisLimit);
    }
}

public sealed class Con_CharacterType() : Condition(7)
{
    public int CharacterType;

    /// <summary>
    /// Asks about the owner itself, even when it is a follower.
    /// </summary>
    public override EStatus Tick(float dt) => Is(Owner!.GetCharacterType() == CharacterType);

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref CharacterType);
    }
}

/// <summary>Is there a place to attack from?</summary>
public sealed class Con_AttackPos() : Condition(8)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        // A zero vector from GetAttackPos counts as having no place.
        return LivingTarget is { } target ? Is(GetAttackPos(target) != Vector3.Zero) : EStatus.Break;
    }
}

public sealed class Con_IsLocal() : Condition(9)
{
    public override EStatus Tick(float dt) => Is(Owner!.IsLocal());
}

public sealed class Con_OwnerIsBattle() : Condition(10)
{
    /// <summary>
    /// For a follower the state of its player counts. Without a player null == true is false, so
    /// the answer is Failure.
    /// </summary>
    public override EStatus Tick(float dt) => Is(GetCheckTarget()?.IsBattleState == true);
}

/// <summary>Is the map's boss weak already?</summary>
public sealed class Con_BossHPCheck() : Condition(11)
{
    /// <summary>In percent.</summary>
    public int Value;

    public override EStatus Tick(float dt)
    {
        // An empty map passes the check, and the return also guards the index below.
        if (Scene.monsters.Count == 0) return EStatus.Success;
        var boss = Scene.monsters[0];
        // Only the first monster is looked at; if it is no boss, the answer is Failure whatever
        // its HP. The cast makes this a float division: with Value 50 and MaxHP 1000, 499 HP gives
        // 49.9 and passes, while 500 gives 50 and does not.
        return Is(boss.IsMonsterBoss() && (float)boss.BattleHp / boss.MaxHP * 100 < Value);
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Value);
    }
}

/// <summary>Can the owner reach the point where it wants to collect?</summary>
public sealed class Con_CollectionDis() : Condition(12)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        if (Scene.FindEntity(TargetCode) is not Collection point) return EStatus.Break;
        // Measures against the same Col_Range that Act_MoveToCollectionPos walks to; without a
        // data row the range is 0.
        return Is(point.GetDistance2d(Owner!.position) <= (CollectionData.Get((int)point.dataId)?.Col_Range ?? 0));
    }
}
