using Common;

namespace Mirad;

/// <summary>The timeline of a skill action, and how its hits behave. Read once from its file, shared by all casts.</summary>
public sealed class SkillConfigData
{
    public const int FramesPerSecond = 30;

    // A null stands for a file that is damaged: it is reported once, not in every cast.
    private static readonly Dictionary<int, SkillConfigData?> m_config = [];

    public int ID { get; internal init; }
    /// <summary>How often the action hits, as its row says.</summary>
    public int HitCount { get; internal set; } = 1;
    /// <summary>Hits push their targets back by the steps of <see cref="HitOffset"/>, one for each hit.</summary>
    public bool IsOpenHitOffset { get; internal set; }
    public List<HitOffset>? HitOffset { get; internal set; }
    public bool IsRepelBoss { get; internal set; }
    /// <summary>Whoever is hit does nothing else until its reaction is over.</summary>
    public bool IsInBeAttackState { get; internal set; }
    /// <summary>1 pushes away from the middle of the area instead of along the blow.</summary>
    public int RepelDirType { get; internal set; }
    public List<float>? HitFlash { get; internal set; }
    public List<BeAttackData>? BeAttackData { get; internal set; }
    public bool IsShowHitVFX { get; internal set; }
    public bool IsOpenShake { get; internal set; }
    public bool IsNeedHit { get; internal set; }
    public HitShake? Shake { get; internal set; }
    public bool IsOpenFrameFreeze { get; internal set; }
    public SkillDamageType DamageType { get; internal set; }
    /// <summary>Of timed hits, in milliseconds.</summary>
    public float DelayTime { get; internal set; }
    public float IntervalTime { get; internal set; }
    /// <summary>The area of the hits walks along with the caster.</summary>
    public bool IsFollow { get; internal set; } = true;
    public float LimitRange { get; internal set; }
    /// <summary>Where the hits strike, one area for each.</summary>
    public List<SkillRangeData>? RangeData { get; internal set; }
    public int TotalFrame { get; internal set; }
    public List<SkillEventData> AnimEventList { get; } = [];
    /// <summary>How far the caster, and the camera, have moved ahead by then.</summary>
    public MoveCurves? Move { get; internal set; }
    public MoveCurves? Camera { get; internal set; }
    public bool UsePhantom { get; internal set; }
    /// <summary>Of phantoms, in seconds.</summary>
    public float DelayPhantomTime { get; internal set; }
    public float DeltaPhantomTime { get; internal set; }
    public float EndPhantomTime { get; internal set; }
    /// <summary>The caster first rushes to its target, for so many seconds.</summary>
    public bool IsRush { get; internal set; }
    public float RushTime { get; internal set; }

    public Curve? GetMoveChild() => Move?.m_curve;
    public Curve? GetCameraChild() => Camera?.m_curve;
    public void AddEvent(SkillEventData data) => AnimEventList.Add(data);

    public static IReadOnlyDictionary<int, SkillConfigData?> GetAll() => m_config;

    internal static void Forget() => m_config.Clear();

    internal static SkillConfigData? Find(int actionID)
    {
        if (m_config.TryGetValue(actionID, out var known)) return known;
        string path = ResourcesUtils.GetAssetRealPath($"SkillConfig/{actionID}.bin");
        // Most actions without a file never get one: they must not wait for it.
        return FileUtilsExtend.FileExist(path) && FileUtilsExtend.OpenFileStream(path) is { } stream ? m_config[actionID] = Read(stream, actionID) : null;
    }

    private static SkillConfigData? Read(Stream stream, int actionID)
    {
        using (stream)
        {
            try
            {
                return SkillConfigReader.Read(stream);
            }
            catch (Exception e) when (e is IOException or InvalidDataException)
            {
                Log.Error($"SkillConfig/{actionID}.bin is damaged, so its casts have no timeline: {e.Message}");
                return null;
            }
        }
    }
}

/// <summary>Where casts find their timelines.</summary>
public static class AnimationEventData
{
    /// <summary>Null for an action without a file.</summary>
    public static SkillConfigData? GetSkillData(int actionID) => SkillConfigData.Find(actionID);
}

/// <summary>When hits come: at events of the timeline, or at intervals.</summary>
public enum SkillDamageType { HitEvent = 0, Space = 1 }

public enum TargetSearchType { SelfCircle = 1, SelfSector = 2, SelfRectangle = 3, TargetCircle = 4 }

public enum BeAttackType { Normal = 0, Dizzy = 1, Float = 2, LieDown = 3 }

/// <summary>How targets take a hit, and whether it moves them.</summary>
public sealed record BeAttackData(BeAttackType m_beAttackType, bool m_isOffset);

/// <summary>A push: how far, and in how many seconds.</summary>
public sealed record HitOffset(float m_offset, float m_time);

/// <summary>An area: its angle is the opening of a sector in degrees and the width of a rectangle, its offset the way ahead of the caster.</summary>
public sealed record SkillRangeData(TargetSearchType m_targetSearch, float m_offset, float m_range, float m_angle);

public readonly record struct SkillKeyFrame(int m_frame, float m_pos);

/// <summary>A movement over the time of a cast. Without a curve nothing moves.</summary>
public sealed class MoveCurves
{
    public Curve? m_curve;
    public readonly List<SkillKeyFrame> m_key = [];
}
