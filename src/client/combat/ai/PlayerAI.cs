using VeRazov;

namespace Mirad;

/// <summary>Fights for another player.</summary>
public class PlayerAI(Player owner) : AIState(owner)
{
    // Seconds for which the player leaves alone what it cannot get. An enemy may find a way itself.
    protected const float ThingPause = 30;
    private const float EnemyPause = 8;

    // How far the player goes to pick something up.
    protected float m_clientView;

    // What the player could not get, and until when it is left alone.
    private readonly Dictionary<ulong, float> _leftAlone = [];
    private float _waited;

    protected SkillIndexType Places => Owner.TransformID != 0 ? SkillIndexType.Transform : SkillIndexType.Self;

    protected override void Init() => AddAction(Combat);

    protected override uint FindSkill()
    {
        if (Owner.skillComponent is not { } skills) return 0;
        if (ReadyXPSkill(skills) is not 0 and var great) return great;
        Candidates.Clear();
        AddReady(skills, SkillShowType.ActiveSkill, Places);
        return Strongest(skills) is not 0 and var strongest ? strongest : BaseSkill(skills);
    }

    protected uint ReadyXPSkill(SkillComponent skills)
    {
        var great = skills.XPSkill;
        var may = great != 0 && Owner.TransformID == 0 && Owner.AIManager?.IsUsingSpecSkill() != true;
        return may && skills.IsCanUseSkill(great) == EUseSkillError.None && HasTarget(great) ? great : 0;
    }

    protected uint BaseSkill(SkillComponent skills)
    {
        var skill = skills.GetNextSkillID(skills.GetBaseSkillID(Places));
        return skill != 0 && skills.IsCanUseSkill(skill) == EUseSkillError.None ? skill : 0;
    }

    protected override Vector3 GetAttackPos(Character target, float range) => Owner.AIManager?.GetAttackPos(this, target, range) ?? Owner.position;

    protected override void TryAttack(Character target, uint skill, Vector3 place)
    {
        base.TryAttack(target, skill, place);
        if (Owner.GetDistance2d(place) <= Near) _waited = 0;
        else if (IsStuck(Clock.Delta)) LeaveAlone(target.code, EnemyPause);
    }

    protected override bool IsWanted(Character enemy) => !IsLeftAlone(enemy);

    /// <summary>Has the player stood still for too long before what it wants?</summary>
    protected bool IsStuck(float dt)
    {
        const float Patience = 2;
        _waited = Owner.IsMoveState() || Owner.IsUseSkilling() || !Owner.IsCanMove() ? 0 : _waited + dt;
        if (_waited <= Patience) return false;
        _waited = 0;
        return true;
    }

    protected void LeaveAlone(ulong thing, float seconds) => _leftAlone[thing] = Clock.Time + seconds;

    /// <summary>The player has asked the server for a find. A refusal or silence must not keep it there.</summary>
    public void DoWithout(Character find) => LeaveAlone(find.code, ThingPause);

    /// <summary>Collecting was interrupted, so the player may ask again.</summary>
    public void TryAgain(ulong find) => _leftAlone.Remove(find);

    protected bool IsLeftAlone(Character thing) => _leftAlone.TryGetValue(thing.code, out var until) && Clock.Time < until;

    /// <summary>Continues along the map's route when there is nobody to fight.</summary>
    protected bool ToWayPoint(float dt)
    {
        const int LastFight = 2;
        if (!Owner.IsCanRunAI() || m_isOperation) return true;
        var scene = GameSceneManager.Instance;
        if (CombatUtils.IsMutilMap() || scene.IsPvPGuide || scene.IsBattleFieldGuide || scene.currentMapAI == EMapAI.Tower
            || BattleManager.Instance.DungeonState > LastFight || IsCanPickItem() || IsCanCombat()) return false;
        if (!SpecialPointPathFind()) NormalPathFind();
        return true;
    }

    protected virtual bool SpecialPointPathFind() => false;

    // Points are counted along the way.
    private void NormalPathFind()
    {
        var scene = GameSceneManager.Instance;
        if (scene.FindNearestWayPointDoNotStart(Owner.position) is not { } here) return;
        foreach (var next in here.neighbors)
        {
            if (next <= here.index) continue;
            CreateMoveAction((scene.FindWayPointById(next) ?? here).pos);
            return;
        }
    }

    protected bool IsCanPickItem() => !PicksByItself && NearestDrop() != null;

    // On some maps drops go straight into the bag.
    protected static bool PicksByItself => BackmapNewData.Get((int)GameSceneManager.Instance.currentMapAI)?.AUTOGET == 1;

    protected Character? NearestDrop()
    {
        const int LeftToGuard = 5;
        var drops = GameSceneManager.Instance.dropItems;
        if (Owner is Player { HasGuard: true } && BattleManager.Instance.DropItemCount <= LeftToGuard && drops.Count <= LeftToGuard)
            return null;
        (Character? nearest, var distance) = (null, m_clientView);
        foreach (var drop in drops)
        {
            if (drop.IsDead() || drop is not DropItem { IsClient: false } item || item.PlayerID != 0 && item.PlayerID != Owner.code
                || IsLeftAlone(drop)) continue;
            var away = Owner.GetDistance2d(drop.position);
            if (away < distance) (nearest, distance) = (drop, away);
        }
        return nearest;
    }
}
