using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A machine that waits until the player steps into it, or until the server fires it.</summary>
public abstract class PassiveDungeon : Dungeon
{
    public override int GetCharacterType() => (int)CharacterType.PassiveDungeon;

    protected override void InitDungeon(EntityInitInfo info)
    {
        AddBlocker();
        if (m_state == Spent) LoadActiveEffect();
        if (m_state != Armed) return;
        AddSphereCollider();
        LoadIdleEffect();
    }

    public override void OnTrap() => PlayActiveSound();

    /// <summary>For the kinds that can be armed again.</summary>
    protected void Switch(sbyte state)
    {
        m_state = state;
        if (state == Armed)
        {
            // A machine that was created spent has no trigger yet.
            AddSphereCollider();
            LoadIdleEffect();
        }
        else if (state == Spent)
        {
            DisableCollider();
            LoadActiveEffect();
        }
    }
}
