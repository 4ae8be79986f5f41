using System.Diagnostics;
using Mirad.Engine;

namespace Mirad;

/// <summary>Base of managers with one process-wide instance. <see cref="Create"/> is called at start-up, before any access to
/// <see cref="Instance"/>.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    private static T? _instance;

    // True if the instance exists, even before Initialize has run.
    private static bool _intialized;
    private static bool s_created;

    public static T Instance
    {
        get
        {
            if (!_intialized)
            {
                _instance = new T();
                _intialized = true;
                Singletons.Add(Destroy);
            }
            return _instance!;
        }
    }

    /// <summary>True if there is an instance. Doesn't create one.</summary>
    public static bool IsCreated => _intialized;

    public static void Create()
    {
        if (_intialized)
        {
            ReportIfReadBefore();
            return;
        }
        var instance = Instance;
        s_created = true;
        instance.Initialize();
    }

    public static void Destroy()
    {
        if (!_intialized) return;
        try
        {
            _instance!.Uninitialize();
        }
        finally
        {
            _instance = null;
            _intialized = s_created = false;
        }
    }

    public virtual void Initialize() { }

    public virtual void Uninitialize() { }

    [Conditional("DEBUG")]
    private static void ReportIfReadBefore()
    {
        if (!s_created) Log.Error($"{typeof(T).Name}.Instance was read before Create, so its Initialize never runs.");
    }
}
