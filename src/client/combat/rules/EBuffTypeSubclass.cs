/*
 * Sorts buffs coarsely, with numbers of its own: Emptiness is 8 here, but 15 in
 * EBuffTypeMinSubclass.
 */
namespace Mirad;

public enum EBuffTypeSubclass
{
    None = 0, BuffAttribute = 1, BuffRecover = 2, DeBuffAttribute = 3, DeBuffHurt = 4, Clear = 5, HardControl = 6, SoftControl = 7,
    Emptiness = 8, Shield = 9, Other = 10,
}
