namespace Mirad;

/// <summary>The kinds of a task's steps.</summary>
public enum TaskAction
{
    Null = 0, KillMonster = 1, Dialogue = 2, GoToTrigger = 3, GoToPosition = 4, Explore = 5, PlayCinematic = 6, TranslateScene = 7, Count = 8,
    ReplyDialogue = 9,
}
