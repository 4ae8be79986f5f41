using VeRazov;

namespace Mirad;

/// <summary>A player of a ranking; tapping it also calls a script function.</summary>
public sealed class UIShow_PlayerWithRank : UITouchRotate
{
    private LuaFunction? m_luaf;

    public void Set(Character? character, LuaFunction? luaf, Transform? plane = null, string touchAnimation = "", string idleAnimation = "")
    {
        base.Set(character, plane, touchAnimation, idleAnimation);
        m_luaf = luaf;
    }

    protected override void OnTap()
    {
        base.OnTap();
        m_luaf?.Tell();
    }
}
