namespace Mirad;

/// <summary>What developers ask for when scripts keep too much.</summary>
public sealed partial class LuaScriptManager
{
    private int translaterCacheObjectsCount;

    /// <summary>Notes how many objects of the game the scripts hold now, for <see cref="PrintRecord"/>.</summary>
    public void StartRecord() => translaterCacheObjectsCount = _lua.Translator.ObjectsCount;

    public void PrintRecord(string label)
    {
        var now = _lua.Translator.ObjectsCount;
        Log.Warning($"{label}: {now - translaterCacheObjectsCount} more objects held by scripts, {now} in all");
    }

    public void showmethetype(object? value) => Log.Info(value?.GetType().ToString() ?? "nil");

    /// <summary>Lets the script "core/MemoryReferenceInfo.lua" write what refers to what into a folder. Returns its answer.</summary>
    public string LuaMemoryReferenceInfo(string folder)
    {
        using var tool = RunIns("core/MemoryReferenceInfo.lua");
        if (tool is null)
        {
            Log.Error("MemoryReferenceInfo 初始化失败！");
            return "";
        }
        if (!Common.FileUtils.CreateFolder(folder))
        {
            Log.Error("文件创建失败？");
            return "";
        }
        collect();
        using var methods = tool.RawGet("m_cMethods") as LuaTable;
        using var dump = methods?.RawGetFunction("DumpMemorySnapshot");
        var answer = dump?.Call(folder + "/", "AllMemoryRef", -1);
        collect();
        return answer?[0]?.ToString() ?? "";
    }
}
