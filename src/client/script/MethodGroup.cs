using System.Reflection;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>The methods of one name.</summary>
internal sealed class MethodGroup(string name, MethodInfo[] methods)
{
    private static readonly Dictionary<Type, MethodGroup> Delegates = [];

    private readonly (MethodInfo Method, ParameterInfo[] Parameters)[] _methods =
        [.. methods.Select(m => (m, m.GetParameters())).OrderByDescending(m => m.Item2.Length)];

    public static MethodGroup OfDelegate(Type type)
    {
        if (!Delegates.TryGetValue(type, out var group))
            Delegates.Add(type, group = new MethodGroup(type.Name, [type.GetMethod("Invoke")!]));
        return group;
    }

    /// <summary>Calls the method that takes what is on the stack: the object first, then the arguments.</summary>
    public int Call(nint L, ObjectTranslator translator)
    {
        var given = lua_gettop(L) - 1;
        var o = given < 0 ? null : translator.GetObject(L, 1);
        if (o is null) throw new NullReferenceException($"{name} needs an object.");
        foreach (var (method, parameters) in _methods)
        {
            if (!Takes(L, translator, parameters, given)) continue;
            var arguments = new object?[parameters.Length];
            for (var i = 0; i < arguments.Length; i++)
                arguments[i] = i < given ? translator.GetAs(L, i + 2, parameters[i].ParameterType) : parameters[i].DefaultValue;
            var result = method.Invoke(o, arguments);
            if (method.ReturnType == typeof(void)) return 0;
            translator.Push(L, result);
            return 1;
        }
        return translator.luaL_error(L, "invalid arguments to method: " + name);
    }

    private bool Takes(nint L, ObjectTranslator translator, ParameterInfo[] parameters, int given)
    {
        if (given > parameters.Length || given < parameters.Length && !parameters[given].HasDefaultValue) return false;
        // A single method converts what it gets, as a bound one does.
        if (_methods.Length == 1) return true;
        for (var i = 0; i < given; i++)
            if (!translator.CheckType(L, parameters[i].ParameterType, i + 2))
                return false;
        return true;
    }
}
