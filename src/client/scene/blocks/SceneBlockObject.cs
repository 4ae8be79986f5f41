using Common;

namespace Mirad;

/// <summary>An object of a block: loads when the player comes near, fades in, and fades out before it goes.</summary>
sealed class SceneBlockObject(SceneLoader level, string filePath)
{
    private const float LoadSeconds = 15, FadeStep = 0.05f;
    private const string Template = ".prefab";

    private readonly string _name = Path.GetFileNameWithoutExtension(filePath);
    private GameObject? _object;
    private SceneFade? _fade;
    private float _loadingTime;
    // The load that is awaited; an older one that still comes is of no use. 0 for none.
    private int _load;
    private int _loads;

    /// <summary>True when it had to ask for the object.</summary>
    public bool Come(float dt, bool useAsync)
    {
        if (_load != 0)
        {
            _loadingTime += dt;
            if (_loadingTime > LoadSeconds) _load = 0;
            return false;
        }
        if (_object != null)
        {
            Fade(FadeStep);
            return false;
        }
        if (useAsync) LoadAsync();
        else Place(ResourcesManager.sharedInstance.SyncLoadAsset(filePath, Template) as GameObject, false);
        return true;
    }

    public void Leave()
    {
        if (_object == null || _load != 0) return;
        if (_fade == null) _fade = SceneFade.Start(_object.Get<MeshRenderer>(), 1);
        else if (!Fade(-FadeStep)) return;
        if (_fade == null) Unload();
    }

    private void LoadAsync()
    {
        int load = _load = ++_loads;
        _loadingTime = 0;
        ResourcesManager.sharedInstance.AsyncLoadAsset(filePath, Template, (asset, _) =>
        {
            if (load != _load || asset is not GameObject template) return;
            _load = 0;
            Place(template, true);
        });
    }

    private void Place(GameObject? template, bool fadeIn)
    {
        if (template == null) return;
        CountReference(1);
        _object = EngineObject.Clone(template);
        if (_object.Get<MeshRenderer>() is not { } renderer) return;
        level.TakeLightmap(renderer, _name, true);
        if (fadeIn) _fade = SceneFade.Start(renderer, 0);
    }

    /// <summary>True when a fade has come to its end.</summary>
    private bool Fade(float step)
    {
        if (_fade?.Step(step) != true) return false;
        _fade = null;
        return true;
    }

    private void CountReference(int change) => ResourcesManager.sharedInstance.UpdateTemplateReferenceCount(filePath, change);

    public void Unload()
    {
        _load = 0;
        if (_object == null) return;
        _fade?.End();
        _fade = null;
        if (_object.Get<MeshRenderer>() is { } renderer) level.ListSceneMeshRenders.Remove(renderer);
        KivoUtils.DestroyObject(_object);
        _object = null;
        CountReference(-1);
    }
}
