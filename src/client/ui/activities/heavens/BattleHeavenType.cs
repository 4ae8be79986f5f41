/*
 * Numbers the three heavens from 0, with -1 for none.
 */
namespace Mirad;

public enum BattleHeavenType { nullHeaven = -1, FirstHeaven = 0, SecondHeaven = 1, ThirdHeaven = 2 }
