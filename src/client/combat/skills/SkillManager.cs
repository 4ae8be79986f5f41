/*
 * Turns rows of the skill and action tables into prototypes. GetSkillProto keeps one shared
 * prototype per id in m_skillProtos, while LoadSkillProto builds a new one at each call, which the
 * caller may change. Building first checks the lengths of the row's lists, then fills in the
 * action's values and last the skill's own. An id that fails goes through Refuse into _broken and
 * yields null from then on.
 */
using Network.Messages;

namespace Mirad;

/// <summary>All skills of the game: their prototypes, and the casts created from them.</summary>
public sealed partial class SkillManager : Singleton<SkillManager>
{
    // Shared by all prototypes whose columns are empty, so these lists must not be changed.
    public static readonly List<SFXCfg> DefaultEmptyListSFXCfg = [];
    public static readonly List<string> DefaultEmptyListString = [];
    /// <summary>
    /// Holds a single 0, unlike the other defaults: a prototype whose action has no VfxBind gets
    /// this list, so index 0 exists there.
    /// </summary>
    public static readonly List<sbyte> DefaultEmptyListBytes = [0];
    public static readonly List<CostCfg> DefaultEmptyListCostCfg = [];
    public static readonly SFXCfg DefaultEmptySFXCfg = new();
    public static readonly MoodSFXCfg DefaultEmptyMoodSFXCfg = new([], []);

    private readonly Dictionary<uint, SkillProtoClient> m_skillProtos = [];
    /// <summary>
    /// Ids refused by LoadSkillProto. Later calls stop at this set, so the error is logged once per
    /// id and not at every lookup.
    /// </summary>
    private readonly HashSet<uint> _broken = [];

    /// <summary>The server's last corrections of the player's skills.</summary>
    public List<SkillFix>? SkillFixData { get; set; }

    public SkillManager() => RegisterSkills();

    public override void Uninitialize()
    {
        Release();
        SkillConfigData.Reset();
    }

    /// <summary>Clears the shared prototypes; existing references stay valid.</summary>
    public void Release() => m_skillProtos.Clear();

    /// <summary>The shared prototype; null when the tables have no such skill.</summary>
    public SkillProtoClient? GetSkillProto(uint id)
    {
        if (m_skillProtos.TryGetValue(id, out var known)) return known;
        // A null result is not stored, so an unknown id is looked up in the table again at the
        // next call.
        if (LoadSkillProto(id) is not { } made) return null;
        return m_skillProtos[id] = made;
    }

    /// <summary>A prototype of one's own.</summary>
    public SkillProtoClient? LoadSkillProto(uint id, int level = 1)
    {
        if (SkillBaseData.Get((int)id) is not { } row || _broken.Contains(id)) return null;
        // The minimum counts match the highest indexes that TakeSkill reads: SkillType[2],
        // CDPara[4] and SkillEffect[2]. A null list fails the pattern too, which is why TakeSkill
        // can use these columns without null checks. Raise the count here before reading a further
        // value there.
        if (row.SkillType is not { Count: >= 3 } || row.CDPara is not { Count: >= 5 } || row.SkillEffect is not { Count: >= 3 })
            return Refuse(id, "lacks values in SkillType, CDPara or SkillEffect");
        var proto = new SkillProtoClient { m_id = id, m_level = level, m_actionID = row.SkillAction };
        try
        {
            // A skill without an action row is still valid; its action fields then keep the
            // initial values of SkillProtoClient.
            if (SkillActionnewData.Get(row.SkillAction) is { } action) TakeAction(proto, action);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            // The half-filled prototype is dropped, so a caller gets either a complete one or
            // null. Exceptions of other types pass through to the caller.
            return Refuse(id, $"has an action {row.SkillAction} with an invalid text ({e.Message})");
        }
        TakeSkill(proto, row);
        return proto;
    }

    /// <summary>
    /// Returns null so that a failed check can log, remember the id and leave in one statement.
    /// </summary>
    private SkillProtoClient? Refuse(uint id, string reason)
    {
        Log.Error($"Skill {id} {reason}: nobody can use it.");
        _broken.Add(id);
        return null;
    }

    /// <summary>
    /// Needs a row that has passed the count checks in LoadSkillProto.
    /// </summary>
    private static void TakeSkill(SkillProtoClient proto, SkillBaseData row)
    {
        // CDPara holds the cool-down group, cool-down, initial cool-down, number of uses and
        // attack delay, in this order. The table has times in milliseconds, the prototype in
        // seconds: [2, 8000, 0, 1, 300] gives group 2, 8 s, no initial cool-down, one use and a
        // delay of 0.3 s.
        var (times, effect) = (row.CDPara!, row.SkillEffect!);
        proto.m_name = TextManager.Instance.GetStringByName(row.Name);
        proto.m_combSkills = Copy(row.CombPara);
        proto.m_icon = row.Icon;
        proto.m_showType = (SkillShowType)row.SkillType![2];
        (proto.m_cdTeam, proto.m_coolDown, proto.m_initCD, proto.m_useTime, proto.m_attackDelay) =
            (times[0], times[1] / 1000f, times[2] / 1000f, times[3], times[4] / 1000f);
        // Here every value but 0 means yes, while the flags compared in TakeAction need exactly 1.
        proto.m_canBreak = row.CanBreak != 0;
        (proto.m_skillEffect, proto.m_skillRatio, proto.m_skillValue) = ((ESkillEffect)effect[0], effect[1], effect[2]);
        proto.OtherEffect = Copy(row.OtherEffect);
        proto.OthEffLimit = Copy(row.OthEffLimit);
        proto.SpecEffect = row.SpeEffect;
        proto.m_damageArray = row.DamageArray;
        // The mere presence of AccuPara makes a skill chargeable, and SkillComponent.IsSkillWaitCD
        // then lets a second press through while the skill is the current cast.
        proto.m_canReady = row.AccuPara != null;
        proto.m_readyParam = row.AccuPara;
        proto.m_priority = row.AutoPrio;
        proto.m_showIcon = row.ShowIcon2;
        proto.m_showIconPng = row.ShowIcon2_png;
        proto.m_skillDistance = row.SkillDistance;
        proto.Target = CopyRows(row.Target);
        // Milliseconds become seconds, and the flag below tells whether there is a warning at all:
        // 1500 gives 1.5 and true, 0 gives 0 and false.
        proto.m_bossEarlyTime = row.WaringTime / 1000f;
        proto.m_bossEarly = row.WaringTime != 0;
        proto.m_rageEnergy = row.RageRec;
        proto.ActivateEffect = CopyRows(row.ActivateEffect);
        proto.TrigPara = CopyRows(row.TrigPara);
        proto.Displacement = Copy(row.Displacement);
        proto.AttrPara = CopyRows(row.AttrPara);
        proto.m_randParam = row.RandPara;
        // Each cost is a pair of type and amount. Null entries and those of another length are
        // left out, so [[1, 50], [2]] gives one cost of 50. Without the column, m_cost keeps its
        // initial value.
        if (row.Cost is { } costs)
            proto.m_cost = [.. costs.Where(cost => cost is { Count: 2 }).Select(cost => new CostCfg((ECostType)cost[0], cost[1]))];
    }

    /// <summary>
    /// The text columns are parsed by SkillTexts, and a FormatException or OverflowException from
    /// here makes LoadSkillProto refuse the whole skill.
    /// </summary>
    private static void TakeAction(SkillProtoClient proto, SkillActionnewData row)
    {
        (proto.m_effectType, proto.m_effectTypeEx) = ((SkillEffectType)row.SkillType, row.SkillTypeEx);
        proto.m_canMove = row.CanMove;
        proto.m_canTurn = row.CanTurn == 1;
        proto.m_angleSpeed = row.AngleSpeed;
        SkillTexts.Animations(row.Animations, proto);
        proto.m_vfxsName = SkillTexts.Names(row.VfxsName);
        proto.m_vfxsScale = row.VfxsScal;
        proto.m_vfxsSlot = SkillTexts.Names(row.VfxsSlots);
        proto.m_vfxStopForSelf = row.VfxDestoryForSelf == 1;
        // Neither the row's list nor the default is copied, so m_vfxBind must only be read.
        proto.m_vfxBind = row.VfxBind ?? DefaultEmptyListBytes;
        proto.m_recalVFX = row.BackAtkVfxs;
        proto.m_missileSfxMode = (SkillMissileSfxMode)row.MissileSfxMode;
        proto.m_missileSfxScale = row.MissileSfxScale;
        proto.m_missileSfxSlots = SkillTexts.Names(row.MissileSfxSlots);
        proto.m_missileVfx = SkillTexts.Names(row.MissileSfx);
        proto.m_missileSpeed = row.MissileSpeed;
        proto.m_missileCurve = row.MissileCurve;
        proto.m_missileStayTime = row.DynamicParam1;
        proto.m_range = row.Range;
        proto.m_angle = row.Angle;
        proto.m_faceToTarget = row.FaceToTarget == 1;
        proto.m_isScaleForBody = row.IsScaleForBody == 1;
        proto.m_isWaitEvent = row.IsWaitEvent == 1;
        proto.m_checkCollideType = (CheckCollideType)row.CheckEnemyCollide;
        proto.m_cinematic = row.CinematicPath;
        proto.m_beAttackedVfxs = SkillTexts.Names(row.BeAtkVfxs);
        proto.m_beAttackedVfxScal = row.BeAtkVfxsScal;
        proto.m_beAttackedVfxSlots = SkillTexts.Names(row.BeAtkSlots);
        proto.m_beAttackedVfxIsScaleForBody = row.IsBeAtkVfxsScalForBody == 1;
        proto.m_beAttackedVFXRotation = row.BeAtkVfxsRotation;
        proto.m_beAttackedShake = row.Shake;
        proto.m_vfxsSound = SkillTexts.Sounds(row.VfxsSounds);
        proto.m_cinemaSound = SkillTexts.Sounds(row.CinematicVfxsSounds);
        proto.m_missileSound = SkillTexts.Sound(row.MissileSound);
        proto.m_beAttackedSounds = SkillTexts.SoundsByIndex(row.BeAtkSound);
        proto.m_moodSounds = SkillTexts.Moods(row.MoodSound);
    }

    // Copies the list, because corrections change it and must not affect the tables.
    private static List<T>? Copy<T>(List<T>? list) => list == null ? null : [.. list];

    /// <summary>
    /// Copies the inner lists as well, since a copy of the outer one alone would still share its
    /// rows with the table. Null rows are dropped and later ones move up: [[1], null, [2]] becomes
    /// [[1], [2]].
    /// </summary>
    private static List<List<T>>? CopyRows<T>(List<List<T>>? rows) =>
        rows == null ? null : [.. rows.Where(row => row != null).Select(row => new List<T>(row))];
}
