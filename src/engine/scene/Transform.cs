/*
 * Keeps the tree of objects and turns each one's local position, rotation and scale into a world
 * matrix. Setters change the local values and call MarkStale, which marks the matrix here and in
 * the branches below; WorldMatrix computes it on the next read, parents first. SetParent updates
 * child lists, scene roots and world pose and sends the notifications, while AttachTo, Detach and
 * Replace do only parts of that. RectTransform overrides the virtual methods because its position
 * also depends on its parent's rectangle.
 */
namespace Mirad.Engine;

public enum Space { World = 0, Self = 1 }

/// <summary>Position, rotation, scale and children of an object. Local values are relative to the parent.</summary>
public class Transform : Component
{
    private readonly List<Transform> _children = [];
    private Transform? _parent;
    /// <summary>
    /// Outdated while _localPositionIsDue is set, so read it through LocalPosition unless that is
    /// ruled out.
    /// </summary>
    private protected Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    /// <summary>
    /// Valid only while _isStale is false; WorldMatrix refreshes it before handing it out.
    /// </summary>
    private Matrix4x4 _localToWorld;
    // If a matrix is stale, all below it are too, so marking can stop at the first stale one.
    private bool _isStale = true;
    /// <summary>True while the local position still has to be computed from a rectangle.</summary>
    private protected bool _localPositionIsDue;

    /// <summary>Incremented whenever the world matrix was recomputed.</summary>
    internal int Version { get; private set; }

    [NotData]
    public Transform? Parent { get => _parent; set => SetParent(value); }

    public Transform Root
    {
        get
        {
            var transform = this;
            while (transform._parent is { } above) transform = above;
            return transform;
        }
    }

    public int ChildCount => _children.Count;

    /// <summary>
    /// The cast turns a negative index into a huge number, so one comparison checks both ends.
    /// </summary>
    public Transform Child(int index) => (uint)index < (uint)_children.Count
        ? _children[index]
        : throw new ArgumentOutOfRangeException(nameof(index), index, $"\"{Name}\" has {_children.Count} children.");

    public ChildEnumerator GetEnumerator() => new(this);

    /// <summary>The index among the children of the same parent, or among the scene's roots.</summary>
    [NotData]
    public int SiblingIndex
    {
        // Only roots are listed in a scene; an object with neither parent nor scene reports 0.
        get => _parent is not null ? _parent._children.IndexOf(this) : GameObject.Scene?.Roots.IndexOf(GameObject) ?? 0;
        set
        {
            if (_parent is not null)
            {
                Move(_parent._children, this, value);
                _parent.OnChildrenChanged();
            }
            else if (GameObject.Scene is { } scene)
                Move(scene.Roots, GameObject, value);
        }
    }

    public void SetAsFirstSibling() => SiblingIndex = 0;

    /// <summary>
    /// Move clamps this to the end of the list.
    /// </summary>
    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    private static void Move<T>(List<T> siblings, T item, int index)
    {
        // The index counts without the item, since it is removed first: moving A to 1 in A, B, C
        // gives B, A, C.
        siblings.Remove(item);
        siblings.Insert(Math.Clamp(index, 0, siblings.Count), item);
    }

    /// <param name="keepWorld">If true, the object keeps its world transform; else its local one.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        parent = parent.OrNull();
        // Setting the same parent again changes nothing, not even the sibling index.
        if (ReferenceEquals(parent, _parent) || IsDestroyed) return;
        // Runs before anything is changed, so a refused parent leaves the tree intact. Starting at
        // the parent itself also refuses making an object its own parent.
        for (var above = parent; above is not null; above = above._parent)
            if (ReferenceEquals(above, this))
                throw new InvalidOperationException($"\"{Name}\" cannot be its own ancestor.");

        Matrix4x4 world = default;
        Quaternion rotation = default;
        // Must be read before the parent changes, as both are computed through the chain of
        // parents.
        if (keepWorld) (world, rotation) = (LocalToWorld, Rotation);

        // Only the root of a tree holds the scene, so it is fetched before the link is cut. A
        // detached child thus becomes a root in the scene it was in.
        var scene = Root.GameObject.Scene;
        if (_parent is not null)
        {
            _parent._children.Remove(this);
            _parent.OnChildrenChanged();
        }
        else
        {
            scene?.Roots.Remove(GameObject);
        }
        _parent = parent;
        if (parent is not null)
        {
            parent._children.Add(this);
            GameObject.Scene = null;
            parent.OnChildrenChanged();
        }
        else
        {
            GameObject.Scene = scene;
            scene?.Roots.Add(GameObject);
        }
        // Comes before the world transform is restored: a rectangle's position is now due, so the
        // LocalPosition setter first computes it under the new parent and then shifts the anchored
        // position from there.
        MarkMoved();
        if (keepWorld) SetWorldTransform(world, rotation);
        GameObject.RefreshActive();
        ReportParentChanged();
    }

    private void ReportParentChanged()
    {
        var parts = GameObject.Components;
        for (var i = 0; i < parts.Count; i++)
            if (parts[i] is Behaviour { IsOn: true } behaviour && (behaviour.Overrides & Hook.ParentChanged) != 0)
                behaviour.Run(Behaviour.Call.ParentChanged);
        // Iterates through ChildEnumerator, as the hooks may change the children; a List
        // enumerator would throw then.
        foreach (var child in this) child.ReportParentChanged();
    }

    /// <summary>Attaches a new object to a tree outside of any scene, without events.</summary>
    internal void AttachTo(Transform parent)
    {
        // Checks for no cycle and leaves no former parent, so the object must not have one yet.
        _parent = parent;
        parent._children.Add(this);
        MarkMoved();
    }

    private void SetWorldTransform(in Matrix4x4 world, Quaternion rotation)
    {
        // Undoes the parent's matrix. With an unturned, unscaled parent at (10, 0, 0), a world
        // position of (12, 0, 0) becomes the local (2, 0, 0).
        var local = _parent is null ? world : _parent.WorldToLocal * world;
        LocalPosition = local.MultiplyPoint(Vector3.Zero);
        LocalRotation = _parent is null ? rotation : Quaternion.Inverse(_parent.Rotation) * rotation;
        // Needs the local rotation that the line above has just set.
        var scale = ScaleOf(local, _localRotation);
        // Avoids accumulating rounding errors when the scale doesn't change.
        if (scale != _localScale) LocalScale = scale;
    }

    /// <summary>
    /// Children keep their world transform and leave from the end of the list, so A, B, C join the
    /// scene's roots as C, B, A.
    /// </summary>
    public void DetachChildren()
    {
        while (_children.Count > 0) _children[^1].SetParent(null);
    }

    /// <summary>Detaches a destroyed object from its parent.</summary>
    internal void Detach()
    {
        // Doesn't touch the scene's roots or the cached matrices; without a parent it has no
        // effect.
        _parent?._children.Remove(this);
        _parent?.OnChildrenChanged();
        _parent = null;
    }

    internal void Replace(Transform old)
    {
        (_localPosition, _localRotation, _localScale) = (old._localPosition, old._localRotation, old._localScale);
        _children.AddRange(old._children);
        foreach (var child in _children) child._parent = this;
        _parent = old._parent;
        // Takes over the old one's slot, so the sibling index stays the same.
        if (_parent is not null) _parent._children[_parent._children.IndexOf(old)] = this;
        old._children.Clear();
        old._parent = null;
        // The children's cached matrices came from the old transform, so all of them are marked again.
        (_isStale, _localPositionIsDue) = (false, false);
        MarkMoved();
        // For a rectangle, MarkMoved has made the position due again; the setter computes it from
        // the anchors and then moves it to the old place. Otherwise the value is already the same.
        LocalPosition = old._localPosition;
    }

    /// <summary>
    /// A child by name or by a path such as "Body/Head". Each part names a direct child, active or not; the first match is
    /// used. Null if there is none.
    /// </summary>
    public Transform? Find(string path) => Find(path.AsSpan());

    /// <summary>
    /// Cuts one part off per round: "Body/Head" looks for "Body", then for "Head" in it. An empty
    /// path returns this transform, which World.Find relies on for a root's name alone. It never
    /// goes back: if the first "Body" has no "Head", a second "Body" isn't tried.
    /// </summary>
    internal Transform? Find(ReadOnlySpan<char> path)
    {
        var transform = this;
        while (!path.IsEmpty)
        {
            var end = path.IndexOf('/');
            var name = end < 0 ? path : path[..end];
            path = end < 0 ? default : path[(end + 1)..];
            Transform? next = null;
            foreach (var child in transform._children)
            {
                if (!name.SequenceEqual(child.Name)) continue;
                next = child;
                break;
            }
            if (next is null) return null;
            transform = next;
        }
        return transform;
    }

    public Vector3 LocalPosition
    {
        get
        {
            if (_localPositionIsDue) ComputeLocalPosition();
            return _localPosition;
        }
        set
        {
            // RectTransform.MoveLocally adds the difference from the current position to its
            // anchored position, so that must be up to date: from x = 30, setting 50 adds 20.
            if (_localPositionIsDue) ComputeLocalPosition();
            MoveLocally(value);
            MarkStale();
            OnMoved();
        }
    }

    /// <summary>Called when this transform changed itself, not one above it.</summary>
    private protected virtual void OnMoved() { }

    /// <summary>Called when a child was added, removed, reordered, enabled or disabled.</summary>
    internal virtual void OnChildrenChanged() { }

    /// <summary>Sets all three at once, for animations.</summary>
    internal void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        // Marks once for all three values and, unlike the single setters, doesn't call OnMoved.
        if (_localPositionIsDue) ComputeLocalPosition();
        MoveLocally(position);
        (_localRotation, _localScale) = (rotation, scale);
        MarkStale();
    }

    private protected virtual void MoveLocally(Vector3 position) => _localPosition = position;

    /// <summary>
    /// A plain transform has nothing to compute. An override must clear the flag too, or it would
    /// compute on every read.
    /// </summary>
    private protected virtual void ComputeLocalPosition() => _localPositionIsDue = false;

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            MarkStale();
            OnMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            MarkStale();
            OnMoved();
        }
    }

    /// <summary>Degrees, applied in the order z, x, y.</summary>
    [NotData]
    public Vector3 LocalEulerAngles { get => _localRotation.EulerAngles; set => LocalRotation = Quaternion.Euler(value); }

    [NotData]
    public Vector3 Position
    {
        get
        {
            // Without a parent the local position is the world position, so no matrix is needed.
            if (_parent is null) return LocalPosition;
            ref readonly var world = ref WorldMatrix;
            // The last column of the matrix holds the translation.
            return new(world.m03, world.m13, world.m23);
        }
        set => LocalPosition = _parent is null ? value : _parent.InverseTransformPoint(value);
    }

    [NotData]
    public Quaternion Rotation
    {
        get
        {
            // Multiplies the local rotations up to the root instead of reading the matrix, so
            // scales can't distort it. A turn of 30 degrees in a parent turned by 60 about the
            // same axis gives 90. The cost grows with the depth.
            var rotation = _localRotation;
            for (var above = _parent; above is not null; above = above._parent)
                rotation = above._localRotation * rotation;
            return rotation;
        }
        set => LocalRotation = _parent is null ? value : Quaternion.Inverse(_parent.Rotation) * value;
    }

    [NotData]
    public Vector3 EulerAngles { get => Rotation.EulerAngles; set => Rotation = Quaternion.Euler(value); }

    /// <summary>Inexact if a rotated object has a non-uniformly scaled parent.</summary>
    public Vector3 WorldScale => ScaleOf(WorldMatrix, Rotation);

    private static Vector3 ScaleOf(in Matrix4x4 matrix, Quaternion rotation)
    {
        // With the rotation undone, the scale remains on the diagonal; what a skewed matrix has
        // beside it is ignored.
        var unturned = Matrix4x4.Rotate(Quaternion.Inverse(rotation)) * matrix;
        return new(unturned.m00, unturned.m11, unturned.m22);
    }

    /// <summary>
    /// Setting an axis replaces the whole rotation; it doesn't turn on from the current one.
    /// </summary>
    [NotData]
    public Vector3 Right { get => Rotation * Vector3.Right; set => Rotation = Quaternion.FromTo(Vector3.Right, value); }

    [NotData]
    public Vector3 Up { get => Rotation * Vector3.Up; set => Rotation = Quaternion.FromTo(Vector3.Up, value); }

    [NotData]
    public Vector3 Forward { get => Rotation * Vector3.Forward; set => Rotation = Quaternion.Look(value); }

    public Matrix4x4 LocalToWorld => WorldMatrix;

    /// <summary>
    /// Only the forward matrix is cached, so keep the result when converting many points.
    /// </summary>
    public Matrix4x4 WorldToLocal => WorldMatrix.Inverse;

    /// <summary>By reference, for code that runs over many objects.</summary>
    internal ref readonly Matrix4x4 WorldMatrix
    {
        get
        {
            if (_isStale) ComputeWorldMatrix();
            return ref _localToWorld;
        }
    }

    private void ComputeWorldMatrix()
    {
        // Reading the parent's matrix first refreshes all stale ones above, which keeps the rule
        // that nothing below a stale matrix is fresh. LocalPosition is used instead of the field,
        // because it may still be due.
        if (_parent is null)
            _localToWorld = Matrix4x4.Trs(LocalPosition, _localRotation, _localScale);
        else
            Matrix4x4.Trs(_parent.WorldMatrix, LocalPosition, _localRotation, _localScale, out _localToWorld);
        _isStale = false;
        Version++;
    }

    private protected void MarkStale()
    {
        if (_isStale) return;
        _isStale = true;
        foreach (var child in _children) child.MarkStale();
    }

    /// <summary>Called when the parent was changed or replaced.</summary>
    private protected virtual void MarkMoved() => MarkStale();

    /// <summary>
    /// Stops at children that aren't rectangles, since a rectangle depends on its parent only if
    /// that is one too.
    /// </summary>
    private protected void MarkChildRectangles()
    {
        foreach (var child in _children)
            if (child is RectTransform rectangle) rectangle.MarkRectangle();
    }

    public Vector3 TransformPoint(Vector3 local) => WorldMatrix.MultiplyPoint(local);

    public Vector3 InverseTransformPoint(Vector3 world) => WorldMatrix.Inverse.MultiplyPoint(world);

    /// <summary>Only rotates, so the length stays the same.</summary>
    public Vector3 TransformDirection(Vector3 local) => Rotation * local;

    public Vector3 InverseTransformDirection(Vector3 world) => Quaternion.Inverse(Rotation) * world;

    /// <summary>
    /// The offset is turned but not scaled: (0, 0, 2) in Self moves two world units along Forward,
    /// whatever the scale.
    /// </summary>
    public void Translate(Vector3 offset, Space space = Space.Self) => Position += space == Space.Self ? TransformDirection(offset) : offset;

    public void Rotate(Vector3 degrees, Space space = Space.Self)
    {
        var turn = Quaternion.Euler(degrees);
        // Multiplying on the right turns about the object's own axes, on the left about the
        // world's.
        if (space == Space.Self)
            LocalRotation *= turn;
        else
            Rotation = turn * Rotation;
    }

    public void Rotate(float x, float y, float z, Space space = Space.Self) => Rotate(new Vector3(x, y, z), space);

    public void Rotate(Vector3 axis, float degrees, Space space = Space.Self)
    {
        var turn = Quaternion.AngleAxis(degrees, axis);
        if (space == Space.Self)
            LocalRotation *= turn;
        else
            Rotation = turn * Rotation;
    }

    public void LookAt(Transform target) => LookAt(target.Position);

    public void LookAt(Vector3 point) => LookAt(point, Vector3.Up);

    public void LookAt(Vector3 point, Vector3 up) => Rotation = Quaternion.Look(point - Position, up);

    /// <summary>
    /// Calls OnMoved twice, once for each setter.
    /// </summary>
    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    /// <summary>
    /// Also true for the transform itself, and for ancestors at any depth.
    /// </summary>
    public bool IsChildOf(Transform other)
    {
        for (var transform = this; transform is not null; transform = transform._parent)
            if (ReferenceEquals(transform, other)) return true;
        return false;
    }

    /// <summary>
    /// Copies only local values; parent and children stay as they are. RectTransform then makes its
    /// position due again.
    /// </summary>
    internal override void CopyData(Component source, Cloning cloning)
    {
        var other = (Transform)source;
        (_localPosition, _localRotation, _localScale) = (other._localPosition, other._localRotation, other._localScale);
        MarkStale();
    }

    /// <summary>Iterates by index, so the loop may add children or destroy neighbours of the current one.</summary>
    public struct ChildEnumerator(Transform parent)
    {
        private int _index = -1;

        public readonly Transform Current => parent._children[_index];

        /// <summary>
        /// Reads the count on each step, so children appended during the loop are visited too.
        /// </summary>
        public bool MoveNext() => ++_index < parent._children.Count;
    }
}
