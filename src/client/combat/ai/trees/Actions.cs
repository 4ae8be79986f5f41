/*
 * Lets the owner of a behaviour tree search, walk, fight, collect, speak and revive, one node per
 * deed. The Find actions store their choice in TargetCode, and those that pick a skill also in
 * UseSkillID. Both live in the owner's BTData, where the nodes that act on a target read them
 * later. Walking nodes hand their goal to GoTo, which answers Success only on arrival. Apart from
 * Act_Wait, no node remembers progress between ticks, so each tick decides anew from the scene.
 */
using Mirad;
using Mirad.Maths;
using VeRazov;
using ZuzOzidi;

namespace CharacterBT;

/// <summary>Does something. Who is still on the way answers Failure, so that the tree thinks again in the next frame.</summary>
public abstract class ActionNode(int subtype) : Node
{
    /// <summary>
    /// GoTo counts as arrived within this distance, since two float positions may never match
    /// exactly.
    /// </summary>
    const float Arrived = 0.01f;

    public override NodeType NodeType => NodeType.Action;
    public override int NodeTypeEx() => subtype;

    protected static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>
    /// Repeats the move order on each tick until the owner is there, so a goal that shifts between
    /// ticks is followed. Only a Guard brings its own Height; others pass 0.
    /// </summary>
    protected EStatus GoTo(Vector3 place)
    {
        if (Owner!.GetDistance2d(place) <= Arrived) return EStatus.Success;
        Owner.MoveTo(place, Owner is Guard guard ? guard.Height : 0);
        return EStatus.Failure;
    }
}

public sealed class Act_AttackTarget() : ActionNode(1)
{
    public override EStatus Tick(float dt)
    {
        // The blackboard holds only an id, so the target is looked up afresh; it may have left the
        // scene since it was found. Success means that the skill was ordered, not that it hit.
        if (UseSkillID == 0 || Scene.FindEntity(TargetCode) is not Character target) return EStatus.Failure;
        Owner!.UseSkill(UseSkillID, target);
        return EStatus.Success;
    }
}

public sealed class Act_FindAttackTarget() : ActionNode(2)
{
    public override EStatus Tick(float dt)
    {
        uint skill = Owner!.GetAttackSkill();
        // 0 stands for nothing, both as skill and as target. On Failure neither slot is written,
        // so the blackboard keeps the earlier pair.
        ulong target = skill == 0 ? 0 : CombatUtils.GetSkillMainTarget(Owner, skill, true);
        if (target == 0) return EStatus.Failure;
        (TargetCode, UseSkillID) = (target, skill);
        return EStatus.Success;
    }
}

/// <summary>Chooses the farthest thing that may be picked up: the near ones come to the player anyway.</summary>
public sealed class Act_FindPickTarget() : ActionNode(3)
{
    public override EStatus Tick(float dt)
    {
        // A map without a data row does not stop the search, since null == 1 is false. A follower
        // without a player has no middle to measure from and fails.
        if (BackmapNewData.Get((int)Scene.currentMapAI)?.AUTOGET == 1 || GetCheckTarget() is not { } middle) return EStatus.Failure;
        Character? farthest = null;
        foreach (var character in Scene.dropItems)
        {
            // && binds tighter than ||, so an item is skipped when its PlayerID is neither 0 nor
            // the owner's code.
            if (character is not DropItem { IsClient: false } item || item.IsDead() || item.PlayerID != 0 && item.PlayerID != Owner!.code) continue;
            // With > the first of equally far items stays: of distances 3, 8 and 8 the second item
            // is taken.
            if (farthest == null || item.GetDistance2d(middle.position) > farthest.GetDistance2d(middle.position)) farthest = item;
        }
        if (farthest == null) return EStatus.Failure;
        TargetCode = farthest.code;
        return EStatus.Success;
    }
}

public sealed class Act_Idle() : ActionNode(4)
{
    public override EStatus Tick(float dt) => EStatus.Success;
}

/// <summary>Walks to the follower's place beside its player. One that is left far behind is there at once.</summary>
public sealed class Act_MoveToOwnerPos() : ActionNode(5)
{
    const float FarBehind = 15;

    public override EStatus Tick(float dt)
    {
        if (Owner is not Follower { Owner: { } player } follower || Scene.navigator is not { } ground) return EStatus.Failure;
        var place = follower.GetFinalPosition();
        if (place == Vector3.Zero) return EStatus.Failure;
        // Comes before the distance check, so that walking and jumping both use the replaced
        // place.
        if (ground.IsBlocked(place.x, place.z, false)) place = player.position;
        // At exactly 15 the follower still walks; at 15.1 it is set there and succeeds in the same
        // tick.
        if (follower.GetDistance2d(place) <= FarBehind) return GoTo(place);
        follower.SetPosition(place, true);
        return EStatus.Success;
    }
}

public sealed class Act_MoveToTargetPos() : ActionNode(6)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0 || Owner!.IsDead()) return EStatus.Failure;
        // Break tells a lost target from one still being approached: a Dec_Until that waits for
        // Success turns Failure into Running, but Break into Failure, and so stops waiting.
        return LivingTarget is { } target ? GoTo(GetAttackPos(target)) : EStatus.Break;
    }
}

public sealed class Act_Wait() : ActionNode(7)
{
    /// <summary>Seconds.</summary>
    public float WaitTime;
    float _waited;

    public override EStatus Tick(float dt)
    {
        // Counts only the ticks that reach this node. With WaitTime 1 and dt 0.4 the sums 0.4 and
        // 0.8 fail and 1.2 succeeds; the surplus 0.2 is dropped, so the next wait starts at 0.
        _waited += dt;
        if (_waited < WaitTime) return EStatus.Failure;
        _waited = 0;
        return EStatus.Success;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref WaitTime);
    }
}

/// <summary>Always fails, so that a selector goes on.</summary>
public sealed class Act_SetFlag() : ActionNode(8)
{
    public int CheckType, Value;
    public bool SetTrue;

    public override EStatus Tick(float dt)
    {
        // CheckType selects the enum as which Value is read, so one number means a different flag
        // in each set. An unknown CheckType changes nothing.
        switch ((FlagType)CheckType)
        {
            case FlagType.Base: Owner!.SetFlag((ECharacterFlag)Value, SetTrue); break;
            case FlagType.MoveBreak: Owner!.SetMoveBreak((EMoveBreakType)Value, SetTrue); break;
            case FlagType.SoftControl: Owner!.SetSoftControl((ESoftControlType)Value, SetTrue); break;
            case FlagType.HardControl: Owner!.SetHardControl((EHardControlType)Value, SetTrue); break;
        }
        return EStatus.Failure;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref CheckType);
        stream.Value(ref Value);
        stream.Value(ref SetTrue);
    }
}

/// <summary>Makes the local player the only enemy.</summary>
public sealed class Act_SetTargetWithLocal() : ActionNode(9)
{
    public override EStatus Tick(float dt)
    {
        if (Scene.localPlayer is not { } player || Owner?.TargetList is not { } lists) return EStatus.Failure;
        // TargetCode is not touched here, so a Find node is still needed to choose a target and a
        // skill.
        var enemies = lists[(int)Force.Enemy];
        enemies.Clear();
        enemies.Add(player.code);
        return EStatus.Success;
    }
}

/// <summary>Says something where everybody would hear it; only this client does.</summary>
public sealed class Act_Horn() : ActionNode(10)
{
    public string Value = "", Sound = "";

    public override EStatus Tick(float dt)
    {
        // Comes before the Lua lookup, so the sound plays even when the chat function is missing
        // and the node fails.
        if (Sound.Length > 0) SFXManager.Instance.Play2DSound(Sound);
        if (LuaConfigManager.Instance.GetCfg("NewChatManager")?.Get<LuaFunction>("LocalTrumpet") is not { } say) return EStatus.Failure;
        // Value is the name under which the text is looked up, not the text itself.
        say.Call(Owner!.Name, Owner.Sex, TextManager.Instance.GetStringByName(Value));
        return EStatus.Success;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Value);
        stream.Value(ref Sound);
    }
}

public sealed class Act_FindCollectionTarget() : ActionNode(11)
{
    public override EStatus Tick(float dt)
    {
        Collection? nearest = null;
        foreach (var character in Scene.collections)
        {
            // Shares IsFree with Act_Collection, so that no point is chosen where collecting would
            // be refused at once.
            if (character is not Collection point || !Act_Collection.IsFree(point, Owner!) || point.IsDead()) continue;
            if (nearest == null || point.GetDistance2d(Owner!.position) < nearest.GetDistance2d(Owner.position)) nearest = point;
        }
        if (nearest == null) return EStatus.Failure;
        TargetCode = nearest.code;
        return EStatus.Success;
    }
}

public sealed class Act_MoveToCollectionPos() : ActionNode(12)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        if (Scene.FindEntity(TargetCode) is not Collection point) return EStatus.Break;
        float reach = CollectionData.Get((int)point.dataId)?.Col_Range ?? 0;
        // The goal lies on the line from the point to the owner, Col_Range away from the point:
        // with the point at x = 0, the owner at x = 10 and a reach of 2 it is x = 2. Without a
        // data row the reach is 0 and the goal is the point itself.
        return GoTo(point.position + (Owner!.position - point.position).Normalized * reach);
    }
}

public sealed class Act_Collection() : ActionNode(13)
{
    /// <summary>May it collect there?</summary>
    internal static bool IsFree(Collection point, Character owner) => point.State == CollectionState.Idle && (point.PlayerID == 0 || point.PlayerID == owner.code);

    public override EStatus Tick(float dt)
    {
        // Checked again, because somebody may have taken the point while the owner walked there.
        if (Scene.FindEntity(TargetCode) is not Collection point || !IsFree(point, Owner!)) return EStatus.Failure;
        Owner!.StartLocalCollect(point.code);
        return EStatus.Success;
    }
}

/// <summary>The newcomer's companion does not stay dead.</summary>
public sealed class Act_Revive() : ActionNode(14)
{
    public override EStatus Tick(float dt)
    {
        // Answers Success also when there is nothing to do, so a Sequence goes on to its next
        // child.
        if (!Owner!.IsGuidePlayer() || !Owner.IsDead()) return EStatus.Success;
        Owner.OnRevive();
        Owner.SetBattleHP(Owner.MaxHP, HPUpdateType.Normal);
        return EStatus.Success;
    }
}

public sealed class Act_FindAttackTarget_FirstBoss() : ActionNode(15)
{
    public override EStatus Tick(float dt)
    {
        uint skill = Owner!.GetAttackSkill();
        if (skill == 0 || CombatUtils.GetSkillTarget(Owner, skill, true) is not { Count: > 0 } targets) return EStatus.Failure;
        // Find gives 0 when no target is a boss. Then the first target is taken, which exists
        // because an empty list has already failed above.
        ulong boss = targets.Find(static code => Scene.FindEntity(code) is Character other && other.IsMonsterBoss());
        (TargetCode, UseSkillID) = (boss != 0 ? boss : targets[0], skill);
        return EStatus.Success;
    }
}
