namespace Common;

/// <summary>A host of timed tasks on "ProgramRoot".</summary>
public sealed class RootCoroutine : Behaviour;
