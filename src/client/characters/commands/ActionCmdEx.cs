/*
 * Casts between the int ids stored in commands and the names in EActionCmdId; a number without a
 * name passes through unchanged.
 */
using ZuzOzidi;

namespace VeRazov;

/// <summary>The ids of commands by name.</summary>
public static class ActionCmdEx
{
    public static void SetId(ActionCmd cmd, EActionCmdId id) => cmd.m_id = (int)id;
    public static EActionCmdId GetId(ActionCmd cmd) => (EActionCmdId)cmd.m_id;
    public static void SetId(CtrCmd cmd, EActionCmdId id) => cmd.id = (int)id;
    public static EActionCmdId GetId(CtrCmd cmd) => (EActionCmdId)cmd.id;
}
