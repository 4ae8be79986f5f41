using System.Text;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class ScriptMessageTests : ClientTest
{
    private const ushort Id = 60000;

    private readonly Wire _server = new();

    public ScriptMessageTests()
    {
        Write("GenerateMsg/MSG_qn.bin", Descriptions(
            ("Arena", U2GS_EnterArena.ID, [(1, 3, "a", "")]),
            ("Chain", 60001, [(4, 0, "next", "Chain")]),
            ("Inner", 0, [(1, 3, "small", ""), (1, 12, "text", "")]),
            ("Sample", Id, [(1, 2, "a", ""), (2, 3, "list", ""), (3, 0, "inner", "Inner"), (4, 0, "inners", "Inner"), (1, 9, "big", "")])));
        Networker.Instance.Initialize();
        LuaConfigManager.Create();
        LuaNetProtoGTS.Initialize();
        Networker.Instance.m_port = _server.Port;
        Networker.Instance.Connect();
        _server.Accept();
    }

    private static byte[] Descriptions(params (string Name, int Id, (int Kind, int Value, string Key, string Record)[] Fields)[] messages)
    {
        var stream = new MemoryStream();
        var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(0);
        writer.Write(messages.Length);
        foreach (var message in messages)
        {
            writer.Write(0);
            writer.Write(message.Name);
            writer.Write(message.Id);
            writer.Write(message.Fields.Length);
            foreach (var field in message.Fields)
            {
                writer.Write((byte)field.Kind);
                writer.Write((byte)field.Value);
                writer.Write(field.Key);
                writer.Write(field.Record);
            }
        }
        var bytes = stream.ToArray();
        BitConverter.TryWriteBytes(bytes, bytes.Length - 8);
        return bytes;
    }

    private object?[] Run(string script)
    {
        Write("Scripts/test.lua", $"return {{ run = function()\n{script}\nend }}");
        return LuaScriptManager.GetInstance().RunIns("test.lua")!.RawGetFunction("run")!.Call() ?? [];
    }

    [Theory]
    [InlineData("a = -1.7, list = {7, 8, '9'}, inner = {small = 2, text = 5}, inners = {{small = 300, text = 'é'}}, big = 258.9",
        new byte[] { 0xFF, 3, 0, 7, 8, 9, 2, 1, 0, (byte)'5', 1, 0, 44, 2, 0, 0xC3, 0xA9, 2, 1, 0, 0, 0, 0, 0, 0 })]
    [InlineData("inner = {text = true}", new byte[] { 0, 0, 0, 0, 1, 0, (byte)'0', 0, 0, 0, 0, 0, 0, 0, 0, 0, 0 })]
    public void A_table_is_encoded_by_its_description(string fields, byte[] body)
    {
        Assert.Equal([true], Run($"return netmsg._SendRawMessage_({{id = {Id}, {fields}}})"));
        var (id, sent) = _server.ReadRequest();
        Assert.Equal(Id, id);
        Assert.Equal(body, sent);
    }

    [Theory]
    [InlineData("id = 60000, inner = {}", "must be a string")]
    [InlineData("id = 60000", "must be a table")]
    [InlineData("id = 60000, inner = {text = ''}, big = -1", "overflow")]
    [InlineData("id = 70000", "overflow")]
    [InlineData("id = 5", "No message has the id 5")]
    [InlineData("id = 60001, next = (function() local t = {} t.next = {t} return {t} end)()", "nested too deeply")]
    public void A_message_that_fails_to_encode_is_not_sent(string table, string error)
    {
        Assert.Equal([false], Run($"return netmsg._SendRawMessage_({{{table}}})"));
        ExpectError(error);
        Assert.False(_server.HasMore);
    }

    [Fact]
    public void A_message_is_decoded_to_a_table()
    {
        Run("""
            message = { hook = function(id)
                if id ~= 60000 then return false end
                local m = netmsg.Deserialize_(id)
                local inner = tostring(m.inner and m.inner.text) .. ' ' .. #(m.inners or {})
                seen = (seen or '') .. m.id .. ' ' .. m.a .. ' ' .. #m.list .. ' ' .. inner .. ' ' .. tostring(m.big) .. ';'
                return true
            end }
            """);
        Networker.Instance.RegisterLuaHooks();
        _server.Send([29, 0, 0x60, 0xEA, 0xFE, 1, 0, 7, 1, 1, 0, (byte)'x', 1, 0, 3, 0, 0, .. Enumerable.Repeat((byte)0xFF, 8), 0, 0, 0, 0]);
        Wait(() => Run("return seen")[0] != null);
        // Cut off inside the text of the inner record.
        _server.Send([11, 0, 0x60, 0xEA, 1, 0, 0, 5, 9, 0, (byte)'x']);
        Wait(() => ((string)Run("return seen")[0]!).Count(c => c == ';') == 2);
        Assert.Equal("60000 -2 1 x 1 9223372036854775807;60000 1 0 nil 0 nil;", Run("return seen")[0]);
        ExpectError("text");
    }

    [Fact]
    public void A_new_table_has_every_field()
    {
        Assert.Equal(["60000 0.0 table nil 0", "Sample", 60000L], Run("""
            local m = netmsg.Create_('Sample')
            local fields = m.id .. ' ' .. m.a .. ' ' .. type(m.inners) .. ' ' .. tostring(m.inner.none) .. ' ' .. m.big
            return fields, netmsg.GetMSGName(60000), netmsg.GetMSGID('Sample')
            """));
        Assert.Empty(Run("return netmsg.Create_('None')"));
        ExpectError("None");
    }

    [Fact]
    public void A_map_request_without_a_connection_is_sent_with_the_next()
    {
        Networker.Instance.Disconnect();
        Assert.Equal([false], Run($"return netmsg._SendRawMessage_({{id = {U2GS_EnterArena.ID}, a = 7}})"));
        ExpectError("TcpClient.Connected == false");
        Networker.Instance.Connect();
        _server.Accept();
        NetSender.Instance.ResetEnterMap();
        var (id, body) = _server.ReadRequest();
        Assert.Equal((U2GS_EnterArena.ID, 7), (id, body.Single()));
    }

    [Fact]
    public void A_script_function_receives_messages_until_any_handle_is_removed()
    {
        Run("heard = 0 function hear(message) heard = heard + message.m_serverTime end");
        var (tool, first) = (new LuaNetTool(), Handle());
        tool.RegisitNetCallBack(GS2U_InitMsg.ID, first);
        tool.RegisitNetCallBack(GS2U_InitMsg.ID.ToString(), first);
        tool.RegisitNetCallBack((double)GS2U_InitMsg.ID, Handle());
        Assert.Equal(2.0, Hear());
        tool.UnRegisitNetCallBack(GS2U_InitMsg.ID, Handle());
        Assert.Equal(2.0, Hear());

        LuaFunction Handle() => (LuaFunction)Run("return hear")[0]!;

        object? Hear()
        {
            Networker.Instance.HandleNetMessage(new GS2U_InitMsg { m_serverTime = 1 }, new MessageData(GS2U_InitMsg.ID, 0, 0));
            return Run("return heard")[0];
        }
    }

    [Fact]
    public void Descriptions_before_a_cut_are_kept()
    {
        var cut = Descriptions(("Whole", 7, []), ("Cut", 8, [(1, 3, "a", "")]))[..^3];
        BitConverter.TryWriteBytes(cut, cut.Length - 8);
        Write("GenerateMsg/MSG_LS2User.bin", cut);
        var known = LuaMessageFactory.Instance;
        known.LoadMessages();
        Assert.Equal(("Whole", null, "Sample"), (known.Get(7)?.name, known.Get(8)?.name, known.Get(Id)?.name));
        Assert.Equal(5, Errors.Count);
        Errors.Clear();
    }

    private static void Wait(Func<bool> done)
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Networker.Instance.Update(0.02f);
            return done();
        }, Wire.Patience));
    }

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }
}
