/*
 * Names the states of a step, from waiting in Ready to its end in Finish or Exception.
 */
namespace Mirad;

public enum TaskActionState { Null = 0, Ready = 1, Doing = 2, Finish = 4, Exception = 8 }
