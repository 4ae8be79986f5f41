using Common;
using Mirad;
using Mirad.Engine;
using VeRazov;

namespace ZuzOzidi;

/// <summary>All entities of the scene by their codes. They are updated in order, the local player first.</summary>
public sealed class EntityContainer
{
    private const string RootName = "[CreatedEntityContainer]";

    private readonly Dictionary<ulong, Entity> m_entityDict = [];
    private readonly List<Entity> m_entityList = [];
    private readonly Dictionary<Type, Transform> m_typeRootDict = [];
    private readonly List<ulong> _stopped = [];
    private Transform? m_parent, m_root;
    private Entity? m_localPlayer;

    public Entity? localPlayer => m_localPlayer;

    /// <summary>Creates the root of the entities' objects, once.</summary>
    public bool Initialize(Transform? parent)
    {
        if (m_root != null) return true;
        m_parent = parent;
        // The skill editor's scene already contains these objects.
        var known = ClientProxy.UseSkillEditor && m_parent != null ? m_parent.Find(RootName) : null;
        m_root = known != null ? known : new GameObject(RootName).Transform;
        if (m_parent != null) m_root.SetParent(m_parent);
        return true;
    }

    /// <summary>The parent object for the entities of one class; null before the container is initialised.</summary>
    public Transform? GetTypeRoot<T>()
    {
        if (m_root == null) return null;
        if (m_typeRootDict.TryGetValue(typeof(T), out var root) && root != null) return root;
        var name = $"[{typeof(T).Name}]";
        var known = ClientProxy.UseSkillEditor ? GameObject.Find(name) : null;
        root = (known != null ? known : new GameObject(name)).Transform;
        root.SetParent(m_root);
        return m_typeRootDict[typeof(T)] = root;
    }

    /// <summary>False, without any change, when the code is already in use.</summary>
    /// <param name="reparent">Move the entity's object under the parent for its class.</param>
    public bool Add<T>(T entity, bool reparent) where T : Entity
    {
        if (!m_entityDict.TryAdd(entity.code, entity)) return false;
        if (reparent && entity.gameObject.OrNull() is { } o) o.Transform.SetParent(GetTypeRoot<T>());
        m_entityList.Add(entity);
        return true;
    }

    /// <summary>Ends the entity and takes it out.</summary>
    public bool Remove(ulong code)
    {
        if (!m_entityDict.TryGetValue(code, out var entity)) return false;
        // If it is only in the dictionary it is being removed right now; it stays there so that its callbacks can still find it.
        if (!TakeFromList(entity)) return true;
        try
        {
            entity.Uninitialize();
        }
        finally
        {
            m_entityDict.Remove(code);
            // Otherwise the next login would use the removed player.
            if (entity == m_localPlayer) m_localPlayer = null;
        }
        return true;
    }

    /// <summary>Takes the entity out without ending it.</summary>
    internal void Forget(Entity entity)
    {
        if (m_entityDict.TryGetValue(entity.code, out var known) && known == entity) m_entityDict.Remove(entity.code);
        TakeFromList(entity);
    }

    // Swaps the last entity into the gap, so that removing one doesn't shift the others.
    private bool TakeFromList(Entity entity)
    {
        var index = m_entityList.IndexOf(entity);
        if (index < 0) return false;
        m_entityList[index] = m_entityList[^1];
        m_entityList.RemoveAt(m_entityList.Count - 1);
        return true;
    }

    public bool Contains(ulong code) => m_entityDict.ContainsKey(code);

    public Entity? Find(ulong code) => m_entityDict.TryGetValue(code, out var entity) ? entity : null;

    /// <summary>The active entities that match the predicate.</summary>
    public List<Entity> FindAll(Predicate<Entity> predicate) => m_entityList.FindAll(entity => IsActive(entity) && predicate(entity));

    /// <summary>The active entities of one class.</summary>
    public List<T> FindAll<T>() where T : Entity
    {
        var found = new List<T>();
        foreach (var entity in m_entityList)
        {
            if (entity.gameObject == null) Log.Error("the entity is null, What happened?");
            else if (entity is T one && IsActive(entity)) found.Add(one);
        }
        return found;
    }

    private static bool IsActive(Entity entity) => entity.gameObject.OrNull() is { } o && o.ActiveInHierarchy;

    /// <summary>Returns the list that the update itself uses, or a copy.</summary>
    public List<Entity> GetAll(bool clone = false) => clone ? [.. m_entityList] : m_entityList;

    public void SetLocalPlayer(Entity? player)
    {
        if (m_localPlayer?.gameObject is { } old && old != null && m_localPlayer != player) old.SetActive(false);
        m_localPlayer = player;
    }

    /// <summary>Stops all who act, as cinematics do, or lets the same go on.</summary>
    public void SetEntityActive(bool actived)
    {
        if (actived)
        {
            foreach (var code in _stopped) (Find(code) as Character)?.SetActive(true);
            _stopped.Clear();
            return;
        }
        foreach (var entity in m_entityList)
        {
            if (entity is not Character character || !character.HasFlag(ECharacterFlag.Active)) continue;
            character.SetActive(false);
            _stopped.Add(character.code);
        }
    }

    // Entities may be removed during the update.
    public void Update(float deltaTime)
    {
        if (m_localPlayer != null) Update(m_localPlayer, deltaTime);
        for (var i = 0; i < m_entityList.Count; i++)
            if (m_entityList[i] != m_localPlayer) Update(m_entityList[i], deltaTime);
    }

    private static void Update(Entity entity, float deltaTime) => Safely.Run(static one =>
    {
        // A panel takes the models that stand in it along.
        if (one.entity.IsPatternEntity() && one.entity.gameObject == null) GameSceneManager.Instance.PostRemove(one.entity.code);
        else one.entity.FrameUpdate(one.deltaTime);
    }, (entity, deltaTime));

    /// <summary>Keeps updating the visuals while the scene is paused, and with <paramref name="updateAutomat"/> the states too.</summary>
    public void UpdateSkin(float deltaTime, bool updateAutomat)
    {
        if (m_localPlayer != null) UpdateSkin(m_localPlayer, deltaTime, updateAutomat);
        for (var i = 0; i < m_entityList.Count; i++)
            if (m_entityList[i] != m_localPlayer && IsActive(m_entityList[i]))
                UpdateSkin(m_entityList[i], deltaTime, updateAutomat);
    }

    private static void UpdateSkin(Entity entity, float deltaTime, bool updateAutomat) => Safely.Run(static one =>
    {
        if (one.updateAutomat && one.entity.skin != null) one.entity.UpdateAutomat(one.deltaTime);
        (one.entity as Character)?.DoUpdateSkin(one.deltaTime);
    }, (entity, deltaTime, updateAutomat));

    /// <summary>Ends all entities but the local player.</summary>
    public void RemoveAllRemoteObjects()
    {
        var leaving = m_entityList.FindAll(entity => entity != m_localPlayer);
        m_entityList.RemoveAll(entity => entity != m_localPlayer);
        foreach (var entity in leaving) m_entityDict.Remove(entity.code);
        foreach (var entity in leaving) End(entity);
        if (!ClientProxy.UseSkillEditor) HUDSys.Clear();
    }

    private static void End(Entity entity)
    {
        try
        {
            entity.Uninitialize();
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }

    /// <summary>Ends all entities. The root object is kept for the next ones.</summary>
    public void Uninitialize()
    {
        RemoveAllRemoteObjects();
        m_entityDict.Clear();
        m_entityList.Clear();
        if (m_localPlayer != null) End(m_localPlayer);
        m_localPlayer = null;
        if (m_root != null) m_root.DetachChildren();
        m_typeRootDict.Clear();
    }
}
