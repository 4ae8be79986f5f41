namespace Mirad;

/// <summary>Measures common operations of the language, and a script call.</summary>
public sealed class FunctionsInfo(GameObject template) : TimingPage(template, "常用操作测试", 500, 5000) // "Common operations"
{
    protected override IEnumerable<string> Lines(int count)
    {
        List<int> numbers = [.. Enumerable.Range(0, 100).Select(_ => Dice.Range(10, 10000))];
        yield return Timed($"list Find {count} 次", count, i => numbers.Find(number => number < i)); // "... times"
        yield return Timed($"list for循环 {count} 次", count, i => // "for loop"
        {
            foreach (var number in numbers)
            {
                if (number < i) break;
            }
        });
        yield return Timed($"按名称查找类型 {count} 次", count, _ => Type.GetType("System.Int32")); // "Find a type by name"
        // "Call a script"
        if (LuaConfigManager.Instance.GetCfg("timer") is not null)
            yield return Timed($"调用脚本 {count} 次", count, _ => ScriptTables.Tell("timer", "seclocal", 1000));
    }
}
