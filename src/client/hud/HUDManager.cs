/*
 * Reports each call to Unbuilt and does nothing else: no method here uses its arguments, keeps
 * state or touches a display, so the order of calls among them does not matter. Callers reach them
 * through the shared instance of Singleton, and get no result back, as all of them return void.
 */
using VeRazov;

namespace Mirad;

/// <summary>Names, bars and numbers over the heads of characters.</summary>
public partial class HUDManager : Singleton<HUDManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void HandleHudChangedCharacters() => Unbuilt.Report();
    public void Clear() => Unbuilt.Report();
    public void AddHUD(Character character) => Unbuilt.Report();
    public void AddTeleportHUD(TransferDoor door) => Unbuilt.Report();
    public void RemoveHUD(Character character) => Unbuilt.Report();
    public void RefreshHUD(Character character, eHUDElementType elements) => Unbuilt.Report();
    public void EnableElements(Character character, eHUDElementType elements, bool enable) => Unbuilt.Report();
    public void OnMonsterEntityInited(Monster monster) => Unbuilt.Report();
    public void AddHudChangedCharacters(Character character) => Unbuilt.Report();
    public void RemoveHudChangedCharacters(Character character) => Unbuilt.Report();
    public void SetCombatMsg(Character from, Character to, int type, long value) => Unbuilt.Report();
}
