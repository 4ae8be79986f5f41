/*
 * Forwards everything to one BindVFXContainer, which does the actual playing, and adds two things
 * on the way: a base speed, which both Play overloads multiply into the requested speed, and null
 * checks on the transforms to be bound or switched.
 */
using Mirad;
using ZuzOzidi.VFX;

namespace ZuzOzidi;

/// <summary>Plays the effects of one entity at its own speed.</summary>
public sealed class VFXPlayer
{
    private readonly BindVFXContainer m_player = new();
    private float m_baseSpeed = 1;

    public BindVFXContainer player => m_player;

    /// <summary>
    /// Without an owner nothing is bound, and the container stays as it was.
    /// </summary>
    public void Init(Transform? owner)
    {
        if (owner != null) m_player.Bind(owner);
    }

    public void Update() => m_player.Update();
    public void StopAll() => m_player.StopAll();
    public void StopAllBinded() => m_player.StopAllBinded();
    public bool Stop(uint id) => m_player.Stop(id);
    public bool SeparateBindedVFXId(uint id) => m_player.SeparateBindedVFXId(id);

    public void SwitchBindedParent(Transform? from, Transform? to)
    {
        if (from != null && to != null) m_player.SwitchBindedParent(from, to);
    }

    public void SetSpeed(float speed)
    {
        // Kept for effects played later, while the container is told separately. After
        // SetSpeed(2), a Play with speedScale 0.5 hands 1 to the container.
        m_baseSpeed = speed;
        m_player.SetSpeed(speed);
    }

    public uint Play(string path, bool bind, Transform? place, Vector3? direction = null, int layer = -1, float speedScale = 1, float scaleSize = 1,
        Vector3? offset = null, bool withRootPath = true, bool async = false, bool useHighQuality = true) =>
        m_player.Play(path, bind, place, direction, layer, speedScale * m_baseSpeed, scaleSize, offset, withRootPath, async, useHighQuality);

    public uint Play(string path, Vector3 point, Vector3? direction = null, int layer = -1, float speedScale = 1, float scaleSize = 1,
        bool withRootPath = true, bool async = false, bool useHighQuality = true) =>
        m_player.Play(path, point, direction, layer, speedScale * m_baseSpeed, scaleSize, withRootPath, async, useHighQuality);
}
