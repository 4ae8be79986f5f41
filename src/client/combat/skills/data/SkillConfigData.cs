using Common;

namespace Mirad;

/// <summary>The timeline of a skill action, and the behaviour of its hits. Read once from its file, and shared by all casts.</summary>
public sealed class SkillConfigData
{
    public const int FramesPerSecond = 30;

    // A null marks a damaged file, so that the error is only reported once.
    private static readonly Dictionary<int, SkillConfigData?> m_config = [];

    internal int m_id, m_hitCount = 1, m_repelDirType, m_totalFrame;
    internal bool m_isOpenHitOffset, m_isRepelBoss, m_isInBeAttackState, m_isShowHitVFX, m_isOpenShake, m_isNeedHit, m_isOpenFrameFreeze,
        m_isFollow = true, m_usePhantom, m_isRush;
    internal List<HitOffset>? m_hitOffset;
    internal List<float>? m_hitFlash;
    internal List<BeAttackData>? m_beAttackData;
    internal HitShake? m_shake;
    internal SkillDamageType m_damageType;
    internal float m_delayTime, m_intervalTime, m_limitRange, m_delayPhantomTime, m_deltaPhantomTime, m_endPhantomTime, m_rushTime;
    internal List<SkillRangeData>? m_rangeData;
    private readonly List<SkillEventData> m_animEventList = [];
    internal MoveCurves? m_move, m_camera;

    public int ID => m_id;
    /// <summary>The number of hits, from the action's row.</summary>
    public int HitCount => m_hitCount;
    /// <summary>Hits push their targets back by the entries of <see cref="HitOffset"/>, one for each hit.</summary>
    public bool IsOpenHitOffset => m_isOpenHitOffset;
    public List<HitOffset>? HitOffset => m_hitOffset;
    public bool IsRepelBoss => m_isRepelBoss;
    /// <summary>A character that is hit can't act until its reaction is over.</summary>
    public bool IsInBeAttackState => m_isInBeAttackState;
    public int RepelDirType => m_repelDirType;
    /// <summary>Hits push away from the centre of the area instead of in the direction of the attack.</summary>
    public bool IsRepelledFromCentre => m_repelDirType == 1;
    public List<float>? HitFlash => m_hitFlash;
    public List<BeAttackData>? BeAttackData => m_beAttackData;
    public bool IsShowHitVFX => m_isShowHitVFX;
    public bool IsOpenShake => m_isOpenShake;
    public bool IsNeedHit => m_isNeedHit;
    public HitShake? Shake => m_shake;
    public bool IsOpenFrameFreeze => m_isOpenFrameFreeze;
    public SkillDamageType DamageType => m_damageType;
    /// <summary>Of timed hits, in milliseconds.</summary>
    public float DelayTime => m_delayTime;
    public float IntervalTime => m_intervalTime;
    /// <summary>The area of the hits moves with the caster.</summary>
    public bool IsFollow => m_isFollow;
    public float LimitRange => m_limitRange;
    /// <summary>The areas of the hits, one for each.</summary>
    public List<SkillRangeData>? RangeData => m_rangeData;
    public int TotalFrame => m_totalFrame;
    public List<SkillEventData> AnimEventList => m_animEventList;
    /// <summary>The distance that the caster, and the camera, have moved forward at a time.</summary>
    public MoveCurves? Move => m_move;
    public MoveCurves? Camera => m_camera;
    public bool UsePhantom => m_usePhantom;
    /// <summary>Of phantoms, in seconds.</summary>
    public float DelayPhantomTime => m_delayPhantomTime;
    public float DeltaPhantomTime => m_deltaPhantomTime;
    public float EndPhantomTime => m_endPhantomTime;
    /// <summary>The caster first rushes to its target, for this many seconds.</summary>
    public bool IsRush => m_isRush;
    public float RushTime => m_rushTime;

    public Curve? GetMoveChild() => Move?.m_curve;
    public Curve? GetCameraChild() => Camera?.m_curve;
    public void AddEvent(SkillEventData data) => m_animEventList.Add(data);

    public static IReadOnlyDictionary<int, SkillConfigData?> GetAll() => m_config;

    internal static void Reset() => m_config.Clear();

    internal static SkillConfigData? Find(int actionID) => m_config.TryGetValue(actionID, out var known) ? known : ReadBinary(actionID);

    private static SkillConfigData? ReadBinary(int actionID)
    {
        var path = ResourcesUtils.GetAssetRealPath($"SkillConfig/{actionID}.bin");
        // Most actions have no file, so opening it must not wait for a download.
        using var stream = FileUtilsExtend.FileExist(path) ? FileUtilsExtend.OpenFileStream(path) : null;
        if (stream == null) return null;
        try
        {
            return m_config[actionID] = SkillConfigReader.Read(stream);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Log.Error($"SkillConfig/{actionID}.bin is damaged, so its casts have no timeline: {e.Message}");
            return m_config[actionID] = null;
        }
    }
}

/// <summary>Whether hits are triggered by timeline events, or at intervals.</summary>
public enum SkillDamageType { HitEvent = 0, Space = 1 }
