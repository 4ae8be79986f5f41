namespace Mirad;

/// <summary>Measures the engine's most common calls.</summary>
public sealed class BaseFunctionsInfo(GameObject template) : TimingPage(template, "基础函数调用测试", 3000, 10000) // "Basic engine calls"
{
    protected override IEnumerable<string> Lines(int count)
    {
        var objects = new GameObject[count];
        yield return Timed($"创建空对象 {count}", count, i => objects[i] = new()); // "Create empty objects"
        yield return Timed($"销毁空对象 {count}", count, i => EngineObject.DestroyNow(objects[i])); // "Destroy empty objects"
        yield return Timed($"创建文本对象 {count}", count, i => (objects[i] = new()).Add<Text>()); // "Create text objects"
        yield return Timed($"查找组件 {count}", count, i => objects[i].Get<Text>()); // "Find a component"
        yield return Timed($"销毁文本对象 {count}", count, i => EngineObject.DestroyNow(objects[i])); // "Destroy text objects"
        yield return Timed($"查找全部子组件 {count}", count, _ => obj.GetAllInChildren<Text>(false)); // "Find all components below"
        yield return Timed($"按路径查找 {count}", count, _ => obj.Transform.Find("Selected/Background/Checkmark")); // "Find by path"

        var parent = new GameObject("Parent");
        for (var i = 0; i < count; i++) objects[i] = new();
        yield return Timed($"设置父对象 {count}", count, i => objects[i].Transform.SetParent(parent.Transform)); // "Set the parent"
        EngineObject.DestroyNow(parent);
    }
}
