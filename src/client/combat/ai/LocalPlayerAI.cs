/*
 * Runs the player's automatic battle as four actions in turn: picking up drops, collecting,
 * fighting and following the route. An action that returns true keeps its turn, and one that
 * returns false passes it on. While m_isOperation is set, by manual control or by a walk to a
 * destination, the first three hold their turn and do nothing. Collecting relies on such a walk,
 * and fighting uses the base class's Attack with the skill choice and the restrictions defined
 * here.
 */
using MapElement;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Fights for the player, picks up drops and follows the map's route. LocalPlayerAI.Walk.cs leads the player to a point, even while the AI
/// is off.
/// </summary>
public sealed partial class LocalPlayerAI(LocalPlayer owner) : PlayerAI(owner)
{
    private const float PickDistance = 0.5f, EscortDistance = 3, PressPause = 3, EscapeMargin = 0.5f;

    /// <summary>
    /// Seconds counted since the last simulated press of the base skill button; only Boom maps
    /// advance it.
    /// </summary>
    private float m_autoMoveTime;
    // The boss's cast from which there is no way out.
    private uint _inescapable;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private LocalPlayer Player => (LocalPlayer)Owner;

    /// <summary>
    /// Called from the base constructor. The order matters: drops and collection points come before
    /// enemies, and the route is followed only when the others have nothing to do.
    /// </summary>
    protected override void Init()
    {
        AddAction(PickItem);
        AddAction(Collect);
        AddAction(Combat);
        AddAction(ToWayPoint);
    }

    /// <summary>
    /// Reached through the Operation property, for true and false alike. The walk code writes
    /// m_isOperation directly and so keeps the attack position.
    /// </summary>
    protected override void SetOperation()
    {
        ForceAttackPos = false;
        Owner.AIManager?.RemoveAttackPos(this);
    }

    protected override void OpenAI()
    {
        m_clientView = globalSetupData.Get("ClientView")?.Param ?? CombatUtils.m_searchViewDistance;
        // A walk to a destination has priority over fighting.
        Operation = m_isStartUpdate;
    }

    protected override void CloseAI() => Operation = false;

    private bool PickItem(float dt)
    {
        if (!Owner.IsCanRunAI() || m_isOperation) return true;
        // On PvP guide maps the nearest drop is fetched even if PicksByItself is set.
        if (PicksByItself && !Scene.IsPvPGuide || NearestDrop() is not { } drop) return false;
        if (Owner.GetDistance2d(drop.position) > PickDistance) CreateMoveAction(drop.position);
        else if (Owner.IsMoveState()) Owner.actionCmdController?.StopAction();
        // The state is tested first, so the time before a DropItem reaches WaitPick isn't passed
        // to IsStuck.
        if (drop is DropItem { State: < DropItem.DropState.WaitPick } || !IsStuck(dt)) return true;
        // It lies behind a wall, or the bag is full.
        LeaveAlone(drop.code, ThingPause);
        return false;
    }

    private bool Collect(float dt)
    {
        if (!Owner.IsCanRunAI() || m_isOperation) return true;
        // On battlefield guide maps an enemy worth fighting is enough to give way; elsewhere the
        // player must already be in battle.
        if (Scene.IsBattleFieldGuide ? IsCanCombat() : Owner.IsBattleState) return false;
        if (Scene.collections.Count == 0 || !MapLetsCollect) return false;
        (Collection? nearest, var distance) = (null, Scene.IsBattleFieldGuide ? float.MaxValue : m_clientView);
        foreach (var character in Scene.collections)
        {
            if (character is not Collection point || point.IsForOtherCamp(Owner) || IsLeftAlone(point)) continue;
            // A find whose opening the server never confirms stays in this state.
            if (point.State == CollectionState.Opening && point.PlayerID == Owner.code && IsCollecting) return true;
            var away = Owner.GetDistance2d(point.position);
            // The limit shrinks with each hit: with a view of 20 and idle points at 12, 15 and 8,
            // the first and then the third is taken.
            if (point.State == CollectionState.Idle && away < distance) (nearest, distance) = (point, away);
        }
        if (nearest == null) return false;
        nearest.OnSelect(false);
        // m_isOperation was false on entry, so true means that selecting the point has taken
        // control. _find is set only now because SetMoveTarget clears it; CheckDistance uses it to
        // skip the point if the way is lost.
        if (m_isOperation) _find = nearest.code;
        // No way leads there.
        else LeaveAlone(nearest.code, ThingPause);
        return m_isOperation;
    }

    private bool IsCollecting => Owner.HasMoveBreak(EMoveBreakType.Collect);

    private static bool MapLetsCollect => Scene.currentMapAI switch
    {
        EMapAI.SeaFight => false,
        EMapAI.HolyWarRelics when BattleManager.Instance.IsRewardFull || BattleManager.Instance.IsCurseFull => false,
        _ => !Scene.IsMyOrTeamBorder(),
    };

    /// <summary>
    /// Levels other than Auto get only the base skill. A result of 0 from one stage leads to the
    /// next.
    /// </summary>
    protected override uint FindSkill()
    {
        if (Owner.skillComponent is not { } skills) return 0;
        if (Level == (int)EAutoBattle.Auto)
        {
            if (MayUseXPSkill && ReadyXPSkill(skills) is not 0 and var great) return great;
            // AddReady appends to this shared list, so leftovers of an earlier search must go
            // first.
            Candidates.Clear();
            if (Owner.TransformID != 0) AddReady(skills, SkillShowType.ActiveSkill, SkillIndexType.Transform);
            else AddBoundSkills(skills);
            if (MaxWanted(skills) is not 0 and var chosen) return chosen;
        }
        return BaseSkill(skills);
    }

    private bool MayUseXPSkill => GameSettingManager.Instance.XPSkillSetting switch
    {
        GameSettingManager.EXPSkillSetting.Normal => true,
        GameSettingManager.EXPSkillSetting.WithBoss => HasBossTarget() || Scene.mapAISetData?.SkipSpecSkillSetting == 1,
        _ => false,
    };

    private void AddBoundSkills(SkillComponent skills)
    {
        foreach (var bound in skills.BindList ?? [])
        {
            var skill = skills.GetSkill(SkillShowType.ActiveSkill, (SkillIndex)bound.m_skill_index);
            if (skills.GetSkillData(skill) is { m_isAutoUse: true }) AddReady(skills, skill);
        }
    }

    // The order that the player has set has priority, then the table's, then the skill's strength.
    private uint MaxWanted(SkillComponent skills)
    {
        (uint Skill, int Value) byPlayer = default, byTable = default;
        // Both maxima start at 0 and need a greater value, so a priority of 0 counts as unset and
        // the earlier skill wins a tie. Player priorities 0, 2, 2 choose the second skill,
        // whatever the table says.
        foreach (var skill in Candidates)
        {
            if (skills.GetSkillData(skill) is not { m_proto: { } proto } data) continue;
            if (data.m_usePriority > byPlayer.Value) byPlayer = (skill, data.m_usePriority);
            if (proto.m_priority > byTable.Value) byTable = (skill, proto.m_priority);
        }
        return byPlayer.Skill != 0 ? byPlayer.Skill : byTable.Skill != 0 ? byTable.Skill : Strongest(skills);
    }

    protected override bool IsCanCombat()
    {
        if (Owner.HasFlag(ECharacterFlag.PKProtect) || Player.IsOnConvoyCar() || Scene.mapsettingData?.AutoWayPoints != null || IsCanPickItem())
            return false;
        // Not a pure query: AvoidsBoss may send the player walking. Collect calls this method too
        // on guide maps.
        return !(Scene.IsBattleFieldGuide && AvoidsBoss()) && base.IsCanCombat();
    }

    // On a guide map the player evades a boss's announced attack.
    private bool AvoidsBoss()
    {
        if (Scene.monsters.Find(monster => monster.IsMonsterBoss()) is not
            { CurrentSkill: { SkillDef: { m_bossEarly: true } skill, InstID: var cast } } boss) return false;
        if (Owner.IsMoveState() || cast == _inescapable) return false;
        var reach = skill.FirstRange + Owner.CollideRadius;
        // Already out of reach, the player still refrains from fighting until the cast is over.
        if (Owner.GetDistance2d(boss.position) >= reach) return true;
        // With a range of 6 and a radius of 0.5, reach is 6.5 and the goal lies 7 from the boss,
        // straight away from it. The margin keeps a walk that ends slightly short outside the
        // reach.
        if (Player.LeadTo(boss.position2d + (Owner.position2d - boss.position2d).Normalized * (reach + EscapeMargin))) return true;
        // Remembers this cast only, so the player fights on through it but tries to evade the next
        // one.
        _inescapable = cast;
        return false;
    }

    protected override bool SpecialPointPathFind()
    {
        if (Scene.mapsettingData is not { } map) return false;
        if (map.AutoWayPoints == null) return map.FollowFriend == 1 && FollowFriendMonster();
        // A missing list or an index past its end gives -1, which neither moves the player nor
        // advances the route.
        var point = Player.CurAutoWayIndex < Player.CurAutoWayList?.Count ? Player.CurAutoWayList[Player.CurAutoWayIndex] : -1;
        if (Scene.FindWayPointById(point) is { } next) CreateMoveAction(next.pos);
        // The map lacks this point, so the player goes on to the one after it.
        else if (point >= 0) Player.AutoMoveWayPoint(point);
        if (Scene.MapVariant != EMapAI1.Boom) return true;
        m_autoMoveTime += Clock.Delta;
        if (m_autoMoveTime <= PressPause) return true;
        m_autoMoveTime = 0;
        BattleUIManager.Instance.SimulatePressBaseSkillBtn();
        return true;
    }

    /// <summary>
    /// Also true when the friend is near enough, so that the player waits beside it.
    /// </summary>
    private bool FollowFriendMonster()
    {
        if (Scene.monsters.Find(monster => CombatUtils.IsFriendMonster(monster) && !monster.IsDead()) is not { } friend)
            return false;
        if (Owner.GetDistance2d(friend.position) > EscortDistance) CreateMoveAction(friend.position);
        return true;
    }

    /// <summary>
    /// The path returns to its pool soon after this call, so it is valid only for its duration.
    /// </summary>
    protected override void OnPathFound(List<Vector2> path) => BattleUIManager.Instance.UpdateWorldMap(path);
}
