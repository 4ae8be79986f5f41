using VeRazov;

namespace Mirad;

/// <summary>Which targets a skill prefers when it finds more than it can hit.</summary>
public enum SearchRule { DirNear = -1, Radom = 0, HpMin = 1, HpMax = 2, DisNear = 3, DisFar = 4 }

/// <summary>The kind of characters that a skill can target.</summary>
public enum TargetType { All = 0, Player = 1, Monster = 2 }

// Which characters a skill hits, and which one it is aimed at.
public static partial class CombatUtils
{
    private const float MachineReach = 8;

    /// <summary>The distance at which an AI detects enemies.</summary>
    public const float m_searchViewDistance = 20;

    private static readonly List<ulong> _SearchList = [];
    // The candidates of each row of a skill.
    private static readonly List<ulong>[] _TargetList = [[], [], [], [], []];
    private static readonly HashSet<ulong> _taken = [];

    /// <summary>The codes of the characters that a hit affects. The list is only valid until the next search.</summary>
    /// <param name="checkDead">Leave out characters that are about to die.</param>
    /// <param name="check">Must not start another search, since the lists are shared.</param>
    public static List<ulong> GetSkillTarget(Character user, SkillProtoClient? skillProto, bool checkDead, Func<Character, Character, bool>? check)
    {
        _SearchList.Clear();
        _taken.Clear();
        if (skillProto?.Target is not { } rows || IsHeldBack(user, skillProto)) return _SearchList;
        for (var i = 0; i < rows.Count && i < _TargetList.Length; i++)
        {
            if (rows[i] is not [var force, var type, var rule, var most]) continue;
            var found = GetSearchList(force, user, (TargetType)type, i, skillProto.m_skillEffect, checkDead, check);
            // On the open hunting maps a hit affects everybody in its area.
            if (Scene.currentMapAI != EMapAI.NormalMain && found.Count > most)
                Choose(user, (SearchRule)rule, found, Math.Max(most, 0));
            foreach (var code in found)
                if (_taken.Add(code)) _SearchList.Add(code);
        }
        if (user.IsLocalPlayer()) AddAttackObject(user);
        return _SearchList;
    }

    public static List<ulong> GetSkillTarget(Character user, uint skillId, bool checkDead) =>
        GetSkillTarget(user, user.skillComponent?.GetSkillProto(skillId, 1), checkDead, null);

    // A player under protection can't attack either.
    private static bool IsHeldBack(Character user, SkillProtoClient skill) =>
        skill.m_skillEffect == ESkillEffect.Attack && user.IsLocal() && user.HasFlag(ECharacterFlag.PKProtect);

    private static List<ulong> GetSearchList(int forceType, Character user, TargetType type, int index, ESkillEffect effect, bool checkDead,
        Func<Character, Character, bool>? check)
    {
        var found = _TargetList[index];
        found.Clear();
        var view = ViewOf(user);
        foreach (var code in user.GetTargetList(forceType))
            if (IsTarget(user, code, type, effect, checkDead, view, check)) found.Add(code);
        return found;
    }

    private static bool IsTarget(Character user, ulong code, TargetType type, ESkillEffect effect, bool checkDead, float view,
        Func<Character, Character, bool>? check)
    {
        // Tested first, because most candidates are outside the area.
        if (Scene.FindEntity(code) is not Character target || check?.Invoke(user, target) == false || _taken.Contains(code)) return false;
        if (type == TargetType.Player && !target.IsPlayer() || type == TargetType.Monster && !target.IsMonster()) return false;
        return CheckTarget(user, target, effect, checkDead) && SquaredDistance(user, target) <= view * view;
    }

    /// <summary>Is there anybody to aim the skill at? An AI asks this of each of its skills, so it doesn't look for the best target.</summary>
    public static bool HasTarget(Character user, uint skillId, Func<Character, Character, bool>? check = null)
    {
        _taken.Clear();
        if (user.skillComponent?.GetSkillProto(skillId, 1) is not { Target: { } rows } skill || IsHeldBack(user, skill)) return false;
        var view = ViewOf(user);
        foreach (var row in rows)
        {
            if (row is not [var force, var type, _, _]) continue;
            foreach (var code in user.GetTargetList(force))
                if (IsTarget(user, code, (TargetType)type, skill.m_skillEffect, true, view, check)) return true;
        }
        return false;
    }

    /// <summary>The distance up to which its skills find targets.</summary>
    public static float ViewOf(Character user) => user.IsLocal() ? globalSetupData.Get("FindTarget")?.Param ?? float.MaxValue : float.MaxValue;

    private static bool CheckTarget(Character user, Character source, ESkillEffect effect, bool checkDead)
    {
        if (effect == ESkillEffect.Attack && !source.IsCanAttack()) return false;
        if (checkDead && source.HasFlag(ECharacterFlag.Dead | ECharacterFlag.WillDead)) return false;
        return !(user.IsLocalPlayer() && source.IsConvoy() && source.IsLocal());
    }

    private static void Choose(Character user, SearchRule rule, List<ulong> found, int most)
    {
        if (rule == SearchRule.Radom)
        {
            while (found.Count > most) found.RemoveAt(Dice.Range(0, found.Count));
            return;
        }
        SortTargetList(user, rule, found);
        found.RemoveRange(most, found.Count - most);
    }

    // Machines on the map are neutral, but can still be hit.
    private static void AddAttackObject(Character user)
    {
        foreach (var machine in Scene.attackableObjects)
            if (machine.IsCanAttack() && user.GetDistance2d(machine.position) <= MachineReach && _taken.Add(machine.code))
                _SearchList.Add(machine.code);
    }

    /// <summary>Whom a cast is aimed at; 0 for nobody.</summary>
    public static ulong GetSkillMainTarget(Character? user, SkillProtoClient? skillProto, bool checkDead,
        Func<Character, Character, bool>? check = null)
    {
        _SearchList.Clear();
        _taken.Clear();
        if (user == null || skillProto?.Target is not { } rows || IsHeldBack(user, skillProto)) return 0;
        for (var i = 0; i < rows.Count && i < _TargetList.Length; i++)
        {
            if (rows[i] is not [var force, var type, _, _]) continue;
            var found = GetSearchList(force, user, (TargetType)type, i, skillProto.m_skillEffect, checkDead, check);
            if (found.Count > 0) return SearchRuleTarget(user, found);
        }
        return 0;
    }

    public static ulong GetSkillMainTarget(Character user, uint skillId, bool checkDead) =>
        GetSkillMainTarget(user, user.skillComponent?.GetSkillProto(skillId, 1), checkDead);

    public static bool FacesBoss(Character fighter)
    {
        foreach (var code in fighter.GetTargetList((int)Force.Enemy))
            if (Scene.FindEntity(code) is Character enemy && enemy.IsMonsterBoss()) return true;
        return false;
    }

    // A follower targets whatever is nearest to its owner.
    private static ulong SearchRuleTarget(Character user, List<ulong> searchList)
    {
        if (!user.IsLocalPlayer()) return SortDefault(searchList, GetCheckTarget(user));
        m_sortUser = user;
        var best = searchList[0];
        foreach (var code in searchList)
            if (SortFinal(code, best) < 0) best = code;
        return best;
    }

    /// <summary>The index of the character's kind in the threat table; 0 for none.</summary>
    public static int GetCharacterHateIndex(Character character)
    {
        const int FirstMonster = 3000, LastMonsterType = 7;
        if (character.IsPlayer()) return character.dataId;
        return character is Monster { MonsterBaseData.MonsterType: >= 0 and <= LastMonsterType and var type } ? FirstMonster + type : 0;
    }

    /// <summary>From how far the skill can be begun.</summary>
    public static float GetSkillMaxRange(Character? user, Character tar, uint id)
    {
        const float CreatedMonster = 3, Margin = 0.1f;
        if (user?.skillComponent is not { } skills) return 0;
        if (user.IsCreateCharacter() && user.IsMonster()) return CreatedMonster;
        if (skills.GetSkillProto(id, 1) is not { MaxDistance: { } reach } proto) return 0;
        if (proto.m_isScaleForBody && proto.m_effectType != SkillEffectType.Missile) reach *= user.BodyScale;
        var rushes = Scene.currentMapAI == EMapAI.NormalMain && tar.IsMonster() && (user.IsLocalPlayer() || user.IsPet()) && !user.IsUseSkilling()
            && reach - Margin <= Skill.RushDistance && Skill.IsRushReady && AnimationEventData.GetSkillData(proto.m_actionID)?.IsRush == true
            && Skill.CanRushTo(user, tar);
        return (rushes ? Skill.RushDistance : reach) + tar.CollideRadius - Margin;
    }
}
