using System.Text;

namespace Network;

/// <summary>A field of a message that scripts read and write.</summary>
/// <param name="iname">Its key in the Lua table.</param>
/// <param name="typename">The type of the contained record.</param>
public sealed record LuaMessagePropInfo(FieldKind itype, ValueKind vtype, string iname, string typename)
{
    internal readonly byte[] Key = Encoding.UTF8.GetBytes(iname);

    public override string ToString() => $"itype:{(int)itype},vtype:{(int)vtype},iname:{iname},typename:{typename}";
}
