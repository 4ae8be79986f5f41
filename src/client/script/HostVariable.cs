/*
 * Reads and writes one field or property through delegates whose IL is emitted at run time, so
 * reflection is needed only at creation. Of closes the generic subclass over the member's type,
 * and its constructor builds both delegates. Push reads from the owner and hands the value to the
 * translator; Take converts the script value at a stack index and stores it. HostMembers caches
 * the instances by type and name.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Mirad;

/// <summary>A field or property that scripts access by name. After the first access, it is as fast as a generated binding.</summary>
internal abstract class HostVariable
{
    public abstract bool CanWrite { get; }
    public abstract void Push(nint L, ObjectTranslator translator, object owner);
    public abstract void Take(nint L, int index, ObjectTranslator translator, object owner);

    public static HostVariable Of(MemberInfo member, Type type) =>
        (HostVariable)Activator.CreateInstance(typeof(HostVariable<>).MakeGenericType(type), member)!;
}

internal sealed class HostVariable<T>(MemberInfo member) : HostVariable
{
    private readonly Func<object, T> _read = MakeRead(member);
    /// <summary>
    /// Null for a read-only member, so check CanWrite before calling Take.
    /// </summary>
    private readonly Action<object, T>? _write = MakeWrite(member);

    public override bool CanWrite => _write is not null;

    public override void Push(nint L, ObjectTranslator translator, object owner) => translator.PushAs(L, _read(owner));

    public override void Take(nint L, int index, ObjectTranslator translator, object owner) =>
        _write!(owner, translator.TakeAs<T>(L, index));

    private static Func<object, T> MakeRead(MemberInfo member)
    {
        // A constant has no storage that ldsfld could load, so its value is read once and
        // captured.
        if (member is FieldInfo { IsLiteral: true } constant)
        {
            var value = (T)constant.GetValue(null)!;
            return _ => value;
        }
        var method = new DynamicMethod("read " + member.Name, typeof(T), [typeof(object)], member.Module, skipVisibility: true);
        var code = Start(method, member);
        if (member is FieldInfo field) code.Emit(field.IsStatic ? OpCodes.Ldsfld : OpCodes.Ldfld, field);
        else Call(code, ((PropertyInfo)member).GetMethod!);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<Func<object, T>>();
    }

    private static Action<object, T>? MakeWrite(MemberInfo member)
    {
        // A property declared { get; private set; } also ends here, because its setter isn't
        // public.
        if (member is FieldInfo { IsInitOnly: true } or FieldInfo { IsLiteral: true } or PropertyInfo { SetMethod: not { IsPublic: true } })
            return null;
        var method = new DynamicMethod("write " + member.Name, null, [typeof(object), typeof(T)], member.Module, skipVisibility: true);
        var code = Start(method, member);
        // The store takes the owner, if any, from below the value, so Start must emit its part
        // first.
        code.Emit(OpCodes.Ldarg_1);
        if (member is FieldInfo field) code.Emit(field.IsStatic ? OpCodes.Stsfld : OpCodes.Stfld, field);
        else Call(code, ((PropertyInfo)member).SetMethod!);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<Action<object, T>>();
    }

    /// <summary>
    /// Loads the owner as the declaring type; for static members it loads nothing, and the delegate
    /// ignores its owner argument.
    /// </summary>
    private static ILGenerator Start(DynamicMethod method, MemberInfo member)
    {
        var owner = member.DeclaringType!;
        var code = method.GetILGenerator();
        if (member is FieldInfo { IsStatic: true } or PropertyInfo { GetMethod.IsStatic: true }) return code;
        code.Emit(OpCodes.Ldarg_0);
        // A reference to the boxed value, so that a write changes the value that the script has.
        code.Emit(owner.IsValueType ? OpCodes.Unbox : OpCodes.Castclass, owner);
        return code;
    }

    /// <summary>
    /// Callvirt reaches overrides in the owner's actual class; a struct's accessor is called
    /// directly on the unboxed reference.
    /// </summary>
    private static void Call(ILGenerator code, MethodInfo method) =>
        code.Emit(method.IsVirtual && !method.DeclaringType!.IsValueType ? OpCodes.Callvirt : OpCodes.Call, method);
}
