/*
 * Lets scripts call C# methods, constructors and delegates through reflection, choosing the
 * overload from what is on the Lua stack. Call reads the object if one is needed, tries the
 * overloads in a fixed order with Takes, converts the arguments for the first that fits, invokes
 * it and pushes its result. The order and the parameter lists are prepared once, when the group is
 * created.
 */
using System.Reflection;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>All overloads of a method, or the constructors of a class. Either all are instance methods, or none.</summary>
internal sealed class MethodGroup(string name, MethodBase[] methods)
{
    private static readonly Dictionary<Type, MethodGroup> Delegates = [];

    // The number of arguments on the stack before those of the method.
    private readonly int _self = methods[0].IsStatic || methods[0].IsConstructor ? 0 : 1;

    /// <summary>
    /// Longest first, and the first fit wins: with one argument, M(int a, int b = 2) is chosen
    /// before M(int a). The sort is stable, so overloads of equal length keep the order in which
    /// they were passed.
    /// </summary>
    private readonly (MethodBase Method, ParameterInfo[] Parameters)[] _methods =
        [.. methods.Select(m => (m, m.GetParameters())).OrderByDescending(m => m.Item2.Length)];

    /// <summary>
    /// Invoke is an instance method, so the delegate itself is expected at stack index 1, before
    /// its arguments.
    /// </summary>
    public static MethodGroup OfDelegate(Type type)
    {
        if (!Delegates.TryGetValue(type, out var group))
            Delegates.Add(type, group = new MethodGroup(type.Name, [type.GetMethod("Invoke")!]));
        return group;
    }

    /// <summary>
    /// Null for an empty array, because the field initialisers read methods[0].
    /// </summary>
    public static MethodGroup? OfConstructors(Type type, ConstructorInfo[] constructors) =>
        constructors.Length == 0 ? null : new MethodGroup(type.Name, constructors);

    /// <summary>Calls the overload that matches the stack: the object first, then the arguments.</summary>
    public int Call(nint L, ObjectTranslator translator)
    {
        // Becomes -1 if an instance method is called with an empty stack; the check for an object
        // then throws before any overload is tried.
        var given = lua_gettop(L) - _self;
        var o = _self == 0 || given < 0 ? null : translator.GetObject(L, 1);
        if (o is null && _self != 0) throw new NullReferenceException($"{name} needs an object.");
        foreach (var (method, parameters) in _methods)
        {
            if (!Takes(L, translator, parameters, given)) continue;
            var arguments = new object?[parameters.Length];
            for (var i = 0; i < arguments.Length; i++)
            {
                arguments[i] = IsParamsArray(parameters[i]) ? Rest(L, translator, i + 1 + _self)
                    : i < given ? translator.GetAs(L, i + 1 + _self, parameters[i].ParameterType) : parameters[i].DefaultValue;
            }
            // A ConstructorInfo needs its own Invoke, the one without a target, to create an
            // object and return it.
            var result = method is ConstructorInfo constructor ? constructor.Invoke(arguments) : method.Invoke(o, arguments);
            if (method is MethodInfo { ReturnType: var returned } && returned == typeof(void)) return 0;
            translator.Push(L, result);
            return 1;
        }
        // This logs the error and returns 0, so the script gets no result rather than an
        // exception.
        return translator.luaL_error(L, "invalid arguments to method: " + name);
    }

    private bool Takes(nint L, ObjectTranslator translator, ParameterInfo[] parameters, int given)
    {
        var takesRest = parameters.Length > 0 && IsParamsArray(parameters[^1]);
        if (given > parameters.Length && !takesRest) return false;
        // Checking the first missing parameter is enough, since optional ones come last in C# and
        // a params array after them.
        if (given < parameters.Length && !parameters[given].HasDefaultValue && !IsParamsArray(parameters[given]))
            return false;
        // Without overloads the arguments are converted as needed, as for a generated binding.
        if (_methods.Length == 1) return true;
        for (var i = 0; i < given && !IsParamsArray(parameters[i]); i++)
            if (!translator.CheckType(L, parameters[i].ParameterType, i + 1 + _self)) return false;
        return true;
    }

    // "params object[]": any number of values of any type.
    private static bool IsParamsArray(ParameterInfo parameter) =>
        parameter.ParameterType == typeof(object[]) && parameter.IsDefined(typeof(ParamArrayAttribute));

    private static object?[] Rest(nint L, ObjectTranslator translator, int first)
    {
        // If optional parameters before the array were omitted too, first lies beyond the top:
        // with top 1 and first 3 the count would be -1, so it is raised to 0.
        var values = new object?[Math.Max(lua_gettop(L) - first + 1, 0)];
        for (var i = 0; i < values.Length; i++) values[i] = translator.GetObject(L, first + i);
        return values;
    }
}
