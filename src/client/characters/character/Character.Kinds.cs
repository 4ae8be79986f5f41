using Mirad;

namespace VeRazov;

// The kind of the character; derived classes override these.
public partial class Character
{
    protected partial class Life
    {
        public Career Career;
        public bool IsRobot;
    }

    public virtual bool IsPlayer() => false;
    public virtual bool IsLocalPlayer() => false;
    public virtual bool IsRemotePlayer() => false;
    public virtual bool IsRobotPlayer() => false;
    public virtual bool IsGuidePlayer() => false;
    public virtual bool IsCreateCharacter() => false;
    public virtual bool IsMonster() => false;
    public virtual bool IsMonsterBoss() => false;
    public virtual bool IsNpc() => false;
    public virtual bool IsCollection() => false;
    public virtual bool IsDungeon() => false;
    public virtual bool IsCarrier() => false;
    public virtual bool IsLocalCarrier() => false;
    public virtual bool IsConvoy() => false;
    public virtual bool IsWeddingCar() => false;
    public virtual bool IsMount() => false;
    public virtual bool IsPet() => false;
    public virtual bool IsRelic() => false;
    public virtual bool IsGuard() => false;
    public virtual bool IsHolyShield() => false;
    public virtual bool IsShadowModel() => false;
    public virtual bool IsCinematicObject() => false;

    /// <summary>Does it walk behind a player?</summary>
    public virtual bool IsFollowObject() => IsPet() || IsRelic() || IsGuard() || IsHolyShield();

    public override bool IsRobotEntity() => IsRobotPlayer();

    /// <summary>Can the server name it as a skill's target, and are hits on it reported?</summary>
    public virtual bool IsTargetForServer() => true;
    public virtual bool CanHitForServer() => true;

    /// <summary>The scene's list that the character belongs to, one of <see cref="CharacterType"/>.</summary>
    public virtual int GetCharacterType() => (int)CharacterType.Count;

    /// <summary>The type encoded in the object code.</summary>
    public Career CurrentCareer
    {
        get
        {
            if (_life.Career != 0) return _life.Career;
            _life.Career = CharacterUtils.GetCareer(m_code);
            // Another player's double is listed as a player on some maps and as a monster on others.
            if (_life.Career == Career.MirrorPlayer) _life.Career = this is MirrorPlayer ? Career.Player : Career.Monster;
            return _life.Career;
        }
        set => _life.Career = value;
    }

    public bool IsRemotePlayerRobot { get => _life.IsRobot; set => _life.IsRobot = value; }
}
