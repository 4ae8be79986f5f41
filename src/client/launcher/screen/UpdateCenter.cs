using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Form;

namespace Tamsik.UpdateForm.Center;

/// <summary>The root of the launcher's interface. The game makes one of its own later.</summary>
public sealed class UpdateCenter : Behaviour
{
    private const string MyUIRootPath = "Default/UI/UIRoot";
    private const string MyUpdateFormUIPath = "Default/UI/Prefabs/UpdatePanel/CanvasUpateForm";
    private const string GameUIRootName = "CanvasRoot";
    private const int NeverSleep = -1;

    /// <summary>Where the launcher's panels hang.</summary>
    public static Transform? UIRootTrans { get; private set; }

    public static void Close()
    {
        if (GameObject.Find(GameUIRootName) is { } root)
            EngineObject.DestroyNow(root);
        UIRootTrans = null;
    }

    /// <summary>Null, and logged, without such a template.</summary>
    public static GameObject? LoadPrefabFromResources(string path, string goName)
    {
        if (PackagedResources.Load<GameObject>(path) is not { } template)
        {
            Log.Error($"The launcher's template {path} is missing.");
            return null;
        }
        var copy = EngineObject.Clone(template);
        copy.Name = goName;
        copy.SetActive(true);
        return copy;
    }

    /// <param name="layer">Above 0, the child is drawn in this order and feels fingers on its own.</param>
    public static void AddChild(Transform parent, GameObject child, int layer)
    {
        child.Transform.SetParent(parent, false);
        if (layer <= 0)
            return;
        child.GetOrAdd<HitTester>();
        var canvas = child.GetOrAdd<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingOrder = layer;
    }

    protected override void OnCreated() => Screen.SleepTimeout = NeverSleep;

    protected override void OnFirstFrame()
    {
        if (LoadPrefabFromResources(MyUIRootPath, GameUIRootName) is not { } root)
            return;
        UIRootTrans = root.Transform.Find("NormalCanvas/Canvas");
        if (Launcher.Launcher.isFullScree && root.Transform.Find("NormalCanvas") is { } canvas && canvas.GameObject.Get<CanvasScaler>() is { } scaler)
            scaler.Match = 1f;
        if (LoadPrefabFromResources(MyUpdateFormUIPath, "CanvasUpdateForm") is not { } form)
            return;
        AddChild(UIRootTrans!, form, -1);
        form.GetOrAdd<UIUpdateForm>();
    }

    protected override void OnQuit()
    {
        UpdateManager.Instance.AbortFlows();
        Close();
    }
}
