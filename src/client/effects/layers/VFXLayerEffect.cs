namespace Mirad;

/// <summary>Stands on the root of an effect that is made of layers, and is their clock.</summary>
public sealed class VFXLayerEffect : Behaviour
{
    /// <summary>It lasts so many seconds at least.</summary>
    public float m_vfxEffectTime;

    private float m_fLastUpdateTime, m_fUpdateDeltaTime;
    private VFXLayerBase[]? m_kAllGfxLayers;
    private readonly List<VFXLayerBase> _included = [];

    /// <summary>Those that were switched on when it was first asked.</summary>
    public VFXLayerBase[] allVfxLayers => m_kAllGfxLayers ??= GameObject.GetAllInChildren<VFXLayerBase>(false);

    /// <summary>Before each use: chooses the layers of the quality. False when it has none at all.</summary>
    public bool OnCreate(bool useVFXHighQuality)
    {
        _included.Clear();
        foreach (var layer in allVfxLayers)
        {
            if (layer == null) continue;
            layer.SetInclude(useVFXHighQuality ? layer.m_bIncludedInHighQuality : layer.m_bIncludedInLowQuality);
            if (!layer.isInclude) continue;
            layer.Init();
            _included.Add(layer);
        }
        return allVfxLayers.Length > 0;
    }

    /// <summary>False when there is nothing to play.</summary>
    public bool PlayStart()
    {
        m_fLastUpdateTime = m_fUpdateDeltaTime = 0;
        foreach (var layer in Living())
        {
            layer.SetActive(true);
            layer.Active();
        }
        return allVfxLayers.Length > 0 || m_vfxEffectTime > 0;
    }

    /// <summary>True while anything still plays.</summary>
    /// <param name="fCurrentTime">Seconds since the start.</param>
    public bool Play(float fCurrentTime, float fPlaySpeed)
    {
        m_fUpdateDeltaTime += (fCurrentTime - m_fLastUpdateTime) * fPlaySpeed;
        m_fLastUpdateTime = fCurrentTime;
        bool plays = m_fUpdateDeltaTime < m_vfxEffectTime;
        foreach (var layer in Living()) plays |= layer.Play(m_fUpdateDeltaTime, fPlaySpeed);
        return plays;
    }

    public bool IsFinished() => m_fUpdateDeltaTime > m_vfxEffectTime && Living().TrueForAll(static layer => layer.IsFinished());

    /// <summary>After each use: puts the layers back as the template has them.</summary>
    public void Deactive()
    {
        m_fLastUpdateTime = m_fUpdateDeltaTime = 0;
        foreach (var layer in Living()) layer.Deactive();
    }

    public void OnRelease()
    {
        foreach (var layer in _included) layer.OnRelease();
    }

    protected override void OnDestroyed() => OnRelease();

    private List<VFXLayerBase> Living()
    {
        _included.RemoveAll(static layer => layer == null);
        return _included;
    }
}
