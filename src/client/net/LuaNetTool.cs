/*
 * Connects script functions to message ids, so that a script receives the message as a finished C#
 * object. The registering overloads turn their id into a ushort and end in StoreAndRegist, which
 * records the function with its handler and registers that handler with Networker. Unregistering
 * takes the opposite path: Remove detaches the recorded handlers, then Release disposes their
 * functions.
 */
using System.Globalization;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>Registers script functions for messages that are deserialised in C#. Owns these functions.</summary>
public sealed class LuaNetTool
{
    private readonly Dictionary<ushort, List<Binding>> luaCallBack = [];

    /// <summary>
    /// Keeps the delegate because CheckClassType creates a new one on each call, and Networker must
    /// be given the registered one to remove it.
    /// </summary>
    private sealed record Binding(LuaFunction Function, NetMessageHandler Handler);

    public static LuaNetTool Instance { get; } = new();

    public void RegisitNetCallBack(ushort id, LuaFunction function) => CheckClassType(id, function);

    /// <summary>
    /// The cast drops a fraction, so 12.9 registers id 12. Callers must stay within 0 to 65535.
    /// </summary>
    public void RegisitNetCallBack(double id, LuaFunction function) => CheckClassType((ushort)id, function);

    public void RegisitNetCallBack(string id, LuaFunction function)
    {
        if (TryParse(id, out var number)) CheckClassType(number, function);
    }

    public bool CheckClassType(ushort id, LuaFunction function)
    {
        StoreAndRegist(id, function, message => function.Tell(message));
        return true;
    }

    /// <summary>Registering the same handle again replaces its handler. Different handles of the same script function are all called.</summary>
    public void StoreAndRegist(ushort id, LuaFunction function, NetMessageHandler handler)
    {
        // Removed without Release, because this same handle is stored again below and must stay
        // usable.
        Remove(id, held => ReferenceEquals(held, function));
        if (!luaCallBack.TryGetValue(id, out var bound)) luaCallBack.Add(id, bound = []);
        bound.Add(new Binding(function, handler));
        Networker.Instance.Register(id, handler);
    }

    public void UnRegisitNetCallBack(ushort id) => Release(Remove(id, _ => true));

    public void UnRegisitNetCallBack(double id) => UnRegisitNetCallBack((ushort)id);

    public void UnRegisitNetCallBack(string id)
    {
        if (TryParse(id, out var number)) UnRegisitNetCallBack(number);
    }

    /// <summary>Removes all handles of this script function.</summary>
    public void UnRegisitNetCallBack(ushort id, LuaFunction function) => Release(Remove(id, function.IsSame));

    public void UnRegisitNetCallBack(double id, LuaFunction function) => UnRegisitNetCallBack((ushort)id, function);

    public List<GuildInfoSmall> Guild_Info() => [];

    private List<Binding> Remove(ushort id, Predicate<LuaFunction> which)
    {
        if (!luaCallBack.TryGetValue(id, out var bound)) return [];
        // FindAll returns a new list, so the loop can remove from bound.
        var leaving = bound.FindAll(binding => which(binding.Function));
        foreach (var binding in leaving)
        {
            Networker.Instance.UnRegister(id, binding.Handler);
            bound.Remove(binding);
        }
        if (bound.Count == 0) luaCallBack.Remove(id);
        return leaving;
    }

    private static void Release(List<Binding> bindings) => bindings.ForEach(binding => binding.Function.Dispose());

    /// <summary>
    /// Accepts digits only: "12" gives 12, while "-1", " 12" and "70000" fail and the callers then
    /// do nothing.
    /// </summary>
    private static bool TryParse(string id, out ushort number) => ushort.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out number);
}
