namespace Mirad;

/// <summary>Adds shakes to the camera's position of this frame. A new shake replaces the current one.</summary>
public sealed class CameraShaker(Transform camera)
{
    public enum Type { Horizontal = 0, Vertical = 1, Random = 2, Punch = 3 }

    private readonly Stack<ShakeTask> m_shakeTaskStack = new();
    private Vector3 _still, _shaken;

    public void AddTask(ShakeTask task)
    {
        if (m_shakeTaskStack.TryPeek(out var running)) running.FinishCurrentShake();
        m_shakeTaskStack.Push(task);
    }

    public void StopShake() => m_shakeTaskStack.Clear();

    /// <summary>Puts the camera back to where it was before this frame's shake, unless somebody has moved it since.</summary>
    public void Steady()
    {
        if (camera.LocalPosition == _shaken) camera.LocalPosition = _shaken = _still;
    }

    /// <summary>False when nothing shakes.</summary>
    public bool Update(float delta)
    {
        Steady();
        _still = camera.LocalPosition;
        var shakes = m_shakeTaskStack.TryPeek(out var task);
        if (task?.HasFinished() == true) m_shakeTaskStack.Pop();
        else if (task != null) camera.LocalPosition += task.Update(delta);
        _shaken = camera.LocalPosition;
        return shakes;
    }

    /// <summary>Samples a curve of any length at a progress from 0 to 1.</summary>
    internal static float Sample(Curve? curve, float progress) => curve?.Evaluate(Math.Clamp(progress, 0, 1) * curve.Length) ?? 0;

    public sealed class ShakeTask(Type type, Curve? curve, float totalTime)
    {
        private float time;
        private float delayTime;

        public float power { get; init; } = 1;
        public string shakeSound { get; init; } = "";

        /// <summary>The number of shakes, and the pause between them in seconds.</summary>
        public int shakeCount { get; set; } = 1;
        public float shakeInternalTime { get; init; }

        public void FinishCurrentShake() => time = totalTime;

        /// <summary>When a shake ends, the next one starts after the pause, until none is left.</summary>
        public bool HasFinished()
        {
            if (time < totalTime) return false;
            if (--shakeCount < 1) return true;
            delayTime = shakeInternalTime;
            time = 0;
            return totalTime <= 0;
        }

        /// <summary>The camera's offset in this frame.</summary>
        public Vector3 Update(float dt)
        {
            if (delayTime >= 0)
            {
                delayTime -= dt;
                return Vector3.Zero;
            }
            if (time == 0 && shakeSound.Length > 0) SFXManager.Instance.Play2DSound(shakeSound, false, 0, true);
            var value = Sample(curve, time / totalTime) * power;
            time += dt;
            return type switch
            {
                Type.Horizontal => Vector3.Right * value,
                Type.Vertical => Vector3.Up * value,
                Type.Random => Dice.OnUnitSphere * value,
                _ => Vector3.Zero,
            };
        }
    }
}
