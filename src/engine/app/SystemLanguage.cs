/*
 * Names languages numbered by position from Unknown = 0, so append new ones.
 */
namespace Mirad.Engine;

public enum SystemLanguage
{
    Unknown, Arabic, Chinese, ChineseSimplified, ChineseTraditional, Dutch, English, French, German, Indonesian, Italian,
    Japanese, Korean, Polish, Portuguese, Russian, Spanish, Thai, Turkish, Vietnamese,
}
