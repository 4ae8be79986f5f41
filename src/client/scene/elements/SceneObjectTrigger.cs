/*
 * Looks up the listed scenery by name once, then moves it to the hidden layer when the local
 * player enters the box and back to the terrain-object layer when the player leaves.
 * InitObjectRoot must have run before the trigger events have any effect.
 */
using Common;
using Mirad;
using VeRazov;

namespace MapElement;

/// <summary>Hides parts of the scenery while the player is inside.</summary>
public sealed class SceneObjectTrigger : VolumeElement
{
    public List<string> m_objectList = [];

    private List<GameObject>? m_sceneObjects;

    public override ESceneElementType GetElementType() => ESceneElementType.SceneObjectTrigger;

    protected override void OnInitilaize()
    {
        m_volumeType = TriggerVolume.VolumeType.Box;
        InitCollider();
        InitObjectRoot();
    }

    public void InitObjectRoot()
    {
        // A list that is not null, even an empty one, marks the search as done, so a second call
        // adds nothing.
        if (m_sceneObjects != null) return;
        m_sceneObjects = [];
        foreach (string name in m_objectList)
            if (name.Length > 0 && GameObject.Find(name) is { } scenery) m_sceneObjects.Add(scenery);
    }

    protected override bool Watches(Character character) => character.IsLocalPlayer();

    protected override void OnTriggerEnter(Collider other)
    {
        if (IsLocalPlayer(other)) EnableSceneObject(false);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (IsLocalPlayer(other)) EnableSceneObject(true);
    }

    public void EnableSceneObject(bool enable)
    {
        foreach (var scenery in m_sceneObjects ?? [])
            if (scenery != null) KivoUtils.SetLayer(scenery.Transform, enable ? LayerUtils.OnTerrainObjs : LayerUtils.Hide, true, WholeTree);
    }

    protected override void OnUninitialize()
    {
        // This has to come before the list is dropped: with a null list the loop would restore
        // nothing.
        EnableSceneObject(true);
        m_sceneObjects = null;
    }
}
