namespace Mirad;

// Small pieces of the interface, made from templates and kept for the next use.
public sealed partial class UIManager
{
    /// <summary>The parent of everything that waits in the pools.</summary>
    public static GameObject? uiPoolObjectTransofrm { get; private set; }

    /// <summary>A fresh copy of a template, without a parent. Null when there is no such template.</summary>
    public GameObject? SyncLoadUIPrefab(string prefabName) => Unbuilt.Report<GameObject?>();

    public void InitUIObjectsPool() => Unbuilt.Report();

    public GameObject? GetItem(GameObject parent) => Unbuilt.Report<GameObject?>();

    public bool ReleaseItem(GameObject? item) => Unbuilt.Report<bool>();

    public GameObject? GetItemWithName(GameObject parent) => Unbuilt.Report<GameObject?>();

    public bool ReleaseItemWithName(GameObject? item) => Unbuilt.Report<bool>();

    public GameObject? GetVipBgInstance(GameObject? parent) => Unbuilt.Report<GameObject?>();

    public GameObject? GetSkillItemInstance(bool isBig, GameObject? parent) => Unbuilt.Report<GameObject?>();

    public GameObject? GetHead(GameObject parent) => Unbuilt.Report<GameObject?>();

    public void ReleaseAllHeadChild(GameObject? parent) => Unbuilt.Report();

    public static void ResetItemObject(GameObject? obj) => Unbuilt.Report();
}
