namespace Mirad;

/// <summary>A buff's effect besides changing attributes.</summary>
public enum EBuffEffectType
{
    None = 0, Swim = 1, Freeze = 2, Silent = 3, Invincible = 4, ChangeShape = 5, ClearBuffWithType = 6, Fear = 7, Ice = 8, HolyShieldState = 9,
}
