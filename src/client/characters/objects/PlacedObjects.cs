using Mirad;

namespace VeRazov;

/// <summary>A point where a player collects something.</summary>
public sealed class Collection : Character
{
    public override bool IsCollection() => true;
    public override int GetCharacterType() => (int)CharacterType.Collection;
    /// <summary>Nobody but this client knows of it.</summary>
    public bool IsClient { get; private set; }
    /// <summary>Who collects here; 0 for nobody.</summary>
    public ulong PlayerID { get; private set; }
    /// <summary>0 while something can be collected.</summary>
    public int State { get; private set; }
    public void UpdateAttributes(CharacterUtils.CollectionInitInfo record) => Unbuilt.Report();
    public void StartCollect(Character collector) => Unbuilt.Report();
    public void FinishCollect(ulong collector) => Unbuilt.Report();
    public void CancelCollect(ulong collector) => Unbuilt.Report();
    public void UpdateStatus(ulong collector) => Unbuilt.Report();
    public void SetError() => Unbuilt.Report();
}

/// <summary>One where several players collect at a time.</summary>
public sealed class MutilCollection : Character
{
    public override bool IsCollection() => true;
    public override int GetCharacterType() => (int)CharacterType.Collection;
    public void UpdateAttributes(CharacterUtils.MutilCollectionInitInfo record) => Unbuilt.Report();
    public void CollectFinish() => Unbuilt.Report();
    public void SetError() => Unbuilt.Report();
}

/// <summary>A machine of the map: a trap, a chest, a barrier that can be broken.</summary>
public class Dungeon : Character
{
    public override bool IsDungeon() => true;
    public override int GetCharacterType() => (int)CharacterType.PassiveDungeon;
    public int DungeonType { get; private set; }
    /// <summary>What it can be hit on.</summary>
    public Bounds? ColloderAABB { get; private set; }
    public void Trigger() => Unbuilt.Report();
}

/// <summary>Gives a buff to who touches it.</summary>
public sealed class DropBuff : Character
{
    public override int GetCharacterType() => (int)CharacterType.DropBuff;
}

/// <summary>Carries players across the map.</summary>
public abstract class Carrier : Character
{
    /// <summary>Whose car it is.</summary>
    public ulong hostCode { get; protected set; }
    public Character? host => GameSceneManager.Instance.FindEntity(hostCode) as Character;
    public virtual bool IsDestoryed => false;
    public override bool IsCarrier() => true;
    public override int GetCharacterType() => (int)CharacterType.Carrier;
}

public class ConvoyCar : Carrier
{
    public override bool IsConvoy() => true;
    public void SyncCarrierInfo(CharacterUtils.CarrierInitInfo record, bool created) => Unbuilt.Report();
}

public sealed class RemoteConvoyCar : ConvoyCar;

public sealed class LocalConvoyCar : ConvoyCar
{
    public override bool IsLocal() => true;
    public override bool IsLocalCarrier() => true;
}
