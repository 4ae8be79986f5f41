/*
 * Decodes one skill's binary configuration into a SkillConfigData in a single forward pass. The
 * static Read wraps the stream; the private Read then takes the fields in file order and leaves
 * events, movements and lists to helpers that advance the same reader. Fields carry no tags, so
 * reading one value too few or too many shifts everything after it. The stream must be seekable,
 * because Count compares its length and position.
 */
namespace Mirad;

/// <summary>Reads the file of a skill action: little-endian, lists preceded by their counts, optional parts preceded by a flag.</summary>
internal readonly struct SkillConfigReader
{
    private readonly BinaryReader _in;

    private SkillConfigReader(BinaryReader reader) => _in = reader;

    public static SkillConfigData Read(Stream stream) => new SkillConfigReader(new BinaryReader(stream)).Read();

    private SkillConfigData Read()
    {
        var id = _in.ReadInt32();
        var data = new SkillConfigData { m_id = id, m_hitCount = SkillActionnewData.Get(id)?.DurationTimes ?? 1 };
        // An event takes at least 8 bytes, frame and id, since some ids have no payload.
        for (var left = Count(8); left > 0; left--) data.AddEvent(Event());
        data.m_move = Movement();
        data.m_camera = Movement();
        data.m_totalFrame = _in.ReadInt32();
        _in.ReadInt32(); // A hit count; the table's counts.
        data.m_repelDirType = _in.ReadInt32();
        data.m_isOpenHitOffset = Flag();
        if (data.m_isOpenHitOffset)
        {
            data.m_isRepelBoss = Flag();
            data.m_isInBeAttackState = Flag();
            data.m_hitOffset = Many(8, static file => new HitOffset(file.ReadSingle(), file.ReadSingle()));
        }
        data.m_hitFlash = Many(4, static file => file.ReadSingle());
        data.m_beAttackData = Many(5, static file => new BeAttackData((BeAttackType)file.ReadInt32(), file.ReadBoolean()));
        data.m_isShowHitVFX = Flag();
        data.m_isOpenShake = Flag();
        data.m_isNeedHit = Flag();
        // The shake values follow m_isNeedHit, not their own flag, so this test can't move up.
        if (data.m_isOpenShake)
            data.m_shake = new HitShake((CameraShaker.Type)_in.ReadInt32(), _in.ReadSingle(), _in.ReadSingle(), _in.ReadInt32());
        data.m_isOpenFrameFreeze = Flag();
        data.m_damageType = (SkillDamageType)_in.ReadInt32();
        data.m_delayTime = _in.ReadSingle();
        data.m_intervalTime = _in.ReadSingle();
        data.m_isFollow = Flag();
        Flag(); // Whether the editor copied the areas.
        data.m_rangeData = Many(16, static file => new SkillRangeData((TargetSearchType)file.ReadInt32(), file.ReadSingle(),
            file.ReadSingle(), file.ReadSingle()));
        data.m_limitRange = _in.ReadSingle();
        data.m_usePhantom = Flag();
        data.m_delayPhantomTime = _in.ReadSingle();
        data.m_deltaPhantomTime = _in.ReadSingle();
        data.m_endPhantomTime = _in.ReadSingle();
        data.m_isRush = Flag();
        if (data.m_isRush) data.m_rushTime = _in.ReadSingle();
        return data;
    }

    private SkillEventData Event()
    {
        var frame = _in.ReadInt32();
        var id = (SkillEventID)_in.ReadInt32();
        return new SkillEventData(frame, id, GetEventData(id));
    }

    /// <summary>
    /// The id alone decides how many bytes follow. ChangePoint, for example, reads none and gives
    /// null, so an event that gains a payload needs a case here.
    /// </summary>
    private SE_Base? GetEventData(SkillEventID eventID) => eventID switch
    {
        SkillEventID.PlayVFX => new SE_VFX(_in.ReadInt32(), Flag()),
        SkillEventID.Hit or SkillEventID.HideBody => new SE_Bool(Flag()),
        SkillEventID.Missile or SkillEventID.TriggerBuff or SkillEventID.TriggerSkill or SkillEventID.StopVFX or SkillEventID.HitLight
            or SkillEventID.FrameFreeze => new SE_Int(_in.ReadInt32()),
        SkillEventID.TimeScale or SkillEventID.BodyScale => new SE_Float(_in.ReadSingle()),
        SkillEventID.PostProcess => Process(),
        SkillEventID.Recal => new SE_Recal(_in.ReadInt32(), Flag(), _in.ReadSingle()),
        _ => null,
    };

    private SE_Process Process()
    {
        var open = Flag();
        var type = _in.ReadInt32();
        return new SE_Process(open, type, open ? Many(4, static file => file.ReadSingle()) : null);
    }

    /// <summary>
    /// The first flag tells whether there is a movement, the second whether it has a curve. Null
    /// and a MoveCurves without keys are therefore different results.
    /// </summary>
    private MoveCurves? Movement()
    {
        if (!Flag()) return null;
        var movement = new MoveCurves();
        if (!Flag()) return movement;
        movement.m_curve = ReadCurvesData();
        foreach (var key in movement.m_curve.Keys) movement.m_key.Add(new(Skill.FrameAt(key.Time), key.Value));
        return movement;
    }

    /// <summary>
    /// Each key takes 20 bytes: four floats and an integer that is read only to advance. An empty
    /// list becomes a curve without keys.
    /// </summary>
    private Curve ReadCurvesData() => new([.. Many(20, static file =>
    {
        var key = new CurveKey(file.ReadSingle(), file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
        file.ReadInt32(); // How the editor drew the tangents.
        return key;
    }) ?? []]);

    private bool Flag() => _in.ReadByte() != 0;

    /// <summary>
    /// Returns null, not an empty list, for a count of zero or less. The reader is passed to the
    /// callback because a lambda in a struct can't capture its fields.
    /// </summary>
    private List<T>? Many<T>(int size, Func<BinaryReader, T> read)
    {
        var count = Count(size);
        if (count <= 0) return null;
        var list = new List<T>(count);
        while (list.Count < count) list.Add(read(_in));
        return list;
    }

    // Limits a count to what the file can contain, so that damaged data can't allocate huge lists.
    private int Count(int size)
    {
        var count = _in.ReadInt32();
        var left = _in.BaseStream.Length - _in.BaseStream.Position;
        // The product is computed as long, since 600,000,000 entries of 8 bytes would overflow an
        // int. With 40 bytes left, 3 entries of 16 need 48 and throw. Negative counts pass, and
        // callers treat them as empty.
        return (long)count * size <= left ? count : throw new InvalidDataException($"{count} entries of {size} bytes in the {left} bytes left.");
    }
}
