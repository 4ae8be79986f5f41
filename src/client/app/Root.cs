/*
 * Builds and tears down the persistent root object, and runs delayed calls on it. Initialize
 * creates the node with three task hosts, one for general work and two for loading, then measures
 * the device's features into a bit array that other code reads by index. PostCall wraps its
 * arguments in a closure and waits on the general host, so it works only between Initialize and
 * UnInitialize. RunAction, by contrast, calls at once.
 */
using System.Collections;

namespace Common;

/// <summary>The object "ProgramRoot", which is the parent of the game's root objects, and the hosts of its timed tasks.</summary>
public static class Root
{
    /// <summary>
    /// These two are positions in the array of loading hosts, and the count below is its length, so
    /// a new host needs the next number and a higher count.
    /// </summary>
    public const int UILoadingCoroutine = 0;
    public const int AssetsLoadingCoroutine = 1;
    public const int LadingCoroutineCount = 2;

    public const int SupportFeaturePostProcessIndex = 0;
    public const int SupportFeatureDynamicShadowIndex = 1;
    public const int SupportFeatureLowMemorySizeIndex = 2;
    public const int SupportFeatureRenderTarget30Index = 3;
    public const int SupportFeatureHighPerformanceIndex = 4;
    /// <summary>
    /// The length of the bit array, not a feature of its own. Every feature index must stay below
    /// it, or access to the array throws.
    /// </summary>
    public const int SupportFeatureNumIndex = 5;

    // Shared by all tasks, so that no wait is allocated for each step.
    public static object defaultWaitForEndOfFrame = Wait.EndOfFrame;
    public static object defaultWaitForOneSeconds = Wait.Seconds(1);
    public static object defaultWaitForHalfSeconds = Wait.Seconds(0.5f);

    /// <summary>
    /// All bits are false until Initialize measures them, so code that asks earlier sees a device
    /// without any of the features.
    /// </summary>
    public static BitArray m_feature = new(SupportFeatureNumIndex);

    private const int RenderTargetShaderLevel = 30;

    private static bool _hasInitialized;
    private static GameObject? _node;
    private static Transform? _root;
    private static RootCoroutine? _coroutine;
    private static RootCoroutine[]? _loadingCoroutines;

    /// <summary>
    /// Null before Initialize and again after UnInitialize.
    /// </summary>
    public static Transform? ProgramRoot => _root;
    public static GameObject? Node => _node;

    /// <summary>Host of general delayed and stepwise work.</summary>
    public static RootCoroutine? coro => _coroutine;

    /// <summary>Host of interface loads; stopping all its tasks abandons them as a group.</summary>
    public static RootCoroutine? UILoadingCoro => _loadingCoroutines?[UILoadingCoroutine];

    /// <summary>Host of asset loads; stopping all its tasks abandons them as a group.</summary>
    public static RootCoroutine? AssetLoadingCoro => _loadingCoroutines?[AssetsLoadingCoroutine];

    public static BitArray feature => m_feature;
    public static bool SupportFeatureHighPerformance => m_feature[SupportFeatureHighPerformanceIndex];
    public static bool SupportFeatureLowMemorySize => m_feature[SupportFeatureLowMemorySizeIndex];

    public static void Initialize()
    {
        // A second run would create another root object and lose the reference to the first, along
        // with its hosts.
        if (_hasInitialized) return;
        _hasInitialized = true;
        _node = new GameObject("ProgramRoot");
        _coroutine = _node.Add<RootCoroutine>();
        _loadingCoroutines = new RootCoroutine[LadingCoroutineCount];
        // Separate components on the same object, so that stopping the tasks of one host leaves
        // those of the others running.
        for (var i = 0; i < LadingCoroutineCount; i++) _loadingCoroutines[i] = _node.Add<RootCoroutine>();
        _root = _node.Transform;
        // Needs the root's transform, which therefore has to be assigned first.
        Mirad.KivoLogFile.Instance.SetParent(_root);
        MeasureFeatures();
        // Without this, loading another scene would destroy the node together with its hosts and
        // children.
        EngineObject.KeepAcrossLoads(_node);
    }

    /// <summary>
    /// Stops the tasks before destroying the node that hosts them, then clears the references so
    /// that Initialize can build everything anew. The feature bits keep their values.
    /// </summary>
    public static void UnInitialize()
    {
        if (!_hasInitialized) return;
        foreach (var host in _loadingCoroutines!) host.StopAllTasks();
        _loadingCoroutines = null;
        _coroutine!.StopAllTasks();
        _coroutine = null;
        EngineObject.DestroyNow(_node!);
        _node = null;
        _root = null;
        _hasInitialized = false;
    }

    private static void MeasureFeatures()
    {
        m_feature[SupportFeaturePostProcessIndex] = Device.SupportsImageEffects;
        m_feature[SupportFeatureRenderTarget30Index] = Device.ShaderLevel >= RenderTargetShaderLevel;
        m_feature[SupportFeatureHighPerformanceIndex] = DeviceClass.IsHighPerformance();
        // Dynamic shadows and low memory aren't measured but set to false. This overwrites
        // whatever was put into these bits before Initialize, so other code has to set them
        // afterwards.
        m_feature[SupportFeatureDynamicShadowIndex] = false;
        m_feature[SupportFeatureLowMemorySizeIndex] = false;
    }

    /// <summary>Writes the machine's hardware facts into the engine's log, to help with players' bug reports.</summary>
    public static void FeatureInfo()
    {
        Log.Warning($"graphicsDeviceName: {Device.GraphicsName}");
        Log.Warning($"graphicsDeviceType: {Device.GraphicsKind}");
        Log.Warning($"graphicsDeviceVendor: {Device.GraphicsVendor}");
        Log.Warning($"graphicsDeviceVersion: {Device.GraphicsVersion}");
        Log.Warning($"graphicsShaderLevel: {Device.ShaderLevel}");
        Log.Warning($"processorType: {Device.Processor}");
        Log.Warning($"systemMemorySize: {Device.Memory}");
        Log.Warning($"ASTC: {Device.SupportsAstc}");
        foreach (var format in (string[])["ARGBHalf", "ARGBFloat", "R8", "RFloat", "RGB111110Float", "Depth"])
            Log.Warning($"{format}: {Device.SupportsRenderTarget(format)}");
        Log.Warning($"usesReversedZBuffer: {Device.ReversesDepth}");
        Log.Warning($"SupportFeatureHighPerformance: {SupportFeatureHighPerformance}");
    }

    /// <summary>Calls the function after a delay in seconds of scaled game time, in the next frame at the earliest.</summary>
    public static void PostCall(Action? function, float delayTime = 0)
    {
        // Without a function or a host the call is dropped silently; it isn't kept for a later
        // Initialize.
        if (function != null) _coroutine.OrNull()?.StartTask(After(delayTime, function));
    }

    public static void PostCall<T>(Action<T>? function, T a, float delayTime)
    {
        // Checked here because the closure itself is never null: a missing function would
        // otherwise fail only once the delay is over.
        if (function != null) PostCall(() => function(a), delayTime);
    }

    public static void PostCall<T1, T2>(Action<T1, T2>? function, T1 a, T2 b, float delayTime)
    {
        if (function != null) PostCall(() => function(a, b), delayTime);
    }

    public static void PostCall<T1, T2, T3>(Action<T1, T2, T3>? function, T1 a, T2 b, T3 c, float delayTime)
    {
        if (function != null) PostCall(() => function(a, b, c), delayTime);
    }

    public static void PostCall<T1, T2, T3, T4>(Action<T1, T2, T3, T4>? function, T1 a, T2 b, T3 c, T4 d, float delayTime)
    {
        if (function != null) PostCall(() => function(a, b, c, d), delayTime);
    }

    private static IEnumerator After(float seconds, Action function)
    {
        // Waits even for a delay of 0, so the caller's own code goes on before the function runs.
        // If UnInitialize stops the host during the wait, the function is never called.
        yield return Wait.Seconds(seconds);
        function();
    }

    /// <summary>
    /// Runs immediately in the caller's stack, so an exception from the action reaches the caller.
    /// A null action does nothing.
    /// </summary>
    public static void RunAction(Action? action) => action?.Invoke();
    public static void RunAction<T>(Action<T>? action, T a) => action?.Invoke(a);
    public static void RunAction<T1, T2>(Action<T1, T2>? action, T1 a, T2 b) => action?.Invoke(a, b);
    public static void RunAction<T1, T2, T3>(Action<T1, T2, T3>? action, T1 a, T2 b, T3 c) => action?.Invoke(a, b, c);

    /// <summary>Runs the first action; the second is there for scripts that pass one.</summary>
    public static void DoDelegateAction(Action? action, Action<Action>? action1) => action?.Invoke();
}
