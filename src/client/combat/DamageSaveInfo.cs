namespace Mirad;

/// <summary>What one participant of a fight has done.</summary>
public class DamageSaveInfo
{
    public uint MaxHurt;
    public long Hurt;
}
