namespace Mirad;

/// <summary>Gives a label of a template its text from the text table, where no code has a say in it.</summary>
[Needs(typeof(Text))]
public sealed class Caption : Behaviour
{
    public string Key = "";

    protected override void OnCreated() => Get<Text>()!.Value = TextManager.Instance.GetStringByName(Key);
}
