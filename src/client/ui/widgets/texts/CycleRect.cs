namespace Mirad;

/// <summary>
/// Scrolls the text on the same object through its rectangle from right to left, endlessly. The material moves the letters,
/// so the canvas isn't rebuilt.
/// </summary>
public sealed class CycleRect : MeshModifier
{
    private const string CycleMaterialPath = "Materials/UI/CycleTextMat";

    private static readonly int ShaderPropId_TextPreferWidth = Shader.PropertyId("_RectWidth");
    private static readonly int ShaderPropId_MoveSpeed = Shader.PropertyId("_MoveSpeed");
    private static readonly int ShaderPropId_SpaceWidth = Shader.PropertyId("_SpaceWidth");
    private static readonly int ShaderPropId_UnitToRight = Shader.PropertyId("_UnitToRight");

    private static Material? DefaultCycleRectMaterial;

    private float m_vertexMoveSpeed = 20, m_vertexSpaceWidth = 50;
    private Text? m_baseText;
    private Material? _ownMaterial;
    private Vector3 _unitToRight;

    /// <summary>In units per second.</summary>
    public float vertexMoveSpeed { get => m_vertexMoveSpeed; set => Set(ref m_vertexMoveSpeed, value); }

    /// <summary>The gap between the end of the text and its next start.</summary>
    public float vertexSpaceWidth { get => m_vertexSpaceWidth; set => Set(ref m_vertexSpaceWidth, value); }

    public Text? baseText => m_baseText != null ? m_baseText : m_baseText = Get<Text>();

    [NotData]
    public Material? material
    {
        get => baseText.OrNull()?.Material;
        set
        {
            if (baseText.OrNull() is { } text) text.Material = value;
        }
    }

    public float preferredWidth => baseText.OrNull()?.PreferredWidth ?? 0;

    public override void Modify(CanvasMesh mesh)
    {
        if (material.OrNull() is not { } moving || mesh.VertexCount == 0) return;
        var (rect, width) = (((RectTransform)Transform).Rect, preferredWidth);
        moving.Set(ShaderPropId_TextPreferWidth, width);
        moving.Set(ShaderPropId_MoveSpeed, m_vertexMoveSpeed);
        moving.Set(ShaderPropId_SpaceWidth, m_vertexSpaceWidth);
        Move(mesh.Vertices, (width - rect.Width) * Text.PivotOf(baseText!.Anchor).x);
        // Appends copies of the text, doubling their number, until they fill the rectangle during a whole cycle.
        var turn = Math.Max(1, width + m_vertexSpaceWidth);
        for (var length = turn; length < turn + rect.Width; length *= 2) Move(mesh.AppendCopy(), length);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (baseText.OrNull() is not { } text) return;
        (text.Horizontal, text.CutAtEdges) = (HorizontalOverflow.Overflow, true);
        LoadMaterial(text);
    }

    protected override void OnLateFrame()
    {
        var unit = Transform.Right * Transform.WorldScale.x;
        if (unit.Equals(_unitToRight) || material.OrNull() is not { } moving) return;
        _unitToRight = unit;
        moving.Set(ShaderPropId_UnitToRight, new Vector4(unit.x, unit.y, unit.z, 0));
    }

    protected override void OnDestroyed() => Destroy(_ownMaterial);

    // A cloned text shares its original's material, so it gets its own copy before that is animated.
    private void LoadMaterial(Text text)
    {
        if (_ownMaterial != null) return;
        if (DefaultCycleRectMaterial == null)
            DefaultCycleRectMaterial = ResourcesManager.sharedInstance.SyncLoadAsset(CycleMaterialPath, ".mat") as Material;
        var model = text.Material != null ? text.Material : DefaultCycleRectMaterial;
        if (model != null) text.Material = _ownMaterial = new Material(model);
    }

    private static void Move(Span<CanvasVertex> corners, float x)
    {
        foreach (ref var corner in corners) corner.Position.x += x;
    }
}
