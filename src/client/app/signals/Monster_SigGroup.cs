namespace Mirad;

/// <summary>What monsters alone do.</summary>
public sealed class Monster_SigGroup
{
    public event GameSigDef.MonsterEntityInited slot_MonsterEntityInited = GameSigDef.dummy_handle_MonsterEntityInited;
    public GameSigDef.MonsterEntityInited emit_MonsterEntityInited => slot_MonsterEntityInited;

    public event GameSigDef.MonsterRageChange slot_MonsterRageChange = GameSigDef.dummy_handle_MonsterRageChange;
    public GameSigDef.MonsterRageChange emit_MonsterRageChange => slot_MonsterRageChange;

    public void Clear()
    {
        slot_MonsterEntityInited = GameSigDef.dummy_handle_MonsterEntityInited;
        slot_MonsterRageChange = GameSigDef.dummy_handle_MonsterRageChange;
    }
}
