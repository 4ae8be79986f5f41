namespace Mirad;

public enum BattleHeavenType { FirstHeaven = 0, SecondHeaven = 1, ThirdHeaven = 2 }
