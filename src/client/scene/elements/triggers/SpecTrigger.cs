using Mirad;

namespace MapElement;

/// <summary>Sends its second message when the character that triggered it leaves.</summary>
public sealed class SpecTrigger : Trigger
{
    private bool m_isIn;

    protected override void OnLeft(Collider other)
    {
        if (CheckCollide(other) && other.GameObject.Layer != LayerUtils.Hide) DoTriggerOut();
    }

    public override void DoTriggerIn()
    {
        base.DoTriggerIn();
        m_isIn = true;
    }

    public override void DoTriggerOut()
    {
        if (!m_isIn) return;
        base.DoTriggerOut();
        m_isIn = false;
    }
}
