using Mirad;
using ZuzOzidi;

namespace VeRazov;

// Mounts and cars. Only players and cars override these methods.
public partial class Character
{
    protected partial class Life
    {
        public Character? Carrier;
    }

    /// <summary>The mount on which it sits, until it steps off.</summary>
    protected struct Mounted()
    {
        public MountBaseNewData? Row;
        public Transform? Skin;
        public AnimationPlayer? Player;
        public float Scale = 1;
    }

    protected Mounted _mount = new();

    public int MountState { get => Whole(CharacterBaseAttribute.MountState); set => SetUnlessNegative(CharacterBaseAttribute.MountState, value); }
    public int MountId { get => Whole(CharacterBaseAttribute.MountId); set => SetUnlessNegative(CharacterBaseAttribute.MountId, value); }
    public int MountStar { get => Whole(CharacterBaseAttribute.MountStar); set => SetBaseProp(CharacterBaseAttribute.MountStar, (float)value); }

    private void SetUnlessNegative(CharacterBaseAttribute type, int value)
    {
        if (value >= 0) SetBaseProp(type, (float)value);
    }

    public AnimationPlayer? MountPlayer => _mount.Player;

    public virtual bool IsOnMount() => false;
    public virtual bool IsTryOnMount() => false;
    public virtual void OnMount() { }
    public virtual void UnMount() { }

    /// <summary>The mount's files are still missing, so the rider walks until they are here.</summary>
    public virtual void AwaitMount() { }

    /// <summary>Some of the files have come. The character mounts, unless it was told to walk meanwhile.</summary>
    public virtual void OnMountArrived() { }

    public virtual void PlayOnMountEffect() { }
    public virtual void EnaleMountRunSound(bool enale) { }
    protected virtual void SyncEquipMountVisual(EntitySkin.EquipInfo info) { }

    /// <summary>The car that the character rides; null for none.</summary>
    public Character? CurrentCarrier => _life.Carrier;
    public void SetCarrier(Character? carrier) => _life.Carrier = carrier;

    public virtual int GetCarrierQuality() => 0;
    public virtual int GetCarrierPassengerNum() => 0;
    public virtual void OnCarrier() { }
    public virtual void UnCarrier() { }
    public virtual void SyncCarrierState(float dt) { }
    public virtual bool IsOnCarrier() => false;
}
