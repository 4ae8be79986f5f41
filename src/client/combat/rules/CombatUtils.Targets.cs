using VeRazov;

namespace Mirad;

// Whom does a skill strike, and whom is it aimed at?
public static partial class CombatUtils
{
    private enum TargetType { All = 0, Player = 1, Monster = 2 }
    private enum SearchRule { DirNear = -1, Radom = 0, HpMin = 1, HpMax = 2, DisNear = 3, DisFar = 4 }

    private const int MostRows = 5;
    private const float MachineReach = 8;

    /// <summary>How far an AI looks for somebody to fight.</summary>
    public const float m_searchViewDistance = 20;

    private static readonly List<ulong> _SearchList = [];
    // Who was found, with the number that the rule of a row sorts by.
    private static readonly List<(Character Target, float Key)> _found = [];
    private static readonly HashSet<ulong> _taken = [];

    /// <summary>The codes of those whom a hit strikes. The list is only good until the next search.</summary>
    /// <param name="checkDead">Leaves out who is about to die.</param>
    /// <param name="check">May not start another search.</param>
    public static List<ulong> GetSkillTarget(Character user, SkillProtoClient? skillProto, bool checkDead, Func<Character, Character, bool>? check)
    {
        _SearchList.Clear();
        _taken.Clear();
        if (skillProto?.Target is not { } rows || IsHeldBack(user, skillProto)) return _SearchList;
        for (int i = 0; i < rows.Count && i < MostRows; i++)
        {
            if (rows[i] is not [var force, var type, var rule, var most]) continue;
            Search(user, force, (TargetType)type, skillProto.m_skillEffect, checkDead, check);
            // On the hunting grounds a blow strikes everybody in its way.
            if (Scene.currentMapAI != EMapAI.NormalMain && _found.Count > most) Choose(user, (SearchRule)rule, Math.Max(most, 0));
            foreach (var (target, _) in _found)
                if (_taken.Add(target.code)) _SearchList.Add(target.code);
        }
        if (user.IsLocalPlayer()) AddAttackObject(user);
        return _SearchList;
    }

    public static List<ulong> GetSkillTarget(Character user, uint skillId, bool checkDead) =>
        GetSkillTarget(user, user.skillComponent?.GetSkillProto(skillId, 1), checkDead, null);

    // Whoever is protected does not attack either.
    private static bool IsHeldBack(Character user, SkillProtoClient skill) =>
        skill.m_skillEffect == ESkillEffect.Attack && user.IsLocal() && user.HasFlag(ECharacterFlag.PKProtect);

    private static void Search(Character user, int force, TargetType type, ESkillEffect effect, bool checkDead, Func<Character, Character, bool>? check)
    {
        _found.Clear();
        bool local = user.IsLocal();
        float view = local ? globalSetupData.Get("FindTarget")?.Param ?? float.MaxValue : float.MaxValue;
        var place = user.position2d;
        foreach (ulong code in user.GetTargetList(force))
        {
            if (Scene.FindEntity(code) is not Character target) continue;
            // Most stand outside of the area, so that is asked first.
            if (check?.Invoke(user, target) == false || _taken.Contains(code)) continue;
            if (type == TargetType.Player && !target.IsPlayer() || type == TargetType.Monster && !target.IsMonster()) continue;
            if (effect == ESkillEffect.Attack && !target.IsCanAttack() || checkDead && target.HasFlag(ECharacterFlag.Dead | ECharacterFlag.WillDead)) continue;
            if (user.IsLocalPlayer() && target.IsConvoy() && target.IsLocal()) continue;
            if (local && (target.position2d - place).LengthSquared > view * view) continue;
            _found.Add((target, 0));
        }
    }

    private static void Choose(Character user, SearchRule rule, int most)
    {
        if (rule == SearchRule.Radom)
        {
            while (_found.Count > most) _found.RemoveAt(Dice.Range(0, _found.Count));
            return;
        }
        var from = GetCheckTarget(user).position2d;
        var stick = PlayerController.curDir;
        for (int i = 0; i < _found.Count; i++)
        {
            var target = _found[i].Target;
            float distance = (target.position2d - from).LengthSquared;
            _found[i] = (target, rule switch
            {
                SearchRule.DirNear => -Vector2.Dot((target.position2d - from).Normalized, stick),
                SearchRule.HpMin => Health(target),
                SearchRule.HpMax => -Health(target),
                SearchRule.DisFar => -distance,
                _ => distance,
            });
        }
        _found.Sort(static (a, b) => a.Key.CompareTo(b.Key));
        _found.RemoveRange(most, _found.Count - most);
    }

    private static float Health(Character target) => (float)target.BattleHp / target.MaxHP;

    // Machines that stand in the map are nobody's enemies, and still break.
    private static void AddAttackObject(Character user)
    {
        foreach (var machine in Scene.attackableObjects)
            if (machine.IsCanAttack() && user.GetDistance2d(machine.position) <= MachineReach && _taken.Add(machine.code)) _SearchList.Add(machine.code);
    }

    /// <summary>Whom a cast is aimed at; 0 for nobody.</summary>
    public static ulong GetSkillMainTarget(Character? user, SkillProtoClient? skillProto, bool checkDead)
    {
        _SearchList.Clear();
        _taken.Clear();
        if (user == null || skillProto?.Target is not { } rows || IsHeldBack(user, skillProto)) return 0;
        for (int i = 0; i < rows.Count && i < MostRows; i++)
        {
            if (rows[i] is not [var force, var type, _, _]) continue;
            Search(user, force, (TargetType)type, skillProto.m_skillEffect, checkDead, null);
            if (_found.Count > 0) return Best(user).code;
        }
        return 0;
    }

    public static ulong GetSkillMainTarget(Character user, uint skillId, bool checkDead) =>
        GetSkillMainTarget(user, user.skillComponent?.GetSkillProto(skillId, 1), checkDead);

    public static bool FacesBoss(Character fighter)
    {
        foreach (ulong code in fighter.GetTargetList((int)Force.Enemy))
            if (Scene.FindEntity(code) is Character enemy && enemy.IsMonsterBoss()) return true;
        return false;
    }

    /// <summary>The nearest of these; 0 when none of them is in the scene.</summary>
    public static ulong SortDefault(List<ulong> list, Character user)
    {
        (ulong nearest, float least) = (0, float.MaxValue);
        foreach (ulong code in list)
            if (Scene.FindEntity(code) is Character other && user.GetDistance2d(other.position) is var distance && distance < least)
                (nearest, least) = (code, distance);
        return nearest;
    }

    // The player's wish counts first, then where the stick points, then the distance.
    private static Character Best(Character user)
    {
        bool local = user.IsLocalPlayer();
        var from = GetCheckTarget(user).position2d;
        var wish = local ? GameSettingManager.Instance.TargetSelectSetting : GameSettingManager.ETargetSelectSetting.Normal;
        var stick = local ? PlayerController.curDir : Vector2.Zero;
        Character? best = null;
        (int Wish, float Strength, float Stick, float Distance) bestKey = default;
        foreach (var (target, _) in _found)
        {
            bool wished = wish == GameSettingManager.ETargetSelectSetting.Player ? target.IsPlayer()
                : wish == GameSettingManager.ETargetSelectSetting.Monster && target.IsMonster();
            var key = (wished ? 0 : 1, wish == GameSettingManager.ETargetSelectSetting.Player && Scene.IsPvPGuide ? target.MaxHP : 0f,
                stick == Vector2.Zero ? 0 : -Vector2.Dot((target.position2d - from).Normalized, stick), (target.position2d - from).LengthSquared);
            if (best != null && key.CompareTo(bestKey) >= 0) continue;
            (best, bestKey) = (target, key);
        }
        return best!;
    }

    /// <summary>From how far the skill can be begun.</summary>
    public static float GetSkillMaxRange(Character? user, Character tar, uint id)
    {
        const float CreatedMonster = 3, Margin = 0.1f;
        if (user?.skillComponent is not { } skills) return 0;
        if (user.IsCreateCharacter() && user.IsMonster()) return CreatedMonster;
        if (skills.GetSkillProto(id, 1) is not { m_skillDistance: [_, var reach] } proto) return 0;
        if (proto.m_isScaleForBody && proto.m_effectType != 2) reach *= user.BodyScale;
        bool rushes = Scene.currentMapAI == EMapAI.NormalMain && tar.IsMonster() && (user.IsLocalPlayer() || user.IsPet()) && !user.IsUseSkilling()
            && reach - Margin <= Skill.RushDistance && Skill.IsRushReady && AnimationEventData.GetSkillData(proto.m_actionID)?.IsRush == true
            && !Skill.IsBlocked(Skill.RushPoint(user, tar));
        return (rushes ? Skill.RushDistance : reach) + tar.CollideRadius - Margin;
    }
}
