using System.Diagnostics;
using Mirad.Engine;

namespace Mirad;

/// <summary>Gives a manager its one process-wide instance. The start-up calls <see cref="Create"/> before anything reads
/// <see cref="Instance"/>.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    private static T? _instance;

    // Says that the instance exists, not that Initialize has run.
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

    /// <summary>Whether there is an instance. Asking makes none.</summary>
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
