/*
 * A ClipPlayer reads this to skip writing poses, but not advancing clip times, while its renderers
 * are unseen.
 */
namespace Mirad.Engine;

public enum CullingType { AlwaysAnimate = 0, OnlyWhenSeen = 1 }
