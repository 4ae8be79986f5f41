using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>Access to classes without a Lua class table. Passed to the prelude in the host's table, like
/// <see cref="HostFunctions"/>.</summary>
internal static unsafe class ClassFunctions
{
    private static ObjectTranslator Translator => ObjectTranslatorPool.Share;

    public static void Push(nint L)
    {
        HostFunctions.Add(L, "class", &Class);
        HostFunctions.Add(L, "type", &TypeOf);
        HostFunctions.Add(L, "constructor", &Constructor);
        HostFunctions.Add(L, "method", &Method);
        HostFunctions.Add(L, "enum", &Enumeration);
        HostFunctions.Add(L, "assembly", &Assembly);
    }

    private static int PushResult(nint L, Func<nint, object?> answer)
    {
        try
        {
            Translator.Push(L, answer(L));
            return 1;
        }
        catch (Exception e) { return Translator.luaL_error(L, e); }
    }

    private static Type? TypeAt(nint L, int index) => Translator.GetObject(L, index) switch
    {
        Type type => type,
        ClassProxy held => held.Type,
        string name => ClassProxy.Find(name),
        _ => null,
    };

    /// <summary>(name) returns the proxy of a class, or nil.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Class(nint L) => PushResult(L, static L => TypeAt(L, 1) is { } type ? ClassProxy.Of(type) : null);

    /// <summary>(name, proxy or type) returns the type, or nil.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int TypeOf(nint L) => PushResult(L, static L => TypeAt(L, 1));

    /// <summary>(type) returns its constructor function.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Constructor(nint L) => PushGroup(L, static L =>
        TypeAt(L, 1) is { } type ? MethodGroup.OfConstructors(type, type.GetConstructors()) : null);

    /// <summary>(type or object, name, parameter types) returns the method with this signature, or nothing.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Method(nint L) => PushGroup(L, static L =>
    {
        var owner = TypeAt(L, 1) ?? Translator.GetObject(L, 1)!.GetType();
        var name = ObjectTranslator.GetAsText(L, 2)!;
        var parameters = new Type[lua_gettop(L) - 2];
        for (var i = 0; i < parameters.Length; i++) parameters[i] = TypeAt(L, i + 3)!;
        if (name == ".ctor")
            return owner.GetConstructor(parameters) is { } constructor ? MethodGroup.OfConstructors(owner, [constructor]) : null;
        return owner.GetMethod(name, parameters) is { } method ? new MethodGroup($"{owner.Name}.{name}", [method]) : null;
    });

    private static int PushGroup(nint L, Func<nint, MethodGroup?> find)
    {
        try
        {
            if (find(L) is not { } group) return 0;
            HostFunctions.PushMethod(L, group);
            return 1;
        }
        catch (Exception e) { return Translator.luaL_error(L, e); }
    }

    /// <summary>(type, name or number) returns the enumeration value.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Enumeration(nint L) => PushResult(L, static L => Translator.GetObject(L, 2) is string name
        ? Enum.Parse(TypeAt(L, 1)!, name)
        : Enum.ToObject(TypeAt(L, 1)!, Convert.ToInt64(Translator.GetObject(L, 2), CultureInfo.InvariantCulture)));

    /// <summary>(name) returns true if the assembly is loaded.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Assembly(nint L) => PushResult(L, static L =>
    {
        var name = ObjectTranslator.GetAsText(L, 1);
        return AppDomain.CurrentDomain.GetAssemblies().Any(assembly => assembly.GetName().Name == name);
    });
}
