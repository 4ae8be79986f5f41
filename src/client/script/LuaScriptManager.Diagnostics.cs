namespace Mirad;

/// <summary>Diagnostics for memory leaks in scripts.</summary>
public sealed partial class LuaScriptManager
{
    private int translaterCacheObjectsCount;

    /// <summary>Stores the number of objects that scripts refer to, for <see cref="PrintRecord"/>.</summary>
    public void StartRecord() => translaterCacheObjectsCount = LuaState.Translator.ObjectsCount;

    public void PrintRecord(string label)
    {
        var now = LuaState.Translator.ObjectsCount;
        Log.Warning($"{label}: {now - translaterCacheObjectsCount} more objects held by scripts, {now} in all");
    }

    public void showmethetype(object? value) => Log.Info(value?.GetType().ToString() ?? "nil");

    /// <summary>Runs the script "core/MemoryReferenceInfo.lua", which writes all references into a folder. Returns its result.</summary>
    public string LuaMemoryReferenceInfo(string folder)
    {
        using var tool = MemoryTool();
        if (tool is null)
        {
            Log.Error("MemoryReferenceInfo 初始化失败！"); // "Initialization failed"
            return "";
        }
        if (!Common.FileUtils.CreateFolder(folder))
        {
            Log.Error("文件创建失败？"); // "Could not create the file"
            return "";
        }
        collect();
        using var methods = tool.RawGet("m_cMethods") as LuaTable;
        using var dump = methods?.RawGetFunction("DumpMemorySnapshot");
        var answer = dump?.Call(folder + "/", "AllMemoryRef", -1);
        collect();
        return answer?[0]?.ToString() ?? "";
    }

    private LuaTable? MemoryTool()
    {
        const string global = "_G_mri";
        if (Get_G_Table(global) is { } loaded) return loaded;
        var tool = RunIns("core/MemoryReferenceInfo.lua");
        using var globals = Get_G_Table("_G")!;
        globals[global] = tool;
        return tool;
    }
}
