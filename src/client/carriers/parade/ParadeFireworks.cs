/*
 * Fires effects beside the route in timed rounds. Update adds up the frame time and fires each
 * entry of FW_Param2 when its delay is over; after the interval it throws dice for the next round
 * and starts again at the first entry. Fire sets the effect on the curve, turned along it, and
 * plays the sound. Nothing happens without both names or without shots.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The shots that go off beside the route while the first car rolls: a round at the start, and later ones by chance.</summary>
sealed class ParadeFireworks(LoveCruiseData row)
{
    private const float UsualInterval = 4, StepAhead = 0.2f;
    private const int UsualProbability = 50;

    /// <summary>
    /// The effect comes first and the sound second, parted by a bar. Update needs both.
    /// </summary>
    private readonly string[] _names = (row.FW_VFX ?? "").Split('|', StringSplitOptions.TrimEntries);
    private readonly float m_probabilityVFXIntervalTime = row.FW_Param is [var milliseconds, ..] ? milliseconds / 1000f : UsualInterval;

    /// <summary>Of a hundred rounds, so many are left out.</summary>
    private readonly int m_probabilityVFXProbalility = row.FW_Param is [_, var skipped, ..] ? skipped : UsualProbability;

    /// <summary>
    /// True from the beginning, so the first round is played without dice.
    /// </summary>
    private bool m_playMovingVfx = true;
    private float m_curTime;
    private int m_movingVfxIndex;

    public void Update(float dt, CCruiseCurvesData route, float distance)
    {
        if (_names.Length < 2 || row.FW_Param2 is not { } shots) return;
        if (m_curTime >= m_probabilityVFXIntervalTime)
        {
            // With 50, a throw of 51 or more plays the round, provided that the music of the
            // parade is running.
            m_playMovingVfx = Dice.Range(0, 100) > m_probabilityVFXProbalility && SFXManager.Instance.IsPlayMusic(row.CruiseMusic);
            (m_curTime, m_movingVfxIndex) = (0, 0);
            return;
        }
        m_curTime += dt;
        if (!m_playMovingVfx || m_movingVfxIndex >= shots.Count) return;
        // Entries must be in order of their delay, since a later one waits for those before it,
        // and one frame fires one shot at most: after delays of 500 and 300, the second goes off a
        // frame later.
        if (shots[m_movingVfxIndex] is not [var milliseconds, var right, var ahead, ..] || m_curTime <= milliseconds / 1000f) return;
        m_movingVfxIndex++;
        Fire(route.PointAt(distance + ahead), route.PointAt(distance + ahead + StepAhead), right);
    }

    private void Fire(Vector3 point, Vector3 onwards, float right)
    {
        if (VFXManager.Instance.Load(_names[0]) is not { transform: { } place } effect) return;
        KivoUtils.SetLayer(place, LayerUtils.RemotePlayer);
        // Two equal points give no direction, so the effect then keeps its own.
        if (onwards != point) place.Rotation = Quaternion.Look(onwards - point);
        // Right follows from the rotation, so the rotation has to be set first.
        place.Position = point + place.Right * right;
        effect.Play(true, true);
        SFXManager.Instance.Play2DSound(_names[1]);
    }
}
