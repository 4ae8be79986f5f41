/*
 * Hides the named scenery when the local player enters the box and releases it when the player
 * leaves. A subclass turns the found objects into HideableScenery pieces. Each piece remembers
 * which elements hide it, so it stays hidden while another one still does.
 */
using VeRazov;

namespace MapElement;

/// <summary>A box that changes the look of some scenery while the player is inside.</summary>
public abstract class SceneryElement : VolumeElement
{
    /// <summary>The names or paths of the scenery.</summary>
    public List<string> m_objectList = [];

    /// <summary>
    /// Null until the search has run; an empty list means that it found nothing and isn't repeated.
    /// </summary>
    private List<HideableScenery>? _scenery;

    protected override bool TakesAnyCollider => true;

    protected override void OnInitilaize()
    {
        InitCollider();
        InitObjectRoot();
    }

    /// <summary>Finds the scenery, once.</summary>
    public void InitObjectRoot() =>
        _scenery ??= [.. Pieces(m_objectList.Where(name => name.Length > 0).Select(GameObject.Find).OfType<GameObject>())];

    private protected abstract IEnumerable<HideableScenery> Pieces(IEnumerable<GameObject> scenery);

    /// <summary>Hides the scenery, or shows it unless another element hides it too.</summary>
    public void EnableSceneObject(bool enable)
    {
        // A piece may have been destroyed since the search, so each is checked before use.
        foreach (var piece in _scenery ?? [])
            if (piece != null) piece.Hide(this, !enable);
    }

    protected override void OnUninitialize()
    {
        // Forget withdraws this element's claim and, if no other is left, lets the piece restore
        // itself at once instead of fading in.
        foreach (var piece in _scenery ?? [])
            if (piece != null) piece.Forget(this);
        // Makes the next InitObjectRoot search again.
        _scenery = null;
    }

    protected override bool Watches(Character character) => character.IsLocalPlayer();

    protected override void OnEntered(Collider other)
    {
        if (!IsLocalPlayer(other)) return;
        InitObjectRoot();
        EnableSceneObject(false);
    }

    protected override void OnLeft(Collider other)
    {
        if (IsLocalPlayer(other)) EnableSceneObject(true);
    }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        SerializeShape(writer);
        // The count comes before the names, since Deserialize reads that many.
        writer.Write(m_objectList.Count);
        foreach (var name in m_objectList) writer.WriteText(name);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        DeserializeShape(reader);
        for (var left = reader.ReadInt32(); left > 0; left--) m_objectList.Add(reader.ReadText());
    }
}
