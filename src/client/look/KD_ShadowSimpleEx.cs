namespace Mirad;

/// <summary>The round shadow under a character.</summary>
public partial class KD_ShadowSimpleEx : Behaviour
{
    public float Girth { get; set; }
    public bool UpdateStaticPosition { get; set; }
    public bool IsValid() => Unbuilt.Report<bool>();
    public void Update() => Unbuilt.Report();
}
