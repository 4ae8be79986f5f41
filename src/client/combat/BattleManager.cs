namespace Mirad;

/// <summary>The fight on the present map: its clocks, its score and its end.</summary>
public partial class BattleManager : Singleton<BattleManager>
{
    public override void Initialize() => Unbuilt.Report();
    public bool AutoReborn { get; set; }

    public string GetSettlleKey(int index)
    {
        Unbuilt.Report();
        return "0";
    }

    public List<DamageSaveInfo> GetDamageList()
    {
        Unbuilt.Report();
        return [];
    }
}
