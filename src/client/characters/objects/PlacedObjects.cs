/*
 * Defines what carriers have in common and the convoy cars built on it, of which the local one
 * differs by answering true to IsLocal and IsLocalCarrier.
 */
using Mirad;

namespace VeRazov;

/// <summary>Carries players across the map.</summary>
public abstract class Carrier : Character
{
    /// <summary>Whose car it is.</summary>
    public ulong hostCode { get; protected set; }
    /// <summary>
    /// Looked up by code at each access, so it can be null, and callers have to check it each time.
    /// </summary>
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
