/*
 * Sets off effects and sounds along the route, timed by a clock that restarts with each round.
 * UpdateProbabilityVFX, which OnUpdate calls only while the car moves, does nothing until both
 * setters have given their data and a curve exists. It goes through the shots in list order and
 * has Fire place the effect.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

// Fireworks beside the route while the car is moving: one round at the start, and later ones at random.
public partial class HeadWeddingCar
{
    // Places in the list of a shot.
    private const int CuriseMovingTimeIndex = 0, CuriseMovingOffsetXIndex = 1, CuriseMovingOffsetZIndex = 2;
    private const float StepAhead = 0.2f;

    private LoveCruiseData? m_loveCruiseData;
    private string m_probabilityVFXName = "", m_probabilitySFXName = "";
    private float m_probabilityVFXIntervalTime = 4, m_curTime;

    /// <summary>Percentage of rounds that are skipped.</summary>
    private int m_probabilityVFXProbalility = 50;

    private bool m_playMovingVfx;
    private int m_movingVfxIndex;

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
            // With 50, a draw of 50 skips the round and 51 plays it, but only while the parade's
            // own music is on.
            m_playMovingVfx = Dice.Range(0, 100) > m_probabilityVFXProbalility && SFXManager.Instance.IsPlayMusic(m_loveCruiseData.CruiseMusic);
            (m_curTime, m_movingVfxIndex) = (0, 0);
            return;
        }
        m_curTime += dt;
        if (!m_playMovingVfx || m_movingVfxIndex >= shots.Count) return;
        // Times are milliseconds from the start of the round and must rise along the list, because
        // a shot waits for the one before it.
        if (shots[m_movingVfxIndex] is not { Count: > CuriseMovingOffsetZIndex } shot || m_curTime <= shot[CuriseMovingTimeIndex] / 1000f)
            return;
        m_movingVfxIndex++;
        // At 40 with an offset of 8, the effect goes to 48 on the curve and faces 48.2.
        float distance = m_currentDistance + shot[CuriseMovingOffsetZIndex];
        Fire(route.PointAt(distance), route.PointAt(distance + StepAhead), shot[CuriseMovingOffsetXIndex]);
    }

    private void Fire(Vector3 point, Vector3 onwards, float right)
    {
        if (VFXManager.Instance.Load(m_probabilityVFXName) is not { transform: { } place } effect) return;
        KivoUtils.SetLayer(place, LayerUtils.RemotePlayer, recursive: true);
        // Equal points give no direction, so the effect keeps its rotation. It must be turned
        // before it is placed, since Right depends on it.
        if (onwards != point) place.Rotation = Quaternion.Look(onwards - point);
        place.Position = point + place.Right * right;
        effect.Play(true, true);
        SFXManager.Instance.Play2DSound(m_probabilitySFXName);
    }
}
