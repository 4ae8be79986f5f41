/*
 * Moves the camera away from its resting place by the sum of all running shakes, once per late
 * frame. AddTask stores the resting place when the first shake begins, and each frame starts again
 * from it, so displacements don't accumulate. When the list runs empty, the transform is reset.
 */
using Mirad;

namespace ZuzOzidi.VFX;

/// <summary>Shakes a camera that is part of a template. All shakes add up; after the last one the camera returns to its parent's position.</summary>
public sealed class VFXCameraShaker : Behaviour
{
    public const float DefaultShakeTime = 0.2f, DefaultShakePower = 1;

    private readonly List<ShakeTask> m_shakeTaskList = [];
    private Vector3 m_oriLocalPosition;

    /// <summary>
    /// Default and Vertical are the same value, so the switch in Update treats them alike.
    /// </summary>
    public enum Type { Default = 0, Vertical = 0, Horizontal = 1, Random = 2, Punch = 3 }

    /// <summary>Whether hits may shake any camera.</summary>
    public static new bool Enabled { get; set; } = true;

    public Vector3 localUp { get; private set; } = Vector3.Up;
    public Vector3 localRight { get; private set; } = Vector3.Right;

    /// <summary>A shake as the tuning values have it.</summary>
    public void AddSimple(Type type)
    {
        var tuning = GameConfigManager.Instance;
        AddTask(new(type, tuning.GetShakeCurve(0), tuning.m_cameraShakeTime, tuning.m_cameraShakePower));
    }

    public void AddTask(ShakeTask task)
    {
        // During a shake the local position includes the displacement, so it is read only when
        // none is running.
        if (m_shakeTaskList.Count == 0) m_oriLocalPosition = Transform.LocalPosition;
        m_shakeTaskList.Add(task);
    }

    protected override void OnLateFrame()
    {
        if (m_shakeTaskList.Count == 0) return;
        // Finished tasks go before the update, so a task with a total time of 0 never gets to
        // divide by it.
        m_shakeTaskList.RemoveAll(static task => task.HasFinished);
        var place = m_oriLocalPosition;
        foreach (var task in m_shakeTaskList) place += task.Update(this, Clock.SmoothDelta);
        Transform.LocalPosition = place;
        if (m_shakeTaskList.Count > 0) return;
        Transform.Reset();
        (localUp, localRight) = (Transform.WorldToLocal.MultiplyVector(Vector3.Up), Transform.WorldToLocal.MultiplyVector(Vector3.Right));
    }

    public sealed class ShakeTask(Type type, Curve? curve, float totalTime = DefaultShakeTime, float power = DefaultShakePower)
    {
        private float time;

        public bool HasFinished => time >= totalTime;

        internal Vector3 Update(VFXCameraShaker parent, float dt)
        {
            // Sampled before time advances, so a shake starts at 0. With a total of 0.2 and steps
            // of 0.08 it samples at 0, 0.4 and 0.8, and is then removed at 0.24.
            var value = CameraShaker.Sample(curve, time / totalTime) * power;
            time += dt;
            return value * type switch
            {
                Type.Vertical => parent.localUp,
                Type.Horizontal => parent.localRight,
                Type.Random => Dice.OnUnitSphere,
                _ => Vector3.Zero,
            };
        }
    }
}
