namespace Mirad;

/// <summary>The portrait beside a comment or a gift: a player's, which the scripts draw, or that of a member of the wedding's
/// staff.</summary>
internal readonly record struct Speaker(uint Head, uint Frame, uint Career, bool IsNpc = false)
{
    public static Speaker Npc(int head) => new((uint)head, 0, 0, IsNpc: true);

    /// <param name="holder">Has a child for each kind of portrait.</param>
    public void ShowOn(Transform holder)
    {
        var (picture, portrait) = (holder.At<RawImage>("Icon"), holder.At("IconTrans"));
        picture.Show(IsNpc);
        portrait.Show(!IsNpc);
        if (IsNpc) BattleUIScene.LoadHeadIcon(picture, (int)Head);
        else LuaScriptManager.GetInstance().CallPushWithArrays("CommonUI.LoadPlayerHead", portrait, Head, Frame, Career);
    }
}
