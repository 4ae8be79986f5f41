namespace Mirad;

/// <summary>On the root of an effect with layers; it keeps their time.</summary>
public sealed class VFXLayerEffect : Behaviour
{
    /// <summary>Minimum duration in seconds.</summary>
    public float m_vfxEffectTime;

    private float m_fLastUpdateTime, m_fUpdateDeltaTime;
    private VFXLayerBase[]? m_kAllGfxLayers;
    private readonly List<VFXLayerBase> _included = [];

    /// <summary>The layers that were active at the first access.</summary>
    public VFXLayerBase[] allVfxLayers => m_kAllGfxLayers ??= GameObject.GetAllInChildren<VFXLayerBase>(false);

    /// <summary>Called before each use: selects the layers of the quality level. False when there are none.</summary>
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
        var plays = m_fUpdateDeltaTime < m_vfxEffectTime;
        foreach (var layer in Living()) plays |= layer.Play(m_fUpdateDeltaTime, fPlaySpeed);
        // Whoever holds the effect may play it again, so it isn't always removed now.
        if (IsFinished()) _included.ForEach(static layer => layer.SetActive(false));
        return plays;
    }

    public bool IsFinished() => m_fUpdateDeltaTime > m_vfxEffectTime && Living().TrueForAll(static layer => layer.IsFinished());

    /// <summary>Called after each use: restores the layers to the template's state.</summary>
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
