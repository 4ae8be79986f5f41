using System.Globalization;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>Gives scripts messages that the game has already made into objects.</summary>
public sealed class LuaNetTool
{
    private readonly Dictionary<ushort, List<(LuaFunction Function, NetMessageHandler Handler)>> luaCallBack = [];

    public static LuaNetTool Instance { get; } = new();

    public void RegisitNetCallBack(ushort id, LuaFunction function)
    {
        if (!luaCallBack.TryGetValue(id, out var bound)) luaCallBack.Add(id, bound = []);
        // The same handle once more takes the place of the first.
        Remove(id, bound, b => ReferenceEquals(b.Function, function), false);
        NetMessageHandler handler = function.CallWithO_V;
        bound.Add((function, handler));
        Networker.Instance.Register(id, handler);
    }

    public void RegisitNetCallBack(double id, LuaFunction function) => RegisitNetCallBack((ushort)id, function);

    public void RegisitNetCallBack(string id, LuaFunction function)
    {
        if (TryParse(id, out var number)) RegisitNetCallBack(number, function);
    }

    public void UnRegisitNetCallBack(ushort id)
    {
        if (luaCallBack.Remove(id, out var bound)) Remove(id, bound, _ => true, true);
    }

    public void UnRegisitNetCallBack(string id)
    {
        if (TryParse(id, out var number)) UnRegisitNetCallBack(number);
    }

    /// <summary>Removes every handle of that script function.</summary>
    public void UnRegisitNetCallBack(ushort id, LuaFunction function)
    {
        if (!luaCallBack.TryGetValue(id, out var bound)) return;
        Remove(id, bound, b => b.Function.Equals(function), true);
        if (bound.Count == 0) luaCallBack.Remove(id);
    }

    private static void Remove(ushort id, List<(LuaFunction Function, NetMessageHandler Handler)> bound, Predicate<(LuaFunction Function, NetMessageHandler Handler)> which, bool dispose)
    {
        foreach (var leaving in bound.FindAll(which))
        {
            Networker.Instance.UnRegister(id, leaving.Handler);
            bound.Remove(leaving);
            if (dispose) leaving.Function.Dispose();
        }
    }

    private static bool TryParse(string id, out ushort number) => ushort.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out number);

    public List<GuildInfoSmall> Guild_Info() => [];
}
