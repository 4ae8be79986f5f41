/*
 * Generates the static class through which Lua uses one .NET type. WriteMember chooses the form
 * for a listed name, and the methods it calls append native entry functions to _functions and
 * their registration to _register or _bind. Call, Read, Default and Result build the expressions
 * inside these functions from the parameter and result types. Write pastes the three texts into a
 * template, so it is meant for one run per instance, and Missing is complete after it.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Mirad.Generators;

/// <summary>Generates the bindings of one class: a function per member that reads its arguments, calls it and pushes the result.</summary>
internal sealed class BindingWriter
{
    /// <summary>
    /// Native code calls these functions with the Lua state, and the int they return is the number
    /// of results on the Lua stack. An exception must not leave such a function, so those that call
    /// bound members catch it and pass it on as a Lua error.
    /// </summary>
    private const string Entry = "[UnmanagedCallersOnly(CallConvs = new[] { typeof(CallConvCdecl) })] static int";

    /// <summary>
    /// Gives names with their namespace but without "global::", so that CountText can cut off a
    /// prefix.
    /// </summary>
    private static readonly SymbolDisplayFormat FullName = new(
        typeQualificationStyle: SymbolDisplayTypeQualificationStyle.NameAndContainingTypesAndNamespaces);

    /// <summary>
    /// Gives "int" and "TimeSpan" without a namespace, which is how the list spells parameter
    /// types.
    /// </summary>
    private static readonly SymbolDisplayFormat ShortName = new(
        genericsOptions: SymbolDisplayGenericsOptions.IncludeTypeParameters,
        miscellaneousOptions: SymbolDisplayMiscellaneousOptions.UseSpecialTypes);

    /// <summary>
    /// Maps a sign to Lua's metamethod. "-x" is the unary minus, since "-" is taken. There is no
    /// entry for &gt; or &gt;=, because Lua evaluates a &gt; b as b &lt; a.
    /// </summary>
    private static readonly Dictionary<string, (string Name, int Operands)> Operators = new()
    {
        ["+"] = ("__add", 2), ["-"] = ("__sub", 2), ["*"] = ("__mul", 2), ["/"] = ("__div", 2),
        ["<"] = ("__lt", 2), ["<="] = ("__le", 2), ["-x"] = ("__unm", 1),
    };

    private readonly INamedTypeSymbol _type;
    private readonly BoundClass _listed;
    private readonly string _self;
    /// <summary>
    /// Static members go to _register, whose text runs in the generated Register. Instance members
    /// go to _bind, the body of the Bind function that is handed to RegClass.
    /// </summary>
    private readonly StringBuilder _functions = new(), _register = new(), _bind = new();
    /// <summary>
    /// Numbers the generated functions, so that a static and an instance method of one name don't
    /// clash.
    /// </summary>
    private int _number;

    public BindingWriter(INamedTypeSymbol type, BoundClass listed)
    {
        _type = type;
        _listed = listed;
        _self = Global(type);
    }

    /// <summary>Listed members that the class doesn't have.</summary>
    public List<BoundMember> Missing { get; } = new();

    /// <summary>
    /// The name starts with "global::", so nothing in the generated file's namespaces can hide the
    /// type. Special types stay keywords, such as "int".
    /// </summary>
    public static string Global(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    public string Write()
    {
        foreach (var member in _listed.Members)
        {
            if (!WriteMember(member)) Missing.Add(member);
        }
        // An enumeration gets its values without their being listed.
        if (_type.TypeKind == TypeKind.Enum) WriteValues();
        // Applies to classes directly below object. Structs, enumerations and classes with another
        // base have a different BaseType and are left out.
        if (_type.BaseType?.SpecialType == SpecialType.System_Object) WriteComparisons();
        // A static class can't be a type argument, and has no instances that could reach a script.
        return $$"""
            #pragma warning disable
            using System;
            using System.Runtime.CompilerServices;
            using System.Runtime.InteropServices;
            using static Mirad.LuaNative;
            using static Mirad.ObjectTranslator;

            namespace Mirad.Bindings;

            internal static unsafe class {{_listed.ScriptName}}Wrap
            {
                private static ObjectTranslator t => ObjectTranslatorPool.Share;

                public static void Register(nint L)
                {
                    var top = LuaBinder.RegClass(L, typeof({{_self}}), Bind, "{{_listed.ScriptName}}");
            {{_register}}        LuaBinder.EndReg(L, typeof({{_self}}), top);
                }

                private static void Bind(nint L)
                {
            {{_bind}}    }

            {{_functions}}}
            """;
    }

    private bool WriteMember(BoundMember listed)
    {
        // "operators", "Print" and the class's own name have a fixed meaning in the list, so they
        // are handled before members are looked up.
        if (listed.Name == "operators") return WriteOperators();
        if (listed.Name == "Print") return WritePrint();
        if (listed.Name == _type.Name) return WriteItself();
        var found = Members(listed.Name);
        // Only static events are bound. An instance event matches none of the cases below, so its
        // name ends up in Missing.
        if (found.FirstOrDefault() is IEventSymbol { IsStatic: true } eventSymbol) return WriteEvent(eventSymbol);
        if (found.FirstOrDefault(member => member is IFieldSymbol or IPropertySymbol) is { } variable)
            return WriteVariable(variable, listed.IsReadOnly);
        // Plain must come before IsCallable, which rejects methods whose type parameter is still
        // open.
        var methods = found.OfType<IMethodSymbol>().Select(Plain).Where(IsCallable).ToList();
        // A generic method is bound only where no ordinary one of that name can be called.
        if (methods.Any(method => !method.IsGenericMethod)) methods.RemoveAll(method => method.IsGenericMethod);
        // Static and instance methods can share a name.
        var any = WriteMethods(listed, methods.Where(method => method.IsStatic).ToList());
        // WriteMethods stands before "|| any", because the other way round a static method would
        // keep the instance methods from being written.
        return WriteMethods(listed, methods.Where(method => !method.IsStatic).ToList()) || any;
    }

    /// <summary>The comparison functions of all ordinary classes.</summary>
    private void WriteComparisons()
    {
        // The result is ignored, so nothing is added to Missing here. The filter leaves out the
        // instance method Equals(object).
        foreach (var name in new[] { "Equals", "ReferenceEquals" })
            WriteMethods(new BoundMember(name, new(), _listed.Line), _type.BaseType!.GetMembers(name).OfType<IMethodSymbol>().Where(m => m.IsStatic)
                .ToList());
    }

    /// <summary>No class can have a member of its own name, so that name refers to the object itself.</summary>
    private bool WriteItself()
    {
        // The function keeps the first stack entry, the object, and returns it as its single
        // result. The 0 in the binding means that there is no setter.
        var name = Next("get_" + _type.Name);
        _functions.Append($"    {Entry} {name}(nint L)\n    {{\n        lua_settop(L, 1);\n        return 1;\n    }}\n\n");
        _bind.Append($"        LuaBinder.BindVar(L, \"{_type.Name}\", {Address(name)}, 0);\n");
        return true;
    }

    /// <summary>
    /// Print takes its argument at index 1, as it is registered as a static function and not on an
    /// instance.
    /// </summary>
    private bool WritePrint() => WriteProcedure("Print", "global::Mirad.Engine.Log.Info(t.GetObject(L, 1))");

    private bool WriteEvent(IEventSymbol eventSymbol)
    {
        // An event Changed becomes the functions add_Changed and remove_Changed, each with the
        // handler as argument 1.
        var member = $"{Owner(eventSymbol)}.{eventSymbol.Name}";
        return WriteProcedure("add_" + eventSymbol.Name, $"{member} += {Read(eventSymbol.Type, 1)}")
            && WriteProcedure("remove_" + eventSymbol.Name, $"{member} -= {Read(eventSymbol.Type, 1)}");
    }

    /// <summary>A static function with one argument and no result.</summary>
    private bool WriteProcedure(string scriptName, string statement)
    {
        var name = Next(scriptName);
        _functions.Append($$"""
                {{Entry}} {{name}}(nint L)
                {
                    if (lua_gettop(L) != 1) return WrongCount(L, false);
                    try { {{statement}}; return 0; }
                    catch (Exception e) { {{ClearStack}}return t.luaL_error(L, e); }
                }


            """);
        // The false tells that the function gives no result, as WriteMethods does for void
        // methods.
        _register.Append($"        LuaBinder.RegFunction(L, \"{scriptName}\", {Address(name)}, false, \"{_listed.ScriptName}.{scriptName}\");\n");
        return true;
    }

    /// <summary>The members of this name, the class's own before those of its base classes.</summary>
    private List<ISymbol> Members(string name)
    {
        // Going from the class up to object puts the most derived members first, so a hidden or
        // overridden one is found too late to be added. Instance members of a static class are
        // left out, because they come from object and have no instance to act on.
        var found = new List<ISymbol>();
        for (var type = _type; type != null; type = type.BaseType)
            foreach (var member in type.GetMembers(name))
                if (member.DeclaredAccessibility == Accessibility.Public && (member.IsStatic || !_type.IsStatic)
                    && !found.Any(known => Hides(known, member)))
                    found.Add(member);
        return found;
    }

    /// <summary>
    /// A field, property or event hides whatever has its name, and is hidden likewise. Between
    /// methods the parameter types decide: Add(int) hides a base class's Add(int), while its
    /// Add(string) stays as a further overload.
    /// </summary>
    private static bool Hides(ISymbol derived, ISymbol member) =>
        derived is not IMethodSymbol one || member is not IMethodSymbol other
        || one.Parameters.Select(p => p.Type).SequenceEqual(other.Parameters.Select(p => p.Type), SymbolEqualityComparer.Default);

    /// <summary>
    /// Leaves out accessors and operators, open generic methods, and methods with ref, out or in
    /// parameters, for which Call has no syntax.
    /// </summary>
    private static bool IsCallable(IMethodSymbol method) =>
        method.MethodKind == MethodKind.Ordinary && method.TypeArguments.All(type => type.TypeKind != TypeKind.TypeParameter) && !method.ReturnsByRef
        && IsPlain(method.ReturnType) && method.Parameters.All(p => p.RefKind == RefKind.None && IsPlain(p.Type));

    /// <summary>A method with one type parameter is bound for its constraint's type, unless the class has another of that name.</summary>
    private static IMethodSymbol Plain(IMethodSymbol method) =>
        method.TypeParameters.Length == 1 && method.TypeParameters[0] is { ConstraintTypes.Length: 1, HasConstructorConstraint: false }
            ? method.Construct(method.TypeParameters[0].ConstraintTypes[0])
            : method;

    /// <summary>
    /// Pointers and ref structs can't be type arguments or be boxed, but the generated conversions
    /// need that.
    /// </summary>
    private static bool IsPlain(ITypeSymbol type) => type.TypeKind != TypeKind.Pointer && !type.IsRefLikeType;

    /// <summary>
    /// Writes one function for the given methods, which must be all static or all instance, since
    /// the first decides how they are registered. A single method of the class itself is chosen by
    /// argument count alone; otherwise the argument types are tested as well. An empty list writes
    /// nothing and returns false.
    /// </summary>
    private bool WriteMethods(BoundMember listed, List<IMethodSymbol> methods)
    {
        if (methods.Count == 0) return false;
        var first = methods[0];
        // An instance method has its object at index 1 of the Lua stack, which moves counts and
        // indexes by one.
        var self = first.IsStatic ? 0 : 1;
        var name = Next(listed.Name);
        var register = first.IsStatic ? "LuaBinder.RegFunction" : "LuaBinder.BindFunction";
        var to = first.IsStatic ? _register : _bind;
        _functions.Append($"    {Entry} {name}(nint L)\n    {{\n        var n = lua_gettop(L);\n");
        var failure = "t.luaL_error(L, e)";
        if (methods.Count == 1 && !IsInherited(first))
        {
            var max = first.Parameters.Length;
            // For an instance method F(int a, int b = 2), max is 2 and min is 1. With the object,
            // the function then rejects n < 2 and n > 3.
            var min = first.Parameters.Count(p => !p.HasExplicitDefaultValue);
            var givesValue = first.ReturnsVoid ? "false" : "true";
            // A method with a result reports an exception through Failed, others through
            // luaL_error. Overloads use luaL_error, as their results can differ.
            if (!first.ReturnsVoid) failure = "t.Failed(L, e)";
            var wrong = min == max ? $"n != {max + self}" : $"n < {min + self} || n > {max + self}";
            _functions.Append($"        if ({wrong}) return WrongCount(L, {givesValue});\n        try\n        {{\n");
            // One branch for each count that leaves out optional arguments. The text from Call
            // returns, so the full call after the loop needs no test: n can only be the maximum
            // there.
            for (var count = min; count < max; count++)
                _functions.Append($"            if (n == {count + self}) {{ {Call(first, count)} }}\n");
            _functions.Append($"            {Call(first, max)}\n");
            to.Append($"        {register}(L, \"{listed.Name}\", {Address(name)}, {givesValue}, \"{CountText(first)}\");\n");
        }
        else
        {
            _functions.Append("        try\n        {\n");
            // The first branch that fits wins, so the order of the overloads decides between types
            // that accept the same argument. A method with optional parameters gets a branch per
            // possible count.
            foreach (var method in InOrder(methods, listed.Order))
                for (var count = method.Parameters.Count(p => !p.HasExplicitDefaultValue); count <= method.Parameters.Length; count++)
                {
                    // An instance method Add(int) gives "if (n == 2 && t.CheckType<int>(L, 2))".
                    // Parameters of type object get no test, as any argument fits them.
                    _functions.Append($"            if (n == {count + self}");
                    for (var i = 0; i < count; i++)
                        if (method.Parameters[i].Type.SpecialType != SpecialType.System_Object)
                            _functions.Append($" && t.CheckType<{Global(method.Parameters[i].Type)}>(L, {i + 1 + self})");
                    _functions.Append($") {{ {Call(method, count)} }}\n");
                }
            // Reached when no overload fits.
            _functions.Append($"            {ClearStack}return t.luaL_error(L, ")
                .Append($"\"invalid arguments to method: {_listed.ScriptName}.{listed.Name}\");\n");
            to.Append($"        {register}(L, \"{listed.Name}\", {Address(name)});\n");
        }
        _functions.Append($"        }}\n        catch (Exception e) {{ {ClearStack}return {failure}; }}\n    }}\n\n");
        return true;
    }

    // Inherited methods and their overrides are resolved like overloads, except those that all objects or all managers have.
    private bool IsInherited(IMethodSymbol method) =>
        (method.IsOverride || !SymbolEqualityComparer.Default.Equals(method.ContainingType, _type))
        && method.ContainingType.SpecialType != SpecialType.System_Object && !IsFromSharedBase(method);

    // Some base classes only avoid duplicate code, and scripts don't know them.
    private static bool IsFromSharedBase(IMethodSymbol method) => method.ContainingType.Name == "Singleton"
        || method.IsStatic && method.ContainingType.IsAbstract && method.Locations[0].IsInSource;

    private string CountText(IMethodSymbol method)
    {
        // A method from a shared base is named after the bound class, as scripts know that one.
        var owner = IsFromSharedBase(method) ? _type.Name : method.ContainingType.ToDisplayString(FullName);
        // The longer prefixes come first and one at most is removed: Mirad.Engine.Log.Info becomes
        // "Log.Info", where "Mirad." alone would leave "Engine.Log.Info".
        foreach (var own in new[] { "Mirad.Engine.", "Mirad.Maths.", "Mirad." })
            if (owner.StartsWith(own))
            {
                owner = owner.Substring(own.Length);
                break;
            }
        return $"{owner}.{method.Name}";
    }

    private static IEnumerable<IMethodSymbol> InOrder(List<IMethodSymbol> methods, List<string> order) => methods.OrderBy(method =>
    {
        // Joined by commas without spaces, the form to which BindingList reduces the list's text.
        var types = string.Join(",", method.Parameters.Select(p => p.Type.ToDisplayString(ShortName)));
        var index = order.IndexOf(types);
        // With the order TimeSpan, int, the overload for int gets 1 and an unlisted one gets 2,
        // the count. OrderBy is stable, so unlisted overloads keep their order at the end.
        return index < 0 ? order.Count : index;
    });

    /// <summary>
    /// Builds the call with the first count parameters read from Lua and the rest written as their
    /// default values. Parameters from count on must therefore have a default.
    /// </summary>
    private string Call(IMethodSymbol method, int count)
    {
        var arguments = string.Join(", ", method.Parameters.Select((p, i) =>
            i < count ? Read(p.Type, i + (method.IsStatic ? 1 : 2)) : Default(p)));
        // Plain has put the constraint's type in as the type argument, and it is written out
        // because the arguments may not let the compiler infer it.
        var types = method.IsGenericMethod ? $"<{Global(method.TypeArguments[0])}>" : "";
        return Result(method.ReturnType, $"{Owner(method)}.{method.Name}{types}({arguments})");
    }

    /// <summary>
    /// Static members are called on the class that declares them, which can be a base class.
    /// Instance members are reached through the object at index 1.
    /// </summary>
    private string Owner(ISymbol member) => member.IsStatic ? Global(member.ContainingType) : Self;

    /// <summary>
    /// Unbox gives a reference into the boxed value, so setters and methods change the object that
    /// the script holds. An ordinary cast would give a copy.
    /// </summary>
    private string Self => _type.IsValueType ? $"Unsafe.Unbox<{_self}>(t.GetObject(L, 1))" : $"t.Get<{_self}>(L, 1)";

    /// <summary>
    /// Wraps a call so that its value is pushed and the number of results returned. Types without a
    /// case, such as strings, structs, enumerations and ulong, go through Push, and ordinary
    /// classes through PushObject.
    /// </summary>
    private static string Result(ITypeSymbol type, string call) => type.SpecialType switch
    {
        SpecialType.System_Void => $"{call}; return 0;",
        SpecialType.System_Boolean => $"lua_pushboolean(L, {call} ? 1 : 0); return 1;",
        SpecialType.System_SByte or SpecialType.System_Byte or SpecialType.System_Int16 or SpecialType.System_Int32 or SpecialType.System_Int64
            => $"lua_pushinteger(L, {call}); return 1;",
        SpecialType.System_UInt16 or SpecialType.System_UInt32 or SpecialType.System_Single or SpecialType.System_Double
            => $"lua_pushnumber(L, {call}); return 1;",
        _ => IsObject(type) ? $"t.PushObject(L, {call}); return 1;" : $"t.Push(L, {call}); return 1;",
    };

    // A class whose instances are never numbers, strings or script values.
    private static bool IsObject(ITypeSymbol type) =>
        type.TypeKind == TypeKind.Class && type.SpecialType == SpecialType.None && type.BaseType?.Name != "LuaBase"
        && type.Name != "ValueType" && type.Name != "Enum" && type.Name != "LuaBase";

    /// <summary>
    /// Writes a default value as C# source. Null stands for a null reference or a struct's default.
    /// Numbers are cast, which also restores enumerations, and the inner brackets keep a negative
    /// value from being parsed as a subtraction: -1 becomes (int)(-1).
    /// </summary>
    private static string Default(IParameterSymbol parameter)
    {
        var type = Global(parameter.Type);
        if (parameter.ExplicitDefaultValue is not { } value) return $"default({type})";
        return value is string text ? SymbolDisplay.FormatLiteral(text, true)
            : $"({type})({SymbolDisplay.FormatPrimitive(value, false, false)}{Suffix(value)})";
    }

    /// <summary>
    /// Without the suffix a fraction would be a double literal.
    /// </summary>
    private static string Suffix(object value) => value is float ? "f" : value is ulong ? "ul" : "";

    /// <summary>
    /// Builds the expression that reads the argument at a Lua index as the given type. Small
    /// integers are read as int or uint and cast, which keeps the low bits in an unchecked context:
    /// 300 read as a byte gives 44.
    /// </summary>
    private static string Read(ITypeSymbol type, int index)
    {
        var at = $"(L, {index})";
        switch (type.SpecialType)
        {
            case SpecialType.System_Object: return "t.GetObject" + at;
            case SpecialType.System_String: return "GetAsText" + at;
            case SpecialType.System_Boolean: return "GetAsBool" + at;
            case SpecialType.System_Int32: return "GetAsInt" + at;
            case SpecialType.System_SByte: return "(sbyte)GetAsInt" + at;
            case SpecialType.System_Byte: return "(byte)GetAsInt" + at;
            case SpecialType.System_Int16: return "(short)GetAsInt" + at;
            case SpecialType.System_UInt16: return "(ushort)GetAsUInt" + at;
            case SpecialType.System_UInt32: return "GetAsUInt" + at;
            case SpecialType.System_Int64: return "GetAsLong" + at;
            case SpecialType.System_UInt64: return "GetAsULong" + at;
            case SpecialType.System_Single: return "(float)GetAsDouble" + at;
            case SpecialType.System_Double: return "GetAsDouble" + at;
        }
        // Special types are done, so this leaves classes, then nullable values, then other structs
        // and enumerations. A nullable is read by the type inside it.
        if (!type.IsValueType) return $"t.Get<{Global(type)}>{at}";
        return type.OriginalDefinition.SpecialType == SpecialType.System_Nullable_T
            ? $"t.GetOptional<{Global(((INamedTypeSymbol)type).TypeArguments[0])}>{at}"
            : $"t.GetValue<{Global(type)}>{at}";
    }

    /// <summary>
    /// The symbol must be a field or a property, as WriteMember and WriteValues ensure. A type that
    /// can't be converted returns false, which puts a listed member in Missing.
    /// </summary>
    private bool WriteVariable(ISymbol variable, bool isReadOnly = false)
    {
        var type = (variable as IFieldSymbol)?.Type ?? ((IPropertySymbol)variable).Type;
        if (!IsPlain(type)) return false;
        var isStatic = variable.IsStatic;
        var canRead = variable is IFieldSymbol or IPropertySymbol { GetMethod.DeclaredAccessibility: Accessibility.Public };
        // The "or" joins two patterns, so isReadOnly rules out the setter of fields and properties
        // alike. Setters that are init-only or not public don't count.
        var canWrite = !isReadOnly && variable is IFieldSymbol { IsReadOnly: false, IsConst: false }
            or IPropertySymbol { SetMethod: { DeclaredAccessibility: Accessibility.Public, IsInitOnly: false } };
        var member = $"{Owner(variable)}.{variable.Name}";
        // A missing accessor is registered as 0.
        var getter = canRead ? Accessor("get_", variable, Result(type, member)) : "0";
        // The new value is argument 1 for a static member, and 2 where the object comes first.
        var setter = canWrite ? Accessor("set_", variable, $"{member} = {Read(type, isStatic ? 1 : 2)}; return 0;") : "0";
        (isStatic ? _register : _bind).Append(
            $"        LuaBinder.{(isStatic ? "RegVar" : "BindVar")}(L, \"{variable.Name}\", {getter}, {setter});\n");
        // Read-only members of a value type are also static functions of its class: Vector3.Length(v).
        if (_type.IsValueType && !isStatic && canRead && !canWrite)
            _register.Append($"        LuaBinder.RegCounted(L, \"{variable.Name}\", {getter}, 1, \"{_listed.ScriptName}.{variable.Name}\", 0);\n");
        return true;
    }

    /// <summary>
    /// Writes a getter or setter and returns the expression for its address. The body must contain
    /// its own return. The error call also gets the member's name and whether it is static.
    /// </summary>
    private string Accessor(string prefix, ISymbol variable, string body)
    {
        var name = Next(prefix + variable.Name);
        _functions.Append($$"""
                {{Entry}} {{name}}(nint L)
                {
                    try { {{body}} }
                    catch (Exception e) { {{ClearStack}}return t.luaL_error(L, e, "{{variable.Name}}", {{(variable.IsStatic ? "true" : "false")}}); }
                }


            """);
        return Address(name);
    }

    /// <summary>
    /// Writes one function per sign that the type overloads. Returns false if it overloads none of
    /// them, so that the entry "operators" is reported as missing.
    /// </summary>
    private bool WriteOperators()
    {
        var any = false;
        foreach (var pair in Operators)
        {
            var sign = pair.Key;
            var name = sign switch
            {
                "+" => "op_Addition",
                "-" => "op_Subtraction",
                "*" => "op_Multiply",
                "/" => "op_Division",
                "<" => "op_LessThan",
                "<=" => "op_LessThanOrEqual",
                _ => "op_UnaryNegation",
            };
            // GetMembers finds the type's own operators and not those of base classes.
            var methods = _type.GetMembers(name).OfType<IMethodSymbol>().ToList();
            if (methods.Count == 0) continue;
            any = true;
            var function = Next(name);
            _functions.Append($"    {Entry} {function}(nint L)\n    {{\n        try\n        {{\n");
            foreach (var method in methods)
            {
                var types = method.Parameters.Select(p => p.Type).ToList();
                // Each operand is tested, because Lua also calls the metamethod when just the
                // second one has it: for 2 * v, argument 1 is the number. The first overload whose
                // types fit is used.
                var test = string.Join(" && ", types.Select((type, i) => $"t.CheckType<{Global(type)}>(L, {i + 1})"));
                var call = types.Count == 1 ? $"-({Read(types[0], 1)})" : $"({Read(types[0], 1)}) {sign} ({Read(types[1], 2)})";
                _functions.Append($"            if ({test}) {{ {Result(method.ReturnType, call)} }}\n");
            }
            _functions.Append($"            return t.luaL_error(L, \"invalid operands: {_listed.ScriptName} {pair.Value.Name}\");\n");
            _functions.Append("        }\n        catch (Exception e) { return t.luaL_error(L, e); }\n    }\n\n");
            _bind.Append($"        LuaBinder.BindOperator(L, \"{pair.Value.Name}\", {Address(function)});\n");
        }
        return any;
    }

    /// <summary>All values of an enumeration, and the functions that every enumeration has.</summary>
    private void WriteValues()
    {
        _register.Append("        EnumFunctions.Register(L);\n");
        // The values are constant fields, so WriteVariable gives them a getter and no setter.
        foreach (var value in _type.GetMembers().OfType<IFieldSymbol>().Where(field => field.HasConstantValue))
            WriteVariable(value);
    }

    /// <summary>Error reports include the Lua stack, so secret arguments are removed first.</summary>
    private string ClearStack => _listed.IsSecret ? "lua_settop(L, 0); " : "";

    /// <summary>
    /// Each call gives a new name, such as F0_get_Days and then F1_Add, so a caller must keep it
    /// for both the function and its address.
    /// </summary>
    private string Next(string name) => $"F{_number++}_{name}";

    /// <summary>
    /// The pointer type must agree with Entry: cdecl, one nint argument and an int result. No
    /// delegate is created that would have to be kept alive for native code.
    /// </summary>
    private static string Address(string function) => $"(nint)(delegate* unmanaged[Cdecl]<nint, int>)&{function}";
}
