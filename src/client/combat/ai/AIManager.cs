using VeRazov;

namespace Mirad;

/// <summary>Where the search for a position around a target starts: on the fighter's side, at the target itself, or behind it.</summary>
public enum EAttackPosPrior { Normal = 0, PlayerFace = 1, Behind = 2 }

/// <summary>Assigns positions to a player's automatic fighters: around a target, and beside and behind the player.</summary>
public sealed class AIManager(Character owner)
{
    private const float TeamPause = 30, Space = 2, ArenaSpace = 3, CrowdPause = 0.2f;
    private const int Rows = 3;

    private readonly Dictionary<AIState, Vector3> m_attackPos = [];
    private readonly List<AIState> m_aiList = [];
    // The row behind the player in which each partner walks.
    private readonly Dictionary<ulong, int> m_allotListEx = [];
    // The order in which the partners requested a position beside the player.
    private readonly Dictionary<ulong, int> m_allotList = [];
    private readonly List<Vector3> m_posListEx = [];
    private AttackPlaces<AIState>? _places;
    private float m_space = Space, m_changeTeamCD = TeamPause;
    // The health, in ten-thousandths, below which the player and a partner need healing.
    private (int Player, int Partner) m_cureHPRes;

    public Character Owner { get; } = owner;
    public List<AIState> List => m_aiList;

    public void Initialize()
    {
        m_posListEx.Clear();
        for (var row = 1; row <= Rows; row++) m_posListEx.Add(new Vector3(0, 0, -m_space * row));
        if (globalSetupTextData.Get("HeroHpResTime")?.Param2 is [[var player, var partner, ..], ..])
            m_cureHPRes = (player, partner);
    }

    public void Add(AIState ai)
    {
        if (!m_aiList.Contains(ai)) m_aiList.Add(ai);
    }

    /// <summary>The position of an NPC that follows the player, relative to the player.</summary>
    public Vector3 GetFollowNpcHole() => new(0, 0, -1);

    /// <summary>The position beside the player, which is further away in an arena.</summary>
    public Vector3 GetHole(Character hero)
    {
        m_allotList.TryAdd(hero.code, m_allotList.Count);
        if (GameSceneManager.Instance.mapsettingData is { } map)
            m_space = map.MapAi is 9 or 12 or 13 ? ArenaSpace : Space;
        return new(m_space, 0, 0);
    }

    public int GetHoleIndex(Character hero) => m_allotList.GetValueOrDefault(hero.code);

    /// <summary>The row behind the player that is free for this partner; the player's own position when all are taken.</summary>
    public Vector3 GetHoleEx(Character partner)
    {
        if (!m_allotListEx.TryGetValue(partner.code, out var row))
        {
            foreach (var other in m_allotListEx.Keys)
                if (GameSceneManager.Instance.FindEntity(other) == null) m_allotListEx.Remove(other);
            while (row < Rows && m_allotListEx.ContainsValue(row)) row++;
            if (row == Rows) return Vector3.Zero;
            m_allotListEx[partner.code] = row;
        }
        return m_posListEx[row];
    }

    /// <summary>A boss is casting a great skill at the player.</summary>
    public void BossUseSkill(ulong boss)
    {
        foreach (var ai in m_aiList) ai.AvoidBossSkill(boss);
    }

    public void ClearTarget()
    {
        m_attackPos.Clear();
        m_allotList.Clear();
        m_allotListEx.Clear();
        m_aiList.Clear();
    }

    /// <summary>Ends the cinematic of the great skill that a partner is showing, or otherwise the player's.</summary>
    public void StopCinematic() =>
        m_aiList.Select(ai => ai.Owner).Append(Owner).FirstOrDefault(who => who.HasFlag(ECharacterFlag.ReforceAnim))?.StopCinematic();

    public bool IsUsingSpecSkill() => Owner.IsUsingSpecSkill() || m_aiList.Exists(static ai => !ai.Owner.IsDead() && ai.Owner.IsUsingSpecSkill());

    public bool IsNeedCure() => Needs(Owner, m_cureHPRes.Player) || m_aiList.Exists(ai => Needs(ai.Owner, m_cureHPRes.Partner));

    private static bool Needs(Character who, int share) => (float)who.BattleHp / who.MaxHP <= share / 10000f;

    public void Update(float dt)
    {
        if (Owner.AI is not { Run: true }) return;
        m_changeTeamCD = Math.Max(m_changeTeamCD - dt, 0);
        if (Owner.IsLocalPlayer() || m_changeTeamCD > 0 || IsUsingSpecSkill()) return;
        NetSender.Instance.SendRequestChangeBattleHeroTeam(Owner.code);
        m_changeTeamCD = TeamPause;
    }

    public void SetAttackPos(AIState ai, Vector3 pos) => m_attackPos[ai] = pos;

    public void RemoveAttackPos(AIState? ai)
    {
        if (ai != null) m_attackPos.Remove(ai);
    }

    /// <summary>The position from which the fighter can reach its target. It changes at most once a second.</summary>
    public Vector3 GetAttackPos(AIState ai, Character? target, float range)
    {
        var fighter = ai.Owner;
        if (target == null) return m_attackPos.GetValueOrDefault(ai, fighter.position);
        var distance = fighter.GetDistance2d(target.position);
        if (CombatUtils.IsMutilMap() || GameSceneManager.Instance.IsYanMoGuide)
        {
            // On crowded maps other fighters are ignored.
            if (distance <= range) return fighter.position;
            if (ai.m_getPosTime != 0 && m_attackPos.TryGetValue(ai, out var way)) return way;
            var point = target.position2d + (fighter.position2d - target.position2d).Normalized * range;
            if (!Skill.IsBlocked(point))
            {
                ai.m_getPosTime = CrowdPause;
                return m_attackPos[ai] = point.GetTerrainPosition();
            }
        }
        if (ai.ForceAttackPos && m_attackPos.TryGetValue(ai, out var kept)) return kept;
        if (distance <= range)
        {
            if (CheckPos(ai, fighter.position2d)) return m_attackPos[ai] = fighter.position;
            range = distance;
        }
        if (ai.m_getPosTime != 0) return m_attackPos.GetValueOrDefault(ai, fighter.position);
        ai.ResetGetPosTime();
        return CalcAttackPos(ai, target, range, EAttackPosPrior.Normal);
    }

    /// <summary>Assigns a free position around the target. Without one the fighter walks straight up to it.</summary>
    public Vector3 CalcAttackPos(AIState ai, Character tar, float dis, EAttackPosPrior prior) =>
        CalcPos(ai, tar, dis, true, prior) || CalcPos(ai, tar, dis, false, prior)
            ? m_attackPos[ai]
            : tar.position + (ai.Owner.position - tar.position).Normalized * dis;

    private bool CalcPos(AIState ai, Character tar, float dis, bool loopIn, EAttackPosPrior prior)
    {
        var side = prior switch
        {
            EAttackPosPrior.Normal => AttackPlaces<AIState>.SideOf(ai.Owner, tar),
            EAttackPosPrior.Behind => -tar.GetFacingDirection2d(),
            _ => Vector2.Zero,
        };
        _places ??= AttackPlaces<AIState>.OfPlayers(CheckPos);
        if (tar.IsDead() || _places.CalcPos(ai, tar, side, dis, loopIn) is not { } place) return false;
        SetAttackPos(ai, place);
        return true;
    }

    private bool CheckPos(AIState ai, Vector2 point)
    {
        var fighter = ai.Owner;
        if (Skill.IsBlocked(point) || IsPromised(ai, point)) return false;
        foreach (var code in fighter.GetTargetList((int)Force.Enemy))
        {
            if (GameSceneManager.Instance.FindEntity(code) is not Character enemy || enemy.IsDead()) continue;
            if (!NetCmdUtils.CheckCollide(fighter, point, enemy, enemy.position2d)) return false;
        }
        foreach (var code in fighter.GetTargetList((int)Force.Friend))
        {
            if (code == fighter.code || GameSceneManager.Instance.FindEntity(code) is not Character friend || friend.IsDead())
                continue;
            if (!NetCmdUtils.CheckCollide(fighter, point, friend, friend.position2d) || friend.AIManager?.IsPromised(ai, point) == true)
                return false;
        }
        // Only a player controlled by its AI would step aside; one controlled by hand has to be avoided.
        return GameSceneManager.Instance.localPlayer is not { } local || local == fighter || local.AI is { Run: true }
            || NetCmdUtils.CheckCollide(fighter, point, local, local.position2d);
    }

    /// <summary>Is another fighter already walking to that position?</summary>
    private bool IsPromised(AIState ai, Vector2 point)
    {
        foreach (var (other, place) in m_attackPos)
            if (other != ai && !NetCmdUtils.CheckCollide(ai.Owner, point, other.Owner, place.ToVector2())) return true;
        return false;
    }
}
