/*
 * Names the stages of a task; a kill task sets Finish itself when its count is reached.
 */
namespace Mirad;

public enum TaskState { Ready = 0, Doing = 1, Finish = 2, Exception = 3 }
