/*
 * Flies a player and an effect together in a straight line at constant speed. The constructor
 * loads the effect, Set defines the path, and Update moves both until the time is up. A ball
 * serves for one flight, since Desotry lets go of the player and the effect.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The ball of light as which a player flies to its convoy car.</summary>
public sealed class CarrierSoulball
{
    private const float DefaultSpeed = 10;
    private static readonly Vector3 defaultOffset = new(0, 0.5f, 0);

    private Player? host;
    private VFXBase? vfx;
    private Action? action;
    private Vector3 startPosition, endPosition;
    private float lifeTime, time;

    private static globalSetupTextData? Setup => globalSetupTextData.Get("Car_soulball");
    private static string m_soulballvfxPath => Setup?.Param ?? "";
    /// <summary>
    /// Only a first value above 0 is accepted, so the division in Set can't be by zero.
    /// </summary>
    private static float m_soulballSpeed => Setup?.Param2 is [[> 0 and var speed, ..], ..] ? speed : DefaultSpeed;

    public CarrierSoulball(Player player)
    {
        host = player;
        vfx = VFXManager.Instance.Load(m_soulballvfxPath, withRootPath: false);
        vfx?.Play(false, true);
    }

    /// <summary>
    /// The flight lasts distance divided by speed: 25 units at speed 10 take 2.5 seconds.
    /// </summary>
    public bool Set(Vector3 start, Vector3 end, Action? finish)
    {
        (startPosition, endPosition) = (start + defaultOffset, end + defaultOffset);
        (action, time, lifeTime) = (finish, 0, Vector3.Distance(start, end) / m_soulballSpeed);
        return true;
    }

    /// <summary>Moves the player along. Without its effect the ball doesn't move.</summary>
    public void Update(float dt)
    {
        if (host == null || vfx == null) return;
        time += dt;
        // With equal start and end lifeTime is 0, and this goes straight to 1 instead of dividing
        // by it.
        var at = Vector3.Lerp(startPosition, endPosition, time < lifeTime ? time / lifeTime : 1);
        vfx.SetPosition(at);
        host.SetPosition(at, true);
        if (time < lifeTime) return;
        // The callback is taken out first and invoked last, when the ball has already let go of
        // the player.
        var finish = action;
        action = null;
        Desotry();
        finish?.Invoke();
    }

    public void Desotry()
    {
        if (vfx != null) VFXManager.Instance.Remove(vfx);
        (vfx, host) = (null, null);
    }
}
