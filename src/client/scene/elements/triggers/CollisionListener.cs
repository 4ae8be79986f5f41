/*
 * Lets other code react to an object's trigger events through delegates. Callers of Get share one
 * listener per object, so they should subscribe with += to keep the others.
 */
namespace Mirad;

/// <summary>Forwards an object's physics events to its listeners.</summary>
public sealed class CollisionListener : Behaviour
{
    public Action<Collider>? onTriggerEnter, onTriggerStay, onTriggerExit;

    public static CollisionListener Get(GameObject o)
    {
        // A missing collider is only logged; the listener is added anyway.
        if (o.Get<Collider>() == null) Log.Warning("This object don't hava a collider!");
        return o.GetOrAdd<CollisionListener>();
    }

    protected override void OnTriggerEnter(Collider other) => onTriggerEnter?.Invoke(other);
    protected override void OnTriggerStay(Collider other) => onTriggerStay?.Invoke(other);
    protected override void OnTriggerExit(Collider other) => onTriggerExit?.Invoke(other);
}
