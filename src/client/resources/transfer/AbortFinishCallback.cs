/*
 * Reports an outcome as success or failure only, without a reason.
 */
namespace Mirad;

public delegate void AbortFinishCallback(bool success);
