using Mirad;
using VeRazov;

namespace CharacterBT;

/// <summary>Slots of the blackboard through which the nodes of a tree share their results.</summary>
public enum BTDataType { TargetCode = 0, UseSkillID = 1, AttackPos = 2 }

public abstract class Node
{
    /// <summary>Its place in the tree's editor.</summary>
    public Vector2 Pos;
    private int m_nodeIndex;

    public Character? Owner { get; internal set; }
    /// <summary>Its place among its parent's children.</summary>
    [EditorNode("索引")]
    public int NodeIndex { get => m_nodeIndex; internal set => m_nodeIndex = value; }
    public abstract NodeType NodeType { get; }
    /// <summary>Together with <see cref="NodeType"/> it determines the class.</summary>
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

    protected static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>The player that a follower belongs to; for any other owner, the owner itself.</summary>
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
    protected Character? LivingTarget => Scene.FindEntity(TargetCode) is Character target && !target.IsDead() ? target : null;

    /// <summary>The position from which the owner can attack the target.</summary>
    protected Vector3 GetAttackPos(Character target)
    {
        var owner = Owner!;
        if (owner.IsGuard()) return target.position;
        var range = CombatUtils.GetSkillMaxRange(owner, target, UseSkillID);
        if (!owner.IsFollowObject() && !owner.IsCreateCharacter())
            return MonsterPosManager.Instance.GetAttackPos(owner, target, range);
        if (range >= owner.GetDistance2d(target.position)) return owner.position;
        return target.position + (owner.position - target.position).Normalized * range;
    }
}
