/*
 * Builds the launcher's interface in the first frame and removes it when the program quits.
 * LoadUpdateForm finds or clones the root, takes the parent for panels and the scaler from it,
 * attaches the update form and makes sure that the host's event receiver exists. OnFrame then
 * adapts the scaler whenever the resolution changes. UIRootTrans is null before the root is loaded
 * and again after Close, so users of it have to allow for that. LoadPrefabFromResources and
 * AddChild are the two steps by which a panel is created and placed.
 */
using Mirad;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Form;

namespace Tamsik.UpdateForm.Center;

/// <summary>The root of the launcher's interface. The game creates its own later.</summary>
public sealed class UpdateCenter : Behaviour
{
    public const string MyUIRootPath = "Default/UI/UIRoot";
    public const string MyMsgBoxUIPath = "Default/UI/Prefabs/MessagePanels/MessageBoxPanel";
    public const string MyUpdateFormUIPath = "Default/UI/Prefabs/UpdatePanel/CanvasUpateForm";
    public const string GameUIRootName = "CanvasRoot";

    private const string FormName = "CanvasUpdateForm";
    private const int NeverSleep = -1;

    /// <summary>
    /// The resolution that OnFrame handled last.
    /// </summary>
    private Resolution _measured;
    private CanvasScaler? _scaler;
    /// <summary>
    /// The scaler's match as the template has it, kept so that OnFrame can put it back after full
    /// screen.
    /// </summary>
    private float _templateMatch;

    /// <summary>The parent of the launcher's panels.</summary>
    public static Transform? UIRootTrans { get; private set; }

    public static UIUpdateForm? UIUpdateForm { get; private set; }

    public static void Close()
    {
        // The root is found by name, so one that LoadUpdateForm reused instead of cloning is
        // destroyed too.
        if (GameObject.Find(GameUIRootName) is { } root) DestroyNow(root);
        UIRootTrans = null;
    }

    /// <summary>Null, with an error in the log, if there is no such template.</summary>
    public static GameObject? LoadPrefabFromResources(string path, string goName)
    {
        if (PackagedResources.Load<GameObject>(path) is not { } template)
        {
            Log.Error("加载失败：" + path); // "Loading failed"
            return null;
        }
        var copy = Clone(template);
        // Lookups by name depend on this, such as the search for GameUIRootName in Close.
        copy.Name = goName;
        copy.SetActive(true);
        return copy;
    }

    /// <param name="layer">Above 0, the child gets its own canvas with this sorting order and its own touch input.</param>
    /// <param name="childlayerName">The layer of the child and its descendants; empty to keep theirs.</param>
    public static void AddChild(Transform parent, GameObject child, int layer, string childlayerName)
    {
        var place = child.Transform;
        // The local values are relative to the parent, so they are reset after it is set: the
        // child then sits at the parent's origin, unrotated and at scale 1.
        place.SetParent(parent, false);
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        // A name whose index is 0 or below leaves the layers unchanged.
        if (childlayerName.Length > 0 && Layers.IndexOf(childlayerName) is > 0 and var number)
            SetLayer(place, number, true);
        // Only stretched rectangles get their margins reset: others would lose their size.
        if (place is RectTransform rect && rect.AnchorMin != rect.AnchorMax)
            rect.OffsetMin = rect.OffsetMax = Vector2.Zero;
        // LoadUpdateForm passes -1 and ends here, so the form gets no canvas or sorting order from
        // this method.
        if (layer <= 0) return;
        child.GetOrAdd<HitTester>();
        var canvas = child.GetOrAdd<Canvas>();
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, layer);
    }

    public static void SetLayer(Transform trans, int layer, bool recursive)
    {
        trans.GameObject.Layer = layer;
        // Without recursive, the loop ends before the first child.
        for (var i = 0; recursive && i < trans.ChildCount; i++) SetLayer(trans.Child(i), layer, true);
    }

    protected override void OnCreated() => Screen.SleepTimeout = NeverSleep;

    protected override void OnFirstFrame() => LoadUpdateForm();

    protected override void OnFrame()
    {
        // While there is no scaler, _measured keeps its old value, so the resolution is still
        // handled once a scaler exists.
        if (Screen.Resolution == _measured || _scaler == null) return;
        _measured = Screen.Resolution;
        Launcher.Launcher.CheckResoulution();
        // Full screen uses 1. A template value of 0.5, for example, returns as soon as a new
        // resolution is no longer full screen.
        _scaler.Match = Launcher.Launcher.isFullScree ? 1 : _templateMatch;
    }

    protected override void OnQuit()
    {
        // The flows are aborted first, while the interface that shows their progress still exists.
        UpdateManager.Instance.AbortFlows();
        Close();
    }

    private void LoadUpdateForm()
    {
        // An existing root is reused. If there is neither a root nor a template, the fields below
        // stay unset and OnFrame does nothing.
        if ((GameObject.Find(GameUIRootName).OrNull() ?? LoadPrefabFromResources(MyUIRootPath, GameUIRootName))?.Transform is not { } root)
            return;
        UIRootTrans = root.Find("NormalCanvas/Canvas");
        _scaler = root.Find("NormalCanvas").OrNull()?.Get<CanvasScaler>();
        // Has to be read before OnFrame changes the match; without a scaler it is 0.
        _templateMatch = _scaler.OrNull()?.Match ?? 0;
        if ((root.Find(FormName).OrNull()?.GameObject ?? LoadPrefabFromResources(MyUpdateFormUIPath, FormName)) is not { } form)
            return;
        AddChild(UIRootTrans!, form, -1, "");
        UIUpdateForm = form.GetOrAdd<UIUpdateForm>();
        RegisterUpdateEventFunc();
    }

    private static void RegisterUpdateEventFunc()
    {
        // An existing receiver is left alone, so it does not get a second RootScript.
        if (GameObject.Find(Host.ReceiverName) == null) Host.Receiver.Add<RootScript>();
    }
}
