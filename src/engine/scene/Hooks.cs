/*
 * Tells which of Behaviour's hook methods a class overrides, as a set of Hook flags. Hooks.Of
 * looks up each listed method in Behaviour by reflection, searches the class and its bases for
 * overrides of it, and keeps the combined flags per type, so the search runs once.
 */
using System.Reflection;

namespace Mirad.Engine;

[Flags]
internal enum Hook
{
    None = 0,
    FixedStep = 1,
    Frame = 2,
    LateFrame = 4,
    Trigger = 8,
    Pause = 16,
    Quit = 32,
    ParentChanged = 64,
    BeforeCull = 128,
    BeforeRender = 256,
    AfterRender = 512,
}

/// <summary>Finds the hooks that a class overrides, so that empty ones are never called.</summary>
internal static class Hooks
{
    private static readonly Dictionary<Type, Hook> s_known = [];

    private static readonly (string Method, Hook Hook)[] s_methods =
    [
        ("OnFixedStep", Hook.FixedStep),
        ("OnFrame", Hook.Frame),
        ("OnLateFrame", Hook.LateFrame),
        ("OnTriggerEnter", Hook.Trigger),
        ("OnTriggerStay", Hook.Trigger),
        ("OnTriggerExit", Hook.Trigger),
        ("OnPause", Hook.Pause),
        ("OnQuit", Hook.Quit),
        ("OnParentChanged", Hook.ParentChanged),
        ("OnBeforeCull", Hook.BeforeCull),
        ("OnBeforeRender", Hook.BeforeRender),
        ("OnAfterRender", Hook.AfterRender),
    ];

    public static Hook Of(Type type)
    {
        if (s_known.TryGetValue(type, out var known)) return known;
        foreach (var (name, hook) in s_methods)
        {
            var declared = typeof(Behaviour).GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic)!;
            // The type must derive from Behaviour, because the walk up ends only there.
            // GetBaseDefinition leads an override back to its first declaration, so a method that
            // merely hides a hook under the same name doesn't count.
            for (var at = type; at != typeof(Behaviour); at = at!.BaseType)
                if (at!.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly)
                    .Any(m => m.IsVirtual && m.Name == name && m.GetBaseDefinition() == declared))
                    known |= hook;
        }
        return s_known[type] = known;
    }
}
