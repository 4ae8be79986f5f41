using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The cast's rotation, and the movement of its caster and the camera.
public sealed partial class Skill
{
    /// <summary>The distance of a rush, and the minimum time between two of them, by any caster.</summary>
    internal const float RushDistance = 8, RushPause = 2;
    private const float ReportPause = 0.3f;
    // In metres.
    private const float LongestStep = 0.5f;
    private const int RadialBlur = (int)VisualEffect.CVisualEffectType.RadiaBlur;

    private static readonly SE_Process RushBlur = new(true, RadialBlur, [0.5f, 0.5f, 1, 1, 20]);

    private DateTime m_lastSenderTime;
    private float m_lastOffset, m_phantomTime, m_rushTime;
    private Vector2 m_rushStartPos, m_rushTargetPos;
    private bool m_rushing, m_isCanOffset;
    private uint m_rushVFX;

    /// <summary>When somebody last rushed.</summary>
    public static DateTime RushCD { get; set; } = WallClock.Now;

    internal static bool IsRushReady => WallClock.SecondsSince(RushCD) >= RushPause;

    /// <summary>The cast has moved its caster, whose final position has to be reported.</summary>
    public bool CanOffset => m_isCanOffset;

    /// <summary>Turns the cast, if it can be turned.</summary>
    public void SetDir(Vector2 dir)
    {
        if (SkillDef?.m_canTurn != true || CurState == null) return;
        if (Owner?.IsLocalPlayer() == true && WallClock.SecondsSince(m_lastSenderTime) >= ReportPause)
        {
            NetSender.Instance.SendSkillStart(Owner.code, SkillID, false, dir.x, dir.y);
            m_lastSenderTime = WallClock.Now;
        }
        if (SkillDef.m_angleSpeed != 0) CurState.LerpToDir(dir);
        else CurState.FaceToDir(dir);
    }

    // On the open hunting maps the caster dashes to a monster that is slightly out of reach.
    private void StartRush()
    {
        if (GameSceneManager.Instance.currentMapAI != EMapAI.NormalMain || ConfigData?.IsRush != true) return;
        if (Owner is not { } owner || Target is not { } target || !target.IsMonster()) return;
        var distance = owner.GetDistance2d(target.position) - target.CollideRadius;
        if (SkillDef?.MaxDistance is not { } reach || distance <= reach || distance > RushDistance) return;
        if (!CanRushTo(owner, target) || !IsRushReady) return;
        RushCD = WallClock.Now;
        (m_rushStartPos, m_rushTargetPos, m_rushTime, m_rushing) = (owner.position2d, RushPoint(owner, target), 0, true);
        SetStartPostProcess(RushBlur);
        PlayRushTrail(owner);
    }

    /// <summary>Not through a wall: nobody gets out again who is interrupted inside, or lands behind a closed one.</summary>
    internal static bool CanRushTo(Character owner, Character target) =>
        GameSceneManager.Instance.navigator?.CanGoDirect(owner.position2d, RushPoint(owner, target), true) != false;

    /// <summary>The position in front of the target where the two touch.</summary>
    private static Vector2 RushPoint(Character owner, Character target) =>
        target.position2d + (owner.position2d - target.position2d).Normalized * (target.CollideRadius + owner.CollideRadius);

    internal static bool IsBlocked(Vector2 point) => GameSceneManager.Instance.navigator?.IsBlocked(point.x, point.y, true) == true;

    // Entries such as "{1004,VFX/trail}": the career, and the effect of its rush.
    private void PlayRushTrail(Character owner)
    {
        foreach (var entry in globalSetupTextData.Get("Skilltuowei")?.Param?.Split('|') ?? [])
            if (entry.Split(['{', '}', ','], StringSplitOptions.RemoveEmptyEntries) is [var kind, var effect] && kind == owner.dataId.ToString())
                m_rushVFX = owner.PlayVFX(effect, "slot_hit", bind: true);
    }

    private void UpdateRush(float deltaTime)
    {
        if (!m_rushing || Owner is not { } owner) return;
        m_rushTime += deltaTime;
        var whole = ConfigData?.RushTime ?? 0;
        var way = whole > 0 ? Sample(m_rushTime / whole, Method.EaseOut) : 1;
        owner.SetPosition((m_rushStartPos + (m_rushTargetPos - m_rushStartPos) * way).GetTerrainPosition(), true);
        if (m_rushTime >= whole) EndRush();
    }

    private void EndRush()
    {
        if (m_rushing) SetEndPostProcess(RadialBlur);
        if (m_rushVFX != 0) VFXManager.Instance.Remove(m_rushVFX);
        (m_rushing, m_rushVFX) = (false, 0);
    }

    private void UpdateOffset()
    {
        if (m_rushing || CurState is not { RunTime: var time } || ConfigData is not { } data || Owner is not { } owner || owner.CurrentSkill != this)
            return;
        if (owner.IsLocalPlayer() && CameraManager.Instance.cameraControl.OrNull() is { } camera)
            camera.SetForwardUpOffset(data.GetCameraChild()?.Evaluate(time) ?? 0, 0);
        if (data.GetMoveChild() is not { } curve || owner.IsPatternEntity()) return;

        if (curve.Keys.Count > 0)
        {
            var way = curve.Evaluate(time) - m_lastOffset;
            m_lastOffset += way;
            // In a slow frame it gets as far as it can, instead of nowhere.
            var steps = (int)(MathF.Abs(way) / LongestStep) + 1;
            for (var i = 0; i < steps; i++)
                if (!Advance(owner, way / steps)) return;
        }
        LeavePhantom(owner, data, time);
        owner.SetPosition(owner.position.GetTerrainPosition(), true);
    }

    /// <summary>False at an obstacle.</summary>
    private bool Advance(Character owner, float step)
    {
        var next = owner.position + owner.GetFacingDirection() * step;
        m_isCanOffset = !IsBlocked(next.ToVector2())
            && GameSceneManager.Instance.navigator?.CanGoDirect(owner.position2d, next.ToVector2(), true) != false;
        if (!CanOffset) return false;
        if (IsFree(owner, step)) owner.SetPosition(next.GetTerrainPosition(), true);
        return true;
    }

    // Is the way free for this step?
    private bool IsFree(Character owner, float step)
    {
        var scene = GameSceneManager.Instance;
        var dir = CurState!.AttackDir;
        switch (SkillDef?.m_checkCollideType)
        {
            case CheckCollideType.None: return true;
            // Stops in front of the target instead of inside it, even if the movement would end further on.
            case CheckCollideType.CheckEndPoint:
            case CheckCollideType.Normal when scene.currentMapAI == EMapAI.NormalMain && !scene.IsPvPGuide && !scene.IsBattleFieldGuide:
                return !NetCmdUtils.CheckCollide(owner, Target, dir, step);
            default:
                m_isCanOffset = false;
                return false;
        }
    }

    private void LeavePhantom(Character owner, SkillConfigData data, float time)
    {
        if (!data.UsePhantom || GameSceneManager.Instance.currentMapAI != EMapAI.NormalMain) return;
        if (time < data.DelayPhantomTime || time >= data.EndPhantomTime || time - m_phantomTime <= data.DeltaPhantomTime)
            return;
        owner.CreatePhantom();
        m_phantomTime = time;
    }

    private void ForgetMovement()
    {
        (m_lastOffset, m_phantomTime, m_rushTime, m_isCanOffset) = (0, 0, 0, false);
        (m_rushStartPos, m_rushTargetPos) = (Vector2.Zero, Vector2.Zero);
    }

    public enum Method { Linear = 0, EaseIn = 1, EaseOut = 2, EaseInOut = 3, BounceIn = 4, BounceOut = 5 }

    public static float Sample(float factor, Method type)
    {
        var u = Math.Clamp(factor, 0, 1);
        return type switch
        {
            Method.EaseIn => 1 - MathF.Sin((1 - u) * MathF.PI / 2),
            Method.EaseOut => MathF.Sin(u * MathF.PI / 2),
            Method.EaseInOut => u - MathF.Sin(u * MathF.Tau) / MathF.Tau,
            _ => u,
        };
    }
}
