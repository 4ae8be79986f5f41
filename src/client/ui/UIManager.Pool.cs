using Common;

namespace Mirad;

// Pools of small widgets that are created from templates.
public sealed partial class UIManager
{
    private const int BossHeadInitCount = 10;
    private const int ItemInitCount = 50;
    private const string HeadTemplate = "HeadKuang";
    internal const string ItemTemplate = "ItemClassPrefab";
    private const string ItemWithNameTemplate = "ItemClassPrefabWithName";

    /// <summary>The loaded templates of pooled widgets. Cleared when all panels close.</summary>
    private readonly Dictionary<string, GameObject> m_dicUIObjects = new(50);

    /// <summary>
    /// The oldest is taken first, so that slots which are filled again get the cells that they had, on which the player may be tapping.
    /// </summary>
    private readonly Dictionary<string, PriorityQueue<GameObject, int>> m_dicUIObjectsInstances = [];
    private readonly List<ItemPrefabInfo> m_listItemPrefabInfos = new(ItemInitCount);

    /// <summary>The parent of all pooled objects.</summary>
    public static Transform? uiPoolObjectTransofrm { get; private set; }

    /// <summary>A new copy of a template, without a parent. Null if there is no such template.</summary>
    public GameObject? SyncLoadUIPrefab(string prefabName)
    {
        if (!m_dicUIObjects.TryGetValue(prefabName, out var template) || template == null)
        {
            var path = m_dicUIPrefabPath.TryGetValue(prefabName, out var info) ? info.prefabPath : prefabName;
            template = ResourcesManager.sharedInstance.SyncLoadUIAsset(path, AssetsUtils.m_extPrefab) as GameObject;
            if (template == null) return null;
            m_dicUIObjects[prefabName] = template;
        }
        var instance = EngineObject.Clone(template);
        UpdateUIPrefabBundleRef(prefabName, 1, true);
        KivoUtils.Reset(instance.Transform);
        return instance;
    }

    /// <summary>Fills the pools during the start-up.</summary>
    public void InitUIObjectsPool()
    {
        CreateItemPoolObject();
        for (var i = 0; i < BossHeadInitCount; i++) ReleaseInstance(HeadTemplate, SyncLoadUIPrefab(HeadTemplate));
        for (var i = 0; i < ItemInitCount; i++)
        {
            if (SyncLoadUIPrefab(ItemTemplate) is not { } cell) continue;
            cell.Tag = TagUtils.UI_Item;
            ReleaseItem(cell);
        }
    }

    /// <summary>Takes a standard item cell from the pool and adds it to a parent. Null if there is no template.</summary>
    public ItemPrefabInfo? GetItemPrefabInfo(GameObject parent)
    {
        var cell = FindUnusedItemPrefabInfo();
        if (cell == null)
        {
            if (SyncLoadUIPrefab(ItemTemplate) is not { } made) return null;
            // The cells of destroyed panels would add up.
            m_listItemPrefabInfos.RemoveAll(static info => info.itemObj == null);
            cell = new ItemPrefabInfo(made);
            m_listItemPrefabInfos.Add(cell);
        }
        cell.itemTrans.SetParent(parent.Transform, false);
        KivoUtils.Reset(cell.itemTrans);
        cell.itemObj.Tag = TagUtils.UI_Item;
        cell.Enable();
        return cell;
    }

    public GameObject? GetItem(GameObject parent) => GetItemPrefabInfo(parent)?.itemObj;

    /// <summary>Returns a standard item cell to the pool. False for any other object.</summary>
    public bool ReleaseItem(GameObject? item)
    {
        if (item == null || item.Tag != TagUtils.UI_Item) return false;
        if (PooledLook.IsFrom(ItemWithNameTemplate, item)) return ReleaseItemWithName(item);
        if (FindItemPrefabInfo(item) is { } known) known.Disable();
        else m_listItemPrefabInfos.Add(new ItemPrefabInfo(item));
        return true;
    }

    public GameObject? GetItemWithName(GameObject parent) => GetItemInstance(ItemWithNameTemplate, parent);

    public bool ReleaseItemWithName(GameObject? item) => ReleaseItemInstance(ItemWithNameTemplate, item);

    public GameObject? GetVipBgInstance(GameObject? parent) => parent == null ? null : GetUIObjectInstance("VipLvPre", parent);

    public GameObject? GetSkillItemInstance(bool isBig, GameObject? parent) =>
        parent == null ? null : GetUIObjectInstance(isBig ? "SkillBigPrefab" : "SkillSmallPrefab", parent);

    public GameObject? GetHead(GameObject parent) => GetUIObjectInstance(HeadTemplate, parent);

    /// <summary>Returns all visible head frames below a parent to the pool.</summary>
    public void ReleaseAllHeadChild(GameObject? parent)
    {
        if (parent == null) return;
        for (var i = parent.Transform.ChildCount - 1; i >= 0; i--)
        {
            var child = parent.Transform.Child(i).GameObject;
            if (child.ActiveSelf) ReleaseInstance(HeadTemplate, child);
        }
    }

    /// <summary>Hides an item and removes its handlers.</summary>
    public static void ResetItemObject(GameObject? obj)
    {
        if (obj == null) return;
        Deactivate(obj);
        if (obj.Transform.Find("Image1") is { } frame)
        {
            LuaCallCS.ReleaseListener(frame);
            if (frame.Get<Button>() is { } button) LuaCallCS.ReleaseListener(button);
            EngineObject.DestroyNow(frame.Get<CanvasEventListener>());
        }
        obj.SetActive(true);
    }

    private static void CreateItemPoolObject()
    {
        uiPoolObjectTransofrm = new GameObject("[UIPoolObject]").Transform;
        uiPoolObjectTransofrm.SetParent(Root.ProgramRoot, false);
    }

    private static void Deactivate(GameObject instance)
    {
        UIScene.RemovePictures(instance);
        PooledLook.Restore(instance);
        instance.Transform.SetParent(uiPoolObjectTransofrm.OrNull(), false);
    }

    private PriorityQueue<GameObject, int> PooledInstances(string prefabName)
    {
        if (!m_dicUIObjectsInstances.TryGetValue(prefabName, out var parked))
            m_dicUIObjectsInstances.Add(prefabName, parked = new());
        return parked;
    }

    private GameObject? GetUIObjectInstance(string prefabName, GameObject parent)
    {
        var instance = PooledInstances(prefabName).TryDequeue(out var parked, out _) && parked != null ? parked : SyncLoadUIPrefab(prefabName);
        if (instance == null) return null;
        PooledLook.Remember(instance, prefabName);
        instance.SetActive(true);
        instance.Transform.SetParent(parent.Transform, false);
        KivoUtils.Reset(instance.Transform);
        return instance;
    }

    private GameObject? GetItemInstance(string prefabName, GameObject parent)
    {
        var instance = GetUIObjectInstance(prefabName, parent);
        if (instance != null) instance.Tag = TagUtils.UI_Item;
        return instance;
    }

    private ItemPrefabInfo? FindUnusedItemPrefabInfo() => m_listItemPrefabInfos.Find(
        static info => !info.isUsing && info.itemObj is { IsEnding: false } cell && cell != null);

    private ItemPrefabInfo? FindItemPrefabInfo(GameObject itemObj) => m_listItemPrefabInfos.Find(info => ReferenceEquals(info.itemObj, itemObj));

    private bool ReleaseItemInstance(string prefabName, GameObject? itemObject)
    {
        if (itemObject == null || itemObject.Tag != TagUtils.UI_Item) return false;
        if (PooledLook.IsFrom(ItemTemplate, itemObject)) return ReleaseItem(itemObject);
        ResetItemObject(itemObject);
        return ReleaseInstance(prefabName, itemObject);
    }

    private bool ReleaseInstance(string prefabName, GameObject? head)
    {
        if (head == null) return false;
        Deactivate(head);
        // An object that is in the pool twice would be given to two users.
        var parked = PooledInstances(prefabName);
        if (!parked.UnorderedItems.Contains((head, head.InstanceId))) parked.Enqueue(head, head.InstanceId);
        return true;
    }
}
