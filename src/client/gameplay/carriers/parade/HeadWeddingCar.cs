using Common;
using Mirad;
using ZuzOzidi;
using static VeRazov.EMarryCruiseState;

namespace VeRazov;

/// <summary>The first car of a parade, in which the couple sits. The server moves it; this class only tracks its distance.</summary>
public class HeadWeddingCar : WeddingCar
{
    // If catching up with a move would take longer than this many seconds, the car jumps there instead.
    private const float LongestCatchUp = 2;

    /// <summary>How long the server may take to tell that the parade has reached its end.</summary>
    private const float SecondsToHearOfEnd = 5;

    protected int m_targetWaypointIndex;

    // Places in the list of a shot.
    private const int CuriseMovingTimeIndex = 0, CuriseMovingOffsetXIndex = 1, CuriseMovingOffsetZIndex = 2;
    private const float StepAhead = 0.2f;

    private LoveCruiseData? m_loveCruiseData;
    private string m_probabilityVFXName = "", m_probabilitySFXName = "";
    private float m_probabilityVFXIntervalTime = 4, m_curTime, _atEndFor;

    /// <summary>Percentage of rounds that are skipped.</summary>
    private int m_probabilityVFXProbalility = 50;

    private bool m_playMovingVfx;
    private int m_movingVfxIndex;

    /// <summary>Index of the way point to which the car is driving, in the stage's list.</summary>
    public int targetWaypointIndex => m_targetWaypointIndex;

    public override bool IsHeadWeddingCar() => true;
    public virtual bool IsLocalHeadWeddingCar() => false;

    /// <param name="index">The last way point that was reached; -1 before the first.</param>
    /// <param name="syncDistance">How far the car has come; if not above 0, it is measured from the car's position.</param>
    public void SetTargetWaypointIndex(int index, float syncDistance)
    {
        m_targetWaypointIndex = index + 1;
        m_currentDistance = syncDistance > 0 ? syncDistance : Parade.CalCuriseDistance(this, false);
        m_cruiseCurvesData = Parade.GenerateCruiseMoveCurvesData(m_horizontalOffset);
    }

    public override bool OnStartMoveInfo(Vector2 targetPosition)
    {
        if (Vector2.Distance(position2d, targetPosition) <= LongestCatchUp * Speed) return false;
        RayCastToGroundXOZ(targetPosition);
        return true;
    }

    protected override void OnUpdate(float dt)
    {
        InitPositionAndCurveData();
        var rolls = IsEntityState((uint)EntityState.Move);
        Animal.Play(rolls ? "run" : "idle");
        if (rolls) UpdateProbabilityVFX(dt);
        switch (GetCruiseState())
        {
            case MarryCruiseReady when host == null || host.cruiseState == MarryCruiseIdel:
                SetCruiseState(MarryCruiseIdel);
                break;
            case MarryCruiseMoving when m_cruiseCurvesData != null:
                Drive(m_cruiseCurvesData, dt);
                break;
            case MarryCruiseStageEnd when HasFlag(ECharacterFlag.Render):
                SetRender(false, -1);
                break;
        }
    }

    // The server's last move command ends a second before the car arrives.
    protected virtual void Drive(CCruiseCurvesData route, float dt)
    {
        if (m_currentDistance + Speed < route.totalCruiseDistance) return;
        // The end of a map's stage takes the couple away, and after the last map they get off here.
        if (!Parade.IsOnLastMap || (_atEndFor += dt) >= SecondsToHearOfEnd) SetCruiseState(MarryCruiseStageEnd);
    }

    // The car stays in the scene, hidden: the parade reads from its state that the next map is due.
    protected override void EndStage() { }

    protected override void Vanish() => Leave();

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        base.OnEquipVisualChanged(e);
        if (e.type != EquipmentType.Clothing) return;
        Animal.Load(Harness);
        Animal.Harness();
    }

    private void Harness(Transform animal)
    {
        animal.SetParent(transform, false);
        animal.LocalScale = Vector3.One * (carBaseData!.MonsterScale / 100f);
        animal.LocalRotation = Quaternion.Identity;
        animal.LocalPosition = carBaseData.ConnectPos is [var x, var y, var z, ..] ? new Vector3(x, y, z) : Vector3.Zero;
    }

    // Fireworks beside the route while the car is moving: one round at the start, and later ones at random.

    public void SetLoveCruiseData(LoveCruiseData data) => m_loveCruiseData = data;

    /// <param name="intervalTime">Milliseconds from one round to the next.</param>
    public void SetProbabilityVFXInfo(string vfxName, string sfxName, int intervalTime, int probality)
    {
        (m_probabilityVFXName, m_probabilitySFXName) = (vfxName, sfxName);
        (m_probabilityVFXIntervalTime, m_probabilityVFXProbalility) = (intervalTime / 1000f, probality);
        (m_curTime, m_movingVfxIndex, m_playMovingVfx) = (0, 0, true);
    }

    private void UpdateProbabilityVFX(float dt)
    {
        if (m_probabilityVFXName.Length == 0 || m_loveCruiseData?.FW_Param2 is not { } shots || m_cruiseCurvesData is not { } route)
            return;
        if (m_curTime >= m_probabilityVFXIntervalTime)
        {
            m_playMovingVfx = Dice.Range(0, 100) > m_probabilityVFXProbalility && SFXManager.Instance.IsPlayMusic(m_loveCruiseData.CruiseMusic);
            (m_curTime, m_movingVfxIndex) = (0, 0);
            return;
        }
        m_curTime += dt;
        if (!m_playMovingVfx || m_movingVfxIndex >= shots.Count) return;
        if (shots[m_movingVfxIndex] is not { Count: > CuriseMovingOffsetZIndex } shot || m_curTime <= shot[CuriseMovingTimeIndex] / 1000f)
            return;
        m_movingVfxIndex++;
        var distance = m_currentDistance + shot[CuriseMovingOffsetZIndex];
        Fire(route.PointAt(distance), route.PointAt(distance + StepAhead), shot[CuriseMovingOffsetXIndex]);
    }

    private void Fire(Vector3 point, Vector3 onwards, float right)
    {
        if (VFXManager.Instance.Load(m_probabilityVFXName) is not { transform: { } place } effect) return;
        KivoUtils.SetLayer(place, LayerUtils.RemotePlayer, recursive: true);
        if (onwards != point) place.Rotation = Quaternion.Look(onwards - point);
        place.Position = point + place.Right * right;
        effect.Play(true, true);
        SFXManager.Instance.Play2DSound(m_probabilitySFXName);
    }
}
