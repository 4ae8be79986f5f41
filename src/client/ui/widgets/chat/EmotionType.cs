/*
 * Numbers the two kinds of emoticon: 0 static, 1 dynamic.
 */
namespace Mirad;

public enum EmotionType { Static = 0, Dynamic = 1 }
