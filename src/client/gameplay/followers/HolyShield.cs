/*
 * Moves a shield around its owner frame by frame. SetOwner reads the circle and the mounted offset
 * from the data row, and Update leads to UpdatePositon, which either circles or spins in place.
 * m_needReset links these steps: a new owner, a new body or a ride sets it, and the next circling
 * frame starts the circle afresh.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Circles its player while the protection lasts; when the player is mounted it stays in place and spins.</summary>
public sealed class HolyShield : Follower
{
    // Height above the player, and radius of the circle.
    private float h, l;
    // Degrees a second.
    private float revolutionSpeed, autorotationSpeed;
    private Vector3 dir, m_offset;
    private bool m_needReset = true;

    public override bool IsHolyShield() => true;
    public override int GetCharacterType() => (int)CharacterType.HolyShield;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.HolyShieldInitInfo shield ? shield.ModelID() : NoModel;
    /// <summary>
    /// The row's scale is used as it stands; a missing row or a value of zero or less gives 1.
    /// </summary>
    protected override float GetBodyScale() => ShengdunShowNewData.Get(dataId) is { BaseModelScale: > 0 } row ? row.BaseModelScale : 1;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_Idle());
        return true;
    }

    public override void SetOwner(Character owner)
    {
        if (ShengdunShowNewData.Get(dataId) is not { } row) return;
        base.SetOwner(owner);
        // Each list is read only if it is long enough, here three numbers and below four; a
        // shorter one leaves the earlier values in place.
        if (row.SceneDeviation is [var height, var distance, var revolution, ..])
            (h, l, revolutionSpeed) = (height, distance, revolution);
        if (row.MountDeviation is [var x, var y, var z, var spin, ..])
            (m_offset, autorotationSpeed) = (new Vector3(x, y, z), spin);
        m_needReset = true;
    }

    protected override void OnNewBody()
    {
        animation?.ForceAnimationEnd();
        // It isn't shown in cinematics, except looping ones, which run in the background of the game.
        if (Layer == LayerUtils.Cinematic && !UniCinematic.CinematicManager.Instance.IsCurrentCinematicLoop())
            SetRender(true, LayerUtils.RemotePlayer);
        m_needReset = true;
    }

    public override void Update(float dt)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateSkin(dt);
        UpdateBodyScale(dt);
        // The motion runs on Clock.Delta, not on the dt that the skin and the scale get.
        UpdatePositon(Clock.Delta);
    }

    private void UpdatePositon(float dt)
    {
        if (Owner is not { } owner || transform.OrNull() is not { } root) return;
        if (owner.IsOnMount() || owner is Player player && player.IsOnConvoyCar())
        {
            // Set on every mounted frame, so the first frame on foot rebuilds dir and drops the
            // spin built up here.
            m_needReset = true;
            root.Position = GetFinalPosition();
            root.Rotate(0, autorotationSpeed * dt, 0);
            return;
        }
        if (m_needReset) ResetPos(root);
        // Turning about the up axis keeps the height h and the radius l. At 90 degrees a second
        // and a dt of 0.02 the step is 1.8 degrees.
        var turn = Quaternion.AngleAxis(revolutionSpeed * dt, Vector3.Up);
        dir = turn * dir;
        root.Position = owner.position + dir;
        root.Rotation = turn * root.Rotation;
    }

    private void ResetPos(Transform root)
    {
        m_needReset = false;
        dir = new Vector3(0, h, l);
        root.LocalRotation = Quaternion.Identity;
    }

    public override Vector3 GetFinalPosition() => BesideOwner(m_offset);

    protected override void BackToPool() => GameSceneManager.Instance.PushHolyShield(this);
}
