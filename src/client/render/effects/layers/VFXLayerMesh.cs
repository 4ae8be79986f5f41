namespace Mirad;

/// <summary>The shapes of mesh layers. <see cref="ProgramMeshes"/> documents their four parameters.</summary>
public enum MeshType { MT_PATCH = 0, MT_CYLINDER = 1, MT_CUSTOM = 2, MT_CIRCLE_PATCH = 3, MT_FAN_PATCH = 4, MT_RECT_PATCH = 5 }

/// <summary>How a mesh layer's texture is animated: scrolling, playing the cells of a sheet, showing one cell, or scrolling one.</summary>
public enum TextureAnimType { TAT_NONE = 0, TAT_UVANIM = 1, TAT_SHEET = 2, TAT_CUSTOM_SHEET = 3, TAT_UVANIM_AND_SHEET = 4 }

/// <summary>A layer with a ring, a beam, a fan or a quad, whose texture may be animated.</summary>
public sealed class VFXLayerMesh : VFXLayerTinted
{
    public MeshType m_iMeshType;
    public Vector4 m_afProgramMeshParameter;
    public int m_iOrderInLayer;

    /// <summary>Changes the shared material, which affects other objects too.</summary>
    public bool m_bUseShareMateiral;

    public bool m_bRepeateTexture;
    public int m_iTextureRepeateX = 1, m_iTextureRepeateY = 1;
    public TextureAnimType m_iTextureAnimType;

    /// <summary>The curves give the scroll position, not the speed. Without the second one the x curve is used for both axes.</summary>
    public Curve? m_kUVSpeedAnimCurve_SpeedX, m_kUVSpeedAnimCurve_SpeedY;
    public bool m_bUVUniformSpeed;

    /// <summary>The columns and rows of the sheet.</summary>
    public int[] m_aiSheetCountConfig = [0, 0];

    /// <summary>The curve gives the index of the cell.</summary>
    public Curve? m_kSheetFramAnimCurve_FrameSpeed;
    public int m_iCustomSheetFrameIndex;

    private Mesh? m_kProgramMesh;
    private bool m_bMeshInitialized;

    public void SetCustomSheetFrameIndex(int iIndex) => m_iCustomSheetFrameIndex = iIndex;

    public int GetCustomSheetFrameIndex() => m_iCustomSheetFrameIndex;

    public override void Init()
    {
        base.Init();
        if (Renderers != null) return;
        foreach (var part in GameObject.GetAllInChildren<MeshRenderer>(false)) part.SortingOrder = m_iOrderInLayer;
        Renderers = Gather(GameObject).FindAll(part => part is MeshRenderer
            && part.SharedMaterial!.HasProperty(MaterialManager.ShaderPropId_ColorIntensity));
        var repeats = m_iTextureAnimType == TextureAnimType.TAT_UVANIM && m_bRepeateTexture;
        foreach (var part in Renderers)
            if (part.SharedMaterial!.MainTexture.OrNull() is { } picture)
                picture.Wrap = repeats ? TextureWrap.Repeat : TextureWrap.Clamp;
    }

    public override void Active()
    {
        base.Active();
        if (m_fStarTime > 0) SetActive(false);
    }

    public override bool Play(float time, float fPlaySpeed)
    {
        var plays = base.Play(time, fPlaySpeed);
        SetActive(plays || m_bLoop);
        if (!plays) return false;
        _initMesh();
        _setMaterailParameter(Tint, Intensity);
        return true;
    }

    public override void Deactive()
    {
        base.Deactive();
        _setMaterailParameter(Color.White, 1);
    }

    public override void OnRelease()
    {
        base.OnRelease();
        Destroy(m_kProgramMesh);
        m_kProgramMesh = null;
    }

    private void _initMesh()
    {
        if (!m_bMeshInitialized) CreateProgramMesh();
        m_bMeshInitialized = true;
    }

    public void CreateProgramMesh()
    {
        if (Get<MeshFilter>().OrNull() is not { } filter || ProgramMeshes.Make(m_iMeshType, m_afProgramMeshParameter) is not { } mesh)
            return;
        Destroy(m_kProgramMesh);
        filter.SharedMesh = m_kProgramMesh = mesh;
    }

    private void _setMaterailParameter(Color tint, float intensity)
    {
        if (Renderers == null) return;
        var part = _updateTextureAnim();
        if (m_bRepeateTexture) (part.z, part.w) = (m_iTextureRepeateX, m_iTextureRepeateY);
        foreach (var render in Renderers)
        {
            if (render == null || (m_bUseShareMateiral ? render.SharedMaterial : render.Material).OrNull() is not { } material)
                continue;
            Paint(material, tint, intensity);
            material.Set(MaterialManager.ShaderPropId_UVSpeed, part);
            Dissolve(material);
        }
    }

    /// <summary>Offset in x and y, size in z and w.</summary>
    private Vector4 _updateTextureAnim() => m_iTextureAnimType switch
    {
        TextureAnimType.TAT_UVANIM => Scrolled(Whole),
        TextureAnimType.TAT_SHEET => _computeUVCoordWithFrameIndex((int)(Sample(m_kSheetFramAnimCurve_FrameSpeed) ?? 0)),
        TextureAnimType.TAT_CUSTOM_SHEET => _computeUVCoordWithFrameIndex(m_iCustomSheetFrameIndex),
        TextureAnimType.TAT_UVANIM_AND_SHEET => Scrolled(_computeUVCoordWithFrameIndex(m_iCustomSheetFrameIndex)),
        _ => Whole,
    };

    private static Vector4 Whole => new(0, 0, 1, 1);

    private Vector4 Scrolled(Vector4 part)
    {
        part.x = Sample(m_kUVSpeedAnimCurve_SpeedX) ?? part.x;
        part.y = m_bUVUniformSpeed ? part.x : Sample(m_kUVSpeedAnimCurve_SpeedY) ?? part.x;
        return part;
    }

    // Cells are counted from the lowest row.
    private Vector4 _computeUVCoordWithFrameIndex(int frame)
    {
        if (m_aiSheetCountConfig is not [> 0 and var columns, > 0 and var rows, ..]) return Whole;
        return new((float)(frame % columns) / columns, (float)(frame / columns % rows) / rows, 1f / columns, 1f / rows);
    }
}
