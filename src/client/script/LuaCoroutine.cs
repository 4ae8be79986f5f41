using System.Collections;
using System.Globalization;

namespace Mirad;

/// <summary>
/// Lets scripts spread work over frames: one call per frame, the first immediately and the others at the end of a frame.
/// </summary>
public sealed class LuaCoroutine : Singleton<LuaCoroutine>
{
    /// <summary>Repeats a function as long as it returns a whole number other than 0, then calls the other one.</summary>
    public void CreateAllCoroutine(LuaFunction? fun, LuaFunction? release) => Start(Repeat(fun, release));

    /// <summary>Calls a function once.</summary>
    public void CreateSoloCoroutine(LuaFunction? fun) => Start(CallAll(fun));

    /// <summary>Calls functions one after the other, up to the first null or failure.</summary>
    public void CreateSoulCoroutine(LuaFunction? fun1, LuaFunction? fun2, LuaFunction? fun3, LuaFunction? fun4, LuaFunction? fun5) =>
        Start(CallAll(fun1, fun2, fun3, fun4, fun5));

    /// <summary>Adds a player to the scene without a server, for development.</summary>
    public void newLocalPlayerInitInfo() => GameSceneManager.Instance.LoadLocalPlayer(new VeRazov.CharacterUtils.LocalPlayerInitInfo
    {
        m_id = 100001,
        m_dataId = 1001,
        m_x = 84,
        m_z = 75,
    });

    private static void Start(IEnumerator task) => Common.Root.coro.OrNull()?.StartTask(task);

    private static IEnumerator Repeat(LuaFunction? fun, LuaFunction? release)
    {
        if (fun is null || release is null) yield break;
        using (fun)
        using (release)
        {
            while (int.TryParse(fun.Ask("0"), CultureInfo.InvariantCulture, out var more) && more != 0) yield return Wait.EndOfFrame;
            yield return Wait.EndOfFrame;
            release.Tell();
        }
    }

    private static IEnumerator CallAll(params LuaFunction?[] chain)
    {
        foreach (var fun in chain)
        {
            if (fun is null) yield break;
            using (fun)
                if (!fun.Tell()) yield break;
            yield return Wait.EndOfFrame;
        }
    }
}
