/*
 * Projects a square along the light onto the ground below a character and registers its four
 * corners with KD_ShadowManager, which draws them. Init has to come first, since it sets the owner
 * and the material; Update then recalculates a moving shadow each time it is called. A static
 * shadow is calculated when it becomes static or is enabled, and stays in its mesh until it is
 * removed. While isInCreateGeometryList is set, the corners are left as they are.
 */
namespace Mirad;

/// <summary>The soft round shadow of one character: a quad on the ground, drawn together with all others.</summary>
public sealed class KD_ShadowSimple
{
    private static readonly Vector3 DefaultOffsetRaycastPosition = new(0, 0.1f, 0);
    /// <summary>
    /// In order around the square. KD_ShadowManagerMesh relies on this order for its triangles and
    /// texture coordinates.
    /// </summary>
    private static readonly Vector3[] s_corners = [new(-1, 0, 1), new(1, 0, 1), new(1, 0, -1), new(-1, 0, -1)];
    private static Material? _shareShadowMateiral;

    private bool _isStatic;
    /// <summary>
    /// The girth for which _heading was last set at once, without the slow turn.
    /// </summary>
    private float _girth;
    // The direction of the square's upper edge. It slowly follows the character's rotation.
    private Quaternion _heading;
    /// <summary>
    /// Names the mesh that the shadow was last assigned to, so that it can be removed from there
    /// after isStatic or the material has changed.
    /// </summary>
    private KD_MeshKey? meshKey;

    public Transform? transform { get; private set; }

    /// <summary>In world space, on the ground.</summary>
    public Vector3[] _corners { get; } = new Vector3[4];

    public bool enabled { get; set; }

    /// <summary>The owner's layer. The shadow of a hidden monster is drawn with the other people's, so that players see where it is.</summary>
    internal static int LayerOf(Transform owner) =>
        owner.GameObject.Layer is var layer && layer == LayerUtils.Hide ? LayerUtils.RemotePlayer : layer;

    /// <summary>Already included in this frame's mesh.</summary>
    public bool isInCreateGeometryList { get; set; }

    /// <summary>Above this height there is no shadow.</summary>
    public float maxProjectionDistance { get; set; } = 10;

    /// <summary>Half the square's width.</summary>
    public float girth { get; set; } = 0.8f;

    public float shadowHoverHeight { get; set; } = 0.05f;
    public int layerMask { get; set; } = -1;
    public Material? shadowMaterial { get; set; }

    /// <summary>Computed once and cached, for objects that never move.</summary>
    public bool isStatic { get; set; }

    public Vector3 lightDirection { get; set; } = Vector3.Down;
    public Rect uvs { get; set; } = new(0, 0, 1, 1);

    public static void SetShareMaterialColor(Color color)
    {
        if (_shareShadowMateiral != null && _shareShadowMateiral.HasProperty("_Color"))
            _shareShadowMateiral.Color = color;
    }

    public void Init(Transform host)
    {
        enabled = false;
        transform = host;
        _isStatic = isStatic;
        // Differs from any usable girth, so the first calculation takes over the new owner's
        // direction at once and doesn't turn slowly from the previous one's.
        _girth = 0;
        if (_shareShadowMateiral == null) _shareShadowMateiral = MakeMaterial();
        if (_shareShadowMateiral == null) Log.Warning("Shadow Material is not set for " + host.Name);
        shadowMaterial = _shareShadowMateiral;
        if (isStatic) CalculateShadowGeometry();
    }

    private static Material? MakeMaterial()
    {
        if (Shader.Find("Tamsik/NoLit/MyMultiply_ForShadow") is not { } shader) return null;
        var material = new Material(shader);
        if (PackagedResources.Load<Texture2D>("Default/Shadow/blob") is { } blob) material.MainTexture = blob;
        return material;
    }

    public void Update()
    {
        if (!enabled) return;
        if (isStatic != _isStatic)
        {
            var old = meshKey;
            meshKey = new KD_MeshKey(isStatic, shadowMaterial);
            // A shadow that stops being static must leave the static mesh under its old key before
            // the calculation below: removal also resets isInCreateGeometryList, which would
            // otherwise block it.
            KD_ShadowManager.RecalculateStaticGeometry(isStatic ? null : this, isStatic ? meshKey : old);
            _isStatic = isStatic;
            CalculateShadowGeometry();
        }
        else if (!isStatic) CalculateShadowGeometry();
    }

    /// <summary>For static shadows: applies a change of <see cref="enabled"/>.</summary>
    public void UpdateStaticGeometry()
    {
        if (!isStatic) return;
        // Keeps the next Update from treating this as a change of isStatic and calculating again.
        _isStatic = true;
        if (enabled)
        {
            meshKey ??= new KD_MeshKey(true, shadowMaterial);
            KD_ShadowManager.RecalculateStaticGeometry(null, meshKey);
            CalculateShadowGeometry();
        }
        else KD_ShadowManager.RecalculateStaticGeometry(this, meshKey);
    }

    public void Destroy()
    {
        KD_ShadowManager.RecalculateStaticGeometry(this, meshKey);
        transform = null;
        meshKey = null;
        isStatic = false;
    }

    private void CalculateShadowGeometry()
    {
        var host = transform;
        if (shadowMaterial == null || host == null || isInCreateGeometryList) return;
        var light = lightDirection.Normalized;
        if (light == Vector3.Zero)
        {
            Log.Warning("Light Direction vector cannot be zero. assuming -y.");
            light = lightDirection = Vector3.Down;
        }
        var forward = host.Forward;
        // The square's upper edge follows the owner's forward direction, flattened at right angles
        // to the light. Within about 26 degrees of the light's axis (a dot product of 0.9) little
        // of that direction would be left, so the owner's up direction is used.
        var facing = Quaternion.Look(Vector3.ProjectOnPlane(MathF.Abs(Vector3.Dot(forward, light)) >= 0.9f ? host.Up : forward, light), -light);
        if (_girth != girth) (_girth, _heading) = (girth, facing);
        var place = host.Position;
        // The ray starts 0.1 above the owner's position, so that ground exactly at its feet is
        // still hit. With the light straight down and a distance of 10, ground is found down to
        // 9.9 below them. Without a hit nothing is registered.
        if (maxProjectionDistance <= 0
            || !Physics.Cast(new Ray(place + DefaultOffsetRaycastPosition, light), maxProjectionDistance, layerMask, out var ground))
            return;
        // Covers about 1% of the remaining turn per calculation; after 60 of them, roughly 55% is
        // still left.
        _heading = Quaternion.Lerp(_heading, facing, 0.01f);
        // Shifted against the light, so that the quad doesn't coincide with the ground: with the
        // light straight down, 0.05 above it.
        var shadowPlane = new Plane(ground.Normal, ground.Point - light * shadowHoverHeight);
        for (var i = 0; i < 4; i++)
        {
            // Each corner is moved along the light onto the plane, which tilts the quad with the
            // slope. With a girth of 0.8 and no rotation, the first ray starts at (-0.8, 1, 0.8)
            // from the owner if the light points down.
            var ray = new Ray(place + _heading * s_corners[i] * girth - light, light);
            shadowPlane.Cast(ray, out var distance);
            // One corner without a usable distance drops the whole shadow for this calculation.
            if (distance == 0) return;
            _corners[i] = ray.GetPoint(distance);
        }
        if (meshKey == null || meshKey.mat != shadowMaterial || meshKey.isStatic != isStatic)
            meshKey = new KD_MeshKey(isStatic, shadowMaterial);
        KD_ShadowManager.Manager().RegisterGeometry(this, meshKey);
    }
}
