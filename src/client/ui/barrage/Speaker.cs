namespace Mirad;

/// <summary>The head beside a comment or a gift: a player's portrait, which the scripts draw, or the picture of somebody of the wedding's
/// staff.</summary>
internal readonly record struct Speaker(uint Head, uint Frame, uint Career, bool IsNpc = false)
{
    public static Speaker Npc(int head) => new((uint)head, 0, 0, IsNpc: true);

    /// <param name="holder">Has a child for either kind of head.</param>
    public void ShowOn(Transform holder)
    {
        var (picture, portrait) = (holder.At<RawImage>("Icon"), holder.At("IconTrans"));
        picture.Show(IsNpc);
        portrait.Show(!IsNpc);
        if (IsNpc) BattleUIScene.LoadHeadIcon(picture, (int)Head);
        else LuaScriptManager.GetInstance().CallPushWithArrays("CommonUI.LoadPlayerHead", portrait, Head, Frame, Career);
    }
}
