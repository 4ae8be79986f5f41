using System.Text;

namespace Network;

/// <summary>One field of a message that the scripts read and write.</summary>
/// <param name="iname">Its key in the script's table.</param>
/// <param name="typename">The record that it holds.</param>
public sealed record LuaMessagePropInfo(FieldKind itype, ValueKind vtype, string iname, string typename)
{
    internal readonly byte[] Key = Encoding.UTF8.GetBytes(iname);

    public override string ToString() => $"itype:{(int)itype},vtype:{(int)vtype},iname:{iname},typename:{typename}";
}
