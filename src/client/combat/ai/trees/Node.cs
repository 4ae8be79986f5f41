using Common;
using Mirad;
using Mirad.Maths;
using VeRazov;
using ZuzOzidi;

namespace CharacterBT;

/// <summary>What a node answers. Break: the target is gone.</summary>
public enum EStatus { Success = 0, Failure = 1, Running = 2, Break = 3 }

public enum NodeType { Root = 0, Selector = 1, Sequence = 2, Decorator = 3, Random = 4, Parallel = 5, Condition = 6, Action = 7 }

/// <summary>Places on the blackboard, through which the nodes of a tree tell each other what they found.</summary>
public enum BTDataType { TargetCode = 0, UseSkillID = 1 }

/// <summary>The word of a character that a node reads or writes.</summary>
public enum FlagType { Base = 0, MoveBreak = 1, SoftControl = 2, HardControl = 3 }

public abstract class Node
{
    /// <summary>Its place in the tree's editor.</summary>
    public Vector2 Pos;

    public Character? Owner { get; internal set; }
    /// <summary>Its place among its parent's children.</summary>
    public int NodeIndex { get; internal set; }
    public abstract NodeType NodeType { get; }
    /// <summary>With <see cref="NodeType"/> it tells the class.</summary>
    public virtual int NodeTypeEx() => 0;

    public abstract EStatus Tick(float dt);

    public void Serialize(BinaryWriter writer) => Exchange(new NodeStream(null, writer));
    public void Deserialize(BinaryReader reader) => Exchange(new NodeStream(reader, null));

    /// <summary>Reads or writes the fields, in the order of the file.</summary>
    protected internal virtual void Exchange(NodeStream stream)
    {
        stream.Value(ref Pos.x);
        stream.Value(ref Pos.y);
    }

    /// <summary>Whom a follower follows; anybody else is meant itself.</summary>
    protected Character? GetCheckTarget() => Owner is Follower follower ? follower.Owner : Owner;

    protected ulong TargetCode
    {
        get => Owner?.BTData?.Get<ulong>((int)BTDataType.TargetCode) ?? 0;
        set => Owner?.BTData?.Set((int)BTDataType.TargetCode, value);
    }

    protected uint UseSkillID
    {
        get => Owner?.BTData?.Get<uint>((int)BTDataType.UseSkillID) ?? 0;
        set => Owner?.BTData?.Set((int)BTDataType.UseSkillID, value);
    }

    /// <summary>Null when the target is gone or dead.</summary>
    protected Character? LivingTarget => GameSceneManager.Instance.FindEntity(TargetCode) is Character target && !target.IsDead() ? target : null;

    /// <summary>Where the owner stands to reach the target.</summary>
    protected Vector3 GetAttackPos(Character target)
    {
        var owner = Owner!;
        if (owner.IsGuard()) return target.position;
        float range = CombatUtils.GetSkillMaxRange(owner, target, UseSkillID);
        if (range >= owner.GetDistance2d(target.position)) return owner.position;
        if (!owner.IsFollowObject() && !owner.IsCreateCharacter()
            && AttackPlaces.Find(owner, target, range, 12, 30, true, static point => !Skill.IsBlocked(point), out var place)) return place;
        return target.position + (owner.position - target.position).Normalized * range;
    }
}

/// <summary>Reads or writes the fields of nodes, so that each kind names them once.</summary>
public readonly struct NodeStream(BinaryReader? reader, BinaryWriter? writer)
{
    public bool Reads => reader != null;

    public void Value(ref int value)
    {
        if (reader != null) value = reader.ReadInt32();
        else writer!.Write(value);
    }

    public void Value(ref float value)
    {
        if (reader != null) value = reader.ReadSingle();
        else writer!.Write(value);
    }

    public void Value(ref bool value)
    {
        if (reader != null) value = reader.ReadByte() != 0;
        else writer!.Write(value);
    }

    public void Value(ref string value)
    {
        if (reader != null) value = BinarySerializer.Read_String(reader);
        else BinarySerializer.Write_String(writer!, value);
    }
}
