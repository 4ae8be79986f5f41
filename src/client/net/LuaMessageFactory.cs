using Common;
using Mirad;

namespace Network;

/// <summary>The messages that scripts read and write, by name and by id.</summary>
public sealed class LuaMessageFactory : Singleton<LuaMessageFactory>
{
    private const int HeaderSize = 8;
    private static readonly string[] Files = ["GenerateMsg/MSG_LS2GS.bin", "GenerateMsg/MSG_LS2User.bin", "GenerateMsg/MSG_qn.bin"];

    private readonly Dictionary<int, LuaMessageInfo> msgInfosid = [];
    private readonly Dictionary<string, LuaMessageInfo> msgInfosname = [];

    public override void Initialize() => LoadMessages();

    public override void Uninitialize()
    {
        msgInfosid.Clear();
        msgInfosname.Clear();
    }

    public LuaMessageInfo? Get(string name) => msgInfosname.GetValueOrDefault(name);
    public LuaMessageInfo? Get(int id) => msgInfosid.GetValueOrDefault(id);

    /// <summary>Loads the message descriptions again. The first definition of a message is used. If a file is missing, the player is offered a
    /// repair.</summary>
    public void LoadMessages()
    {
        Uninitialize();
        foreach (var file in Files)
        {
            var path = ResourcesUtils.GetAssetRealPath(file);
            using var stream = FileUtilsExtend.OpenFileStream(path);
            if (stream is null) Log.Error($"The scripts' messages are missing: {path}");
            else if (Load(stream, path)) continue;
            RepairAssetHelper.ShowFixAssetsMessage(true);
            return;
        }
    }

    /// <returns>False if the file's length differs from the one in its header, so that the rest can't be trusted.</returns>
    public bool Load(Stream stream, string path)
    {
        using var reader = new BinaryReader(stream);
        var length = stream.Length < HeaderSize ? HeaderSize : reader.ReadInt32() + HeaderSize;
        if (length != stream.Length)
        {
            Log.Error($"读取的长度和文件长度不一致呢？ read {length}  file {stream.Length}"); // "The length read differs from the file's length"
            return false;
        }
        var count = reader.ReadInt32();
        for (var i = 0; i < count; i++)
        {
            try
            {
                AddMessageInfo(LuaMessageInfo.Deserialize(reader));
            }
            catch (Exception e) when (e is IOException or InvalidDataException)
            {
                // "Error while loading the message file"
                foreach (var entry in (object[])["加载消息协议文件出错" + path, e, i, stream.Position, length]) Log.Error(entry);
                return true;
            }
        }
        return true;
    }

    private void AddMessageInfo(LuaMessageInfo info)
    {
        if (!msgInfosname.TryAdd(info.name, info)) ReportDuplicate(info, msgInfosname[info.name]);
        if (info.msgid > 0 && !msgInfosid.TryAdd(info.msgid, info)) ReportDuplicate(info, msgInfosid[info.msgid]);
    }

    private static void ReportDuplicate(LuaMessageInfo added, LuaMessageInfo held)
    {
        Log.Error("<<<<<<msgInfosid有重复存在的消息数据new：" + added); // "Duplicate message, new one and old one"
        Log.Error(">>>>>>msgInfosid有重复存在的消息数据old：" + held);
    }
}
