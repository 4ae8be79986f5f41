/*
 * Tells kinds of drops apart, with IT_None as the default.
 */
namespace Mirad;

public enum DropType
{
    IT_None = 0,
    IT_Item = 1,
    IT_Equip = 2,
    IT_Buff = 3,
}
