using Common;
using Mirad;

namespace Curves3D;

/// <summary>The stored curves by name, and generated ones.</summary>
public sealed class CurvesPlayer : Singleton<CurvesPlayer>
{
    private const string StoreFile = "AnimCurves/CurvesBin.bin";
    private const float TensionOfSpirals = 0.8f;

    private CurvesTable? m_curvesTable;

    public override void Initialize() => LoadAsset();

    /// <summary>From a truncated file, the curves before the cut are kept.</summary>
    public void LoadAsset()
    {
        var path = ResourcesUtils.GetAssetRealPath(StoreFile);
        using var stream = FileUtilsExtend.FileExist(path) ? FileUtilsExtend.OpenFileStream(path) : null;
        if (stream == null) return;
        m_curvesTable = new();
        using var reader = new BinaryReader(stream);
        try
        {
            for (var left = BinarySerializer.Read_Count(reader); left > 0; left--)
            {
                var curve = ReadCurve(reader);
                // Without its curve a missile flies straight, with one that has no points its cast would fail.
                if (Enum.IsDefined(curve.interpolationMode)) m_curvesTable.m_DataTable.TryAdd(curve.name, curve);
                else Log.Error($"{StoreFile}: the curve \"{curve.name}\" has the unknown mode {curve.interpolationMode}.");
            }
        }
        catch (Exception broken) when (broken is IOException or FormatException)
        {
            Log.Error($"{StoreFile} is broken after {m_curvesTable.m_DataTable.Count} curves: {broken.Message}");
        }
    }

    private static CurvesData ReadCurve(BinaryReader reader)
    {
        var curve = new CurvesData();
        for (var left = BinarySerializer.Read_Count(reader); left > 0; left--)
            curve.curvesNodesInternal.Add(new(new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle()), reader.ReadSingle()));
        curve.interpolationMode = (InterpolationMode)reader.ReadInt32();
        curve.perNodeTension = reader.ReadBoolean();
        curve.tension = reader.ReadSingle();
        curve.autoClose = reader.ReadBoolean();
        curve.name = reader.ReadString();
        var keys = new List<CurveKey>();
        for (var left = BinarySerializer.Read_Count(reader); left > 0; left--)
        {
            keys.Add(new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle()));
            // How the editor made the tangents.
            reader.ReadInt32();
        }
        curve.speedScale = new([.. keys]);
        return curve;
    }

    /// <summary>A copy for the caller, or null.</summary>
    public CurvesData? GetCurvesData(string? name) =>
        name != null && m_curvesTable != null && m_curvesTable.m_DataTable.TryGetValue(name, out var stored) ? new(stored) : null;

    /// <param name="randomLimitx">The maximum sideways deviation of the arc, in metres.</param>
    /// <param name="randomLimity">The maximum upwards deviation.</param>
    /// <param name="addEnd">The curve reaches the end; otherwise it stops somewhere before it.</param>
    public CurvesData CreateRandomBezier(Vector3 begin, Vector3 end, int randomLimitx, int randomLimity, bool addEnd)
    {
        var (leaving, arriving) = (Near(begin), Near(end));
        var last = addEnd ? end : Between(Vector3.Min(arriving, end), Vector3.Max(arriving, end));
        var curve = new CurvesData { interpolationMode = InterpolationMode.Bezier, m_needUpdate = false };
        foreach (var point in (ReadOnlySpan<Vector3>)[begin, leaving, arriving, last])
            curve.curvesNodesInternal.Add(new(point, 1));
        curve.ReparameterizeCurve();
        return curve;

        Vector3 Near(Vector3 point) =>
            Between(point - new Vector3(randomLimitx, 0, randomLimitx), point + new Vector3(randomLimitx, randomLimity, randomLimitx));

        static Vector3 Between(Vector3 low, Vector3 high) => new(Dice.Range(low.x, high.x), Dice.Range(low.y, high.y), Dice.Range(low.z, high.z));
    }

    /// <summary>A spiral around <paramref name="begin"/> that starts behind it.</summary>
    /// <param name="delta">The rise in a quarter of a turn.</param>
    public CurvesData CreateTornadoCurves(Vector3 begin, Vector3 dir, float radius, float hight, float delta)
    {
        if (hight > 0) ArgumentOutOfRangeException.ThrowIfNegativeOrZero(delta);
        var curve = new CurvesData { tension = TensionOfSpirals };
        var turn = Quaternion.Look(new(dir.x, 0, dir.z));
        ReadOnlySpan<Vector3> round = [Vector3.Back, Vector3.Right, Vector3.Forward, Vector3.Left, Vector3.Back];
        for (float height = 0; height < hight; height += 4 * delta)
        {
            for (var quarter = 0; quarter < round.Length; quarter++)
                curve.curvesNodesInternal.Add(new(begin + turn * (round[quarter] * radius + Vector3.Up * (height + quarter * delta)), 1));
        }
        curve.ReparameterizeCurve();
        return curve;
    }
}
