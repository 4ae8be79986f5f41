/*
 * Takes buff messages for creation, update, deletion and correction, and offers local buffs and a
 * cache per character beside them. All of it goes to Unbuilt.Report, and no buff is stored in this
 * class.
 */
using VeRazov;
using Network.Messages;

namespace Mirad;

/// <summary>Every buff enters and leaves a character through here.</summary>
public sealed class BuffManager : Singleton<BuffManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void CreateBuff(ObjectBuffInfo buff) => Unbuilt.Report();
    public void CreateBuff(GS2U_AddBuff msg) => Unbuilt.Report();
    public void UpdateBuff(GS2U_UpdateBuff msg) => Unbuilt.Report();
    public void DeleteBuff(GS2U_DelBuff msg) => Unbuilt.Report();
    public void FixBuff(GS2U_MyBuffFix msg) => Unbuilt.Report();
    /// <summary>
    /// Works from two character codes and a buff id, where the CreateBuff overloads take network
    /// data.
    /// </summary>
    public void AddLocalBuff(ulong actor, ulong caster, int buffid) => Unbuilt.Report();
    public void HandleCharacterCachedBuff(Character character) => Unbuilt.Report();
    public void RemoveBuffCache(Character character) => Unbuilt.Report();
    public void ReleaseCachedBuffInstance() => Unbuilt.Report();
}
