using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A small studio, far away from the map, in which the speakers' heads are rendered to a texture.</summary>
internal sealed class SpeakerHeads
{
    public const string ModelRoot = "[UIModelRoot]";

    /// <summary>The child of a model that marks the best camera position for its head.</summary>
    public const string DialogCamera = "DialogCamera";

    /// <summary>Degrees by which a speaker is turned towards the centre.</summary>
    public const float ModelRorateAngle = 30;

    // For a model without that child: shows head and shoulders at usual height.
    private const float DefaultViewSize = 0.45f;
    private static readonly Vector3 DefaultViewpoint = new(0, 1.5f, 3);
    private static readonly Vector3 FarAway = new(0, -500, 0);

    private readonly Dictionary<int, Transform> m_models = [];
    private Transform? m_dialogPanelRoot, m_currentModel;
    private Camera? _camera;

    /// <summary>The texture with a speaker; null when it has no model.</summary>
    /// <param name="headId">A row of the NPC table, or 0 for the player.</param>
    public RenderTexture? Show(int headId, bool isLeft)
    {
        KivoUtils.SetActiveSelf(m_currentModel, false);
        m_currentModel = m_models.GetValueOrDefault(headId).OrNull() ?? Load(headId);
        if (m_currentModel.OrNull() is not { } model) return null;
        model.GameObject.SetActive(true);
        model.Reset();
        model.Rotation = Quaternion.AngleAxis(isLeft ? -ModelRorateAngle : ModelRorateAngle, Vector3.Up);
        KivoUtils.SetLayer(model, LayerUtils.UI3D, recursive: true);
        if (model.GameObject.Get<ClipPlayer>().OrNull() is { DefaultClip: { } clip } clips && clips.Play(clip.Name))
            clips[clip.Name]!.Wrap = WrapMode.Loop;
        return Aim(model.Find(DialogCamera).OrNull()?.GameObject.Get<Camera>().OrNull(), isLeft);
    }

    private Transform? Load(int headId)
    {
        if ((headId == 0 ? LoadPlayer() : LoadRow(NpcData.Get(headId)?.modelid ?? 0)).OrNull() is not { } model)
            return null;
        if (m_dialogPanelRoot == null) Build();
        model.SetParent(m_dialogPanelRoot);
        return m_models[headId] = model;
    }

    private static Transform? LoadRow(int modelId) =>
        ModelData.Get(modelId)?.Model is { Length: > 0 } name ? GameAssetsLoader.LoadModelFromFile("Prefabs/" + name).transform : null;

    /// <summary>If a career's model is only a skeleton, the one-piece body is used that others see from a distance.</summary>
    private static Transform? LoadPlayer()
    {
        if (GameSceneManager.Instance.localPlayer is not { } player
            || player.characterSkin?.TryGet(EquipmentType.Clothing) is not { } worn) return null;
        var model = GameAssetsLoader.LoadModelFromFile(new CharacterUtils.PlayerInitInfo { m_dataId = worn.dataId }.GetResourcePath()).transform;
        if (model != null && model.GameObject.GetInChildren<Renderer>(true) != null) return model;
        GameAssetsLoader.Release(model);
        return LoadRow(player.LowEquipmentBodyId);
    }

    private void Build()
    {
        m_dialogPanelRoot = new GameObject(ModelRoot).Transform;
        m_dialogPanelRoot.SetParent(Root.Node.OrNull()?.Transform);
        m_dialogPanelRoot.Position = FarAway;
        _camera = new GameObject(DialogCamera).Add<Camera>();
        _camera.Transform.SetParent(m_dialogPanelRoot);
        _camera.Transform.Rotation = Quaternion.AngleAxis(180, Vector3.Up);
        (_camera.Orthographic, _camera.CullingMask) = (true, 1 << LayerUtils.UI3D);
        (_camera.ClearFlags, _camera.Background) = (ClearFlags.Color, Color.Clear);
    }

    private RenderTexture? Aim(Camera? advice, bool isLeft)
    {
        var viewpoint = advice?.Transform.LocalPosition ?? DefaultViewpoint;
        _camera!.Transform.LocalPosition = isLeft ? viewpoint : viewpoint with { x = -viewpoint.x };
        _camera.OrthographicSize = advice?.OrthographicSize ?? DefaultViewSize;
        if (advice != null) advice.Enabled = false;
        return _camera.Target = PictureOfScreenSize();
    }

    // The window may have got another size since the last line.
    private RenderTexture PictureOfScreenSize()
    {
        RenderTexture.Return(_camera!.Target);
        return RenderTexture.Rent(Screen.Width / 2, Screen.Height / 2, 16);
    }

    public void Release()
    {
        foreach (var model in m_models.Values) GameAssetsLoader.Release(model);
        m_models.Clear();
        if (_camera != null)
        {
            RenderTexture.Return(_camera.Target);
            _camera.Target = null;
        }
        KivoUtils.DestroyImmediate(m_dialogPanelRoot.OrNull()?.GameObject);
        (m_dialogPanelRoot, m_currentModel, _camera) = (null, null, null);
    }
}
