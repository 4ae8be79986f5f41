using System.Text;

namespace Mirad.Tests;

/// <summary>A test in which the whole game may run: its scripts and data lie in the test's folder, and nothing of it survives the test.</summary>
public abstract class ClientTest : GameTest
{
    protected ClientTest()
    {
        Lua.LusScrptsPathRoot = Folder + "/assets/Scripts/";
        Write("Scripts/main.lua", "return 1, function() return 1 end");
        // No messages at all are a valid description.
        foreach (var name in (string[])["MSG_LS2GS", "MSG_LS2User", "MSG_qn"])
            Write($"GenerateMsg/{name}.bin", new byte[8]);
    }

    protected void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    protected void Write(string path, byte[] content)
    {
        var file = Path.Combine(Folder, "assets", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }
}
