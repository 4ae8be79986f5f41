/*
 * Looks only at the first entry of Scene.monsters, so a boss further down the list isn't noticed.
 */
namespace CharacterBT;

/// <summary>Is the map's boss weak already?</summary>
[NodeTip("Boss血量是否低于指定值")]
public sealed class Con_BossHPCheck() : Condition(ConditionType.BossHPCheck)
{
    /// <summary>In percent.</summary>
    [EditorNode("血量百分比")]
    public int Value;

    public override EStatus Tick(float dt)
    {
        // An empty map counts as a success too.
        if (Scene.monsters.Count == 0) return EStatus.Success;
        var boss = Scene.monsters[0];
        // The cast keeps the fraction: 30 of 200 HP gives 15, which is below a Value of 20.
        return Is(boss.IsMonsterBoss() && (float)boss.BattleHp / boss.MaxHP * 100 < Value);
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Value);
    }
}
