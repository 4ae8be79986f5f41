namespace Mirad;

/// <summary>Sets a label's text from the text table, for labels of a template that no code changes.</summary>
[Needs(typeof(Text))]
public sealed class Caption : Behaviour
{
    public string Key = "";

    protected override void OnCreated() => Get<Text>()!.Value = TextManager.Instance.GetStringByName(Key);
}
