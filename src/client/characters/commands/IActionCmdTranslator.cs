namespace ZuzOzidi;

/// <summary>The owner of a command queue, normally the entity itself.</summary>
public interface IActionCmdTranslator
{
    /// <summary>Can the first command be dropped because a newer one follows?</summary>
    bool ActionCmd_HandlePopFront(ActionCmd frontAction, ActionCmd lastAction);

    /// <summary>Fills the control command from the command; true when the command has finished with that.</summary>
    bool ActionCmd_Translate(ActionCmd action, CtrCmd cmd);

    void ActionCmd_StateChange(ActionCmd action, ActionCmdState state);
}
