/*
 * Turns the binary file of one skill action into a SkillConfigData. The private Read walks the
 * stream once from front to back, and Event, Process and Movement take over for the nested parts.
 * They share one BinaryReader, so its position is the only state and the order of the reads is the
 * file format. A file that ends too early or holds an impossible count throws, and
 * SkillConfigData.Find then keeps null for that action.
 */
namespace Mirad;

/// <summary>Reads the file of a skill action: little-endian, lists behind their counts, parts that may be missing behind their flags.</summary>
internal readonly struct SkillConfigReader
{
    private readonly BinaryReader _in;

    private SkillConfigReader(BinaryReader reader) => _in = reader;

    public static SkillConfigData Read(Stream stream) => new SkillConfigReader(new BinaryReader(stream)).Read();

    private SkillConfigData Read()
    {
        int id = _in.ReadInt32();
        var data = new SkillConfigData { ID = id, HitCount = SkillActionnewData.Get(id)?.DurationTimes ?? 1 };
        // 8 bytes are the least an event takes, 4 for its frame and 4 for its ID; arguments come
        // on top. A count of zero or below adds no event.
        for (int left = Count(8); left > 0; left--) data.AddEvent(Event());
        data.Move = Movement();
        data.Camera = Movement();
        data.TotalFrame = _in.ReadInt32();
        _in.ReadInt32(); // A hit count; the table's counts.
        data.RepelDirType = _in.ReadInt32();
        data.IsOpenHitOffset = Flag();
        // The next three fields are in the file only behind this flag. Without it they keep their
        // defaults: false, false and null.
        if (data.IsOpenHitOffset)
        {
            data.IsRepelBoss = Flag();
            data.IsInBeAttackState = Flag();
            data.HitOffset = Many(8, static file => new HitOffset(file.ReadSingle(), file.ReadSingle()));
        }
        data.HitFlash = Many(4, static file => file.ReadSingle());
        data.BeAttackData = Many(5, static file => new BeAttackData((BeAttackType)file.ReadInt32(), file.ReadBoolean()));
        data.IsShowHitVFX = Flag();
        data.IsOpenShake = Flag();
        data.IsNeedHit = Flag();
        // The shake's values stand after IsNeedHit, not directly behind their own flag, so this
        // can't be joined with the read of the flag.
        if (data.IsOpenShake) data.Shake = new HitShake((CameraShaker.Type)_in.ReadInt32(), _in.ReadSingle(), _in.ReadSingle(), _in.ReadInt32());
        data.IsOpenFrameFreeze = Flag();
        data.DamageType = (SkillDamageType)_in.ReadInt32();
        data.DelayTime = _in.ReadSingle();
        data.IntervalTime = _in.ReadSingle();
        data.IsFollow = Flag();
        Flag(); // Whether the editor copied the areas.
        data.RangeData = Many(16, static file => new SkillRangeData((TargetSearchType)file.ReadInt32(), file.ReadSingle(),
            file.ReadSingle(), file.ReadSingle()));
        data.LimitRange = _in.ReadSingle();
        data.UsePhantom = Flag();
        data.DelayPhantomTime = _in.ReadSingle();
        data.DeltaPhantomTime = _in.ReadSingle();
        data.EndPhantomTime = _in.ReadSingle();
        data.IsRush = Flag();
        if (data.IsRush) data.RushTime = _in.ReadSingle();
        return data;
    }

    private SkillEventData Event()
    {
        int frame = _in.ReadInt32();
        var id = (SkillEventID)_in.ReadInt32();
        // The ID alone decides how many bytes follow. ChangePoint and ChangeDir fall to the last
        // arm, which reads none. An ID with arguments needs its own arm, or its bytes would be
        // taken for the next event.
        return new SkillEventData(frame, id, id switch
        {
            SkillEventID.PlayVFX => new SE_VFX(_in.ReadInt32(), Flag()),
            SkillEventID.Hit or SkillEventID.HideBody => new SE_Bool(Flag()),
            SkillEventID.Missile or SkillEventID.TriggerBuff or SkillEventID.TriggerSkill or SkillEventID.StopVFX or SkillEventID.HitLight
                or SkillEventID.FrameFreeze => new SE_Int(_in.ReadInt32()),
            SkillEventID.TimeScale or SkillEventID.BodyScale => new SE_Float(_in.ReadSingle()),
            SkillEventID.PostProcess => Process(),
            SkillEventID.Recal => new SE_Recal(_in.ReadInt32(), Flag(), _in.ReadSingle()),
            _ => null,
        });
    }

    private SE_Process Process()
    {
        bool open = Flag();
        int type = _in.ReadInt32();
        // The type is stored even for a closed process, the parameters only for an open one.
        return new SE_Process(open, type, open ? Many(4, static file => file.ReadSingle()) : null);
    }

    private MoveCurves? Movement()
    {
        // Two flags give three results: null, a movement without a curve, or one with its curve
        // and key frames.
        if (!Flag()) return null;
        var movement = new MoveCurves();
        if (!Flag()) return movement;
        var keys = Many(20, static file =>
        {
            var key = new CurveKey(file.ReadSingle(), file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
            file.ReadInt32(); // How the editor drew the tangents.
            return key;
        }) ?? [];
        movement.m_curve = new Curve([.. keys]);
        // Seconds become the nearest frame: a key at 0.5 s lands on frame 15.
        foreach (var key in keys) movement.m_key.Add(new((int)MathF.Round(key.Time * SkillConfigData.FramesPerSecond), key.Value));
        return movement;
    }

    private bool Flag() => _in.ReadByte() != 0;

    /// <summary>
    /// The size must be the fewest bytes that one call of read consumes, as Count checks with it.
    /// An empty list comes back as null.
    /// </summary>
    private List<T>? Many<T>(int size, Func<BinaryReader, T> read)
    {
        int count = Count(size);
        if (count <= 0) return null;
        var list = new List<T>(count);
        while (list.Count < count) list.Add(read(_in));
        return list;
    }

    // A damaged count must not ask for more memory than the file can fill.
    private int Count(int size)
    {
        int count = _in.ReadInt32();
        long left = _in.BaseStream.Length - _in.BaseStream.Position;
        // The product is a long because a huge count times its size would overflow an int and
        // might pass. A negative count passes as well; callers treat it as empty.
        return (long)count * size <= left ? count : throw new InvalidDataException($"{count} entries of {size} bytes in the {left} bytes left.");
    }
}
