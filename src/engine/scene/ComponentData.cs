/*
 * Works out by reflection which public fields and properties of a component class are its data,
 * and compiles accessors for them. ComponentData.Of keeps one description per class. Its
 * constructor collects the members, and the first Copy compiles a copier that passes references
 * through Cloning, so that they move into the new tree. DataMember gives access to a single
 * member, by plain value or, through NumberSetter, by a float.
 */
using System.Linq.Expressions;
using System.Reflection;

namespace Mirad.Engine;

/// <summary>A public field or property that is part of a component's data.</summary>
internal sealed class DataMember(MemberInfo member)
{
    public string Name => member.Name;
    public Type Type { get; } = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    public object? Get(object owner) => member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)member).GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (member is FieldInfo field)
            field.SetValue(owner, value);
        else
            ((PropertyInfo)member).SetValue(owner, value);
    }

    /// <summary>A setter for a numeric member or one field of it, for animation curves. Null if it isn't numeric.</summary>
    /// <param name="part">Empty, or a field such as "x" of a vector.</param>
    public Action<Component, float>? NumberSetter(string part)
    {
        if (part.Length == 0)
        {
            if (Type != typeof(float) && Type != typeof(int) && Type != typeof(bool)) return null;
        }
        else if (!Type.IsValueType || Type.GetField(part)?.FieldType != typeof(float))
        {
            return null;
        }
        var component = Expression.Parameter(typeof(Component));
        var number = Expression.Parameter(typeof(float));
        var target = On(Expression.Convert(component, member.DeclaringType!));
        Expression body;
        if (part.Length > 0)
        {
            // A property returns a copy of its struct, so a write to a field of that copy would be
            // lost. The value is read, changed and written back whole: x = 5 on (1, 2, 3) stores
            // (5, 2, 3).
            var whole = Expression.Variable(Type);
            body = Expression.Block([whole],
                Expression.Assign(whole, target),
                Expression.Assign(Expression.Field(whole, part), number),
                Expression.Assign(target, whole));
        }
        else
        {
            // A bool turns true from 0.5 on, so 0.4 gives false. An int drops the fraction: 2.9
            // becomes 2.
            body = Expression.Assign(target, Type == typeof(bool)
                ? Expression.GreaterThanOrEqual(number, Expression.Constant(0.5f))
                : Expression.Convert(number, Type));
        }
        return Expression.Lambda<Action<Component, float>>(Expression.Block(body, Expression.Empty()), component, number).Compile();
    }

    public Expression On(Expression owner) => Expression.MakeMemberAccess(owner, member);
}

/// <summary>The data members of a component class, which templates set, curves animate and clones copy.</summary>
internal sealed class ComponentData
{
    private static readonly Dictionary<Type, ComponentData> s_known = [];
    private readonly Dictionary<string, DataMember> _byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly Type _type;
    /// <summary>
    /// Null until the first Copy, so a class that is never cloned costs no compilation.
    /// </summary>
    private Action<Component, Component, Cloning>? _copy;

    private ComponentData(Type type)
    {
        _type = type;
        // Names that differ only in case count as one: the first that reflection returns is kept,
        // and the other can't be found and isn't copied.
        foreach (var member in type.GetMembers(BindingFlags.Instance | BindingFlags.Public))
            if (IsData(member) && _byName.TryAdd(member.Name, new(member))) Members.Add(_byName[member.Name]);
    }

    public List<DataMember> Members { get; } = [];

    public static ComponentData Of(Type type) => s_known.TryGetValue(type, out var known) ? known : s_known[type] = new(type);

    /// <summary>Ignores case. Null if there is no such member.</summary>
    public DataMember? Find(string name) => _byName.GetValueOrDefault(name);

    public void Copy(Component source, Component target, Cloning cloning) => (_copy ??= MakeCopy())(source, target, cloning);

    /// <summary>
    /// Properties need a public getter and setter. Delegates are left out because a copied one
    /// would still call the listeners of the source.
    /// </summary>
    private static bool IsData(MemberInfo member) => !member.IsDefined(typeof(NotDataAttribute)) && member switch
    {
        FieldInfo field => !field.IsInitOnly && !typeof(Delegate).IsAssignableFrom(field.FieldType),
        PropertyInfo property => property.GetMethod is { IsPublic: true } && property.SetMethod is { IsPublic: true }
            && property.GetIndexParameters().Length == 0 && !typeof(Delegate).IsAssignableFrom(property.PropertyType),
        _ => false,
    };

    // Compiled once per class, because a panel with a few hundred components is cloned within one frame.
    private Action<Component, Component, Cloning> MakeCopy()
    {
        var source = Expression.Parameter(typeof(Component));
        var target = Expression.Parameter(typeof(Component));
        var cloning = Expression.Parameter(typeof(Cloning));
        var from = Expression.Variable(_type);
        var to = Expression.Variable(_type);
        var steps = new List<Expression>
        {
            Expression.Assign(from, Expression.Convert(source, _type)),
            Expression.Assign(to, Expression.Convert(target, _type)),
        };
        // Properties go through their getter and setter, so side effects of a setter run on the
        // clone, in the order of Members.
        foreach (var member in Members) steps.Add(Expression.Assign(member.On(to), Moved(member.On(from), cloning)));
        steps.Add(Expression.Empty());
        return Expression.Lambda<Action<Component, Component, Cloning>>(Expression.Block([from, to], steps), source, target, cloning).Compile();
    }

    /// <summary>
    /// Picks the treatment by the declared type, once, while the copier is built. One-dimensional
    /// arrays and lists are rebuilt with their elements mapped. Value types and strings are taken
    /// as they are, so a reference inside a struct isn't redirected. The rest goes through
    /// Cloning.Moved, which leaves a Dictionary, for example, shared with the source.
    /// </summary>
    private static Expression Moved(Expression value, Expression cloning)
    {
        var type = value.Type;
        if (type.IsSZArray)
            return Expression.Call(cloning, nameof(Cloning.MovedArray), [type.GetElementType()!], value);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Expression.Call(cloning, nameof(Cloning.MovedList), type.GetGenericArguments(), value);
        return type.IsValueType || type == typeof(string) ? value : Expression.Call(cloning, nameof(Cloning.Moved), [type], value);
    }
}
