namespace Mirad;

/// <summary>The languages of the game. Folders and files use these names.</summary>
public enum LanguageType { ZH_CN, ZH_TW, EU_RU, EU_GE, EU_FR, EN_US, EU_SP, EU_PT, EU_TR, EU_PL, EU_IT, IN_ID, TH_TH, KO_KR, Count }
