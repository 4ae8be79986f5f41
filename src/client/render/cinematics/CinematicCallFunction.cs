/*
 * Lets callers run code when a cinematic clip starts or ends.
 */
namespace UniCinematic;

public delegate void CinematicCallFunction();
