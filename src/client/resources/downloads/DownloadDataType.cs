namespace Mirad;

public enum DownloadDataType { Undefine = -1, Monster, LevelMap, Task, VFX, Model, UI, Sound }
