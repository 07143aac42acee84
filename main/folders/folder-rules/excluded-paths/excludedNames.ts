import { foldFully, toSegments } from "../../mount-paths/index.ts"

/** Where macOS keeps what stands below "/", a second time. */
export const DATA_VOLUME_NAMES: readonly string[] = ["system", "volumes", "data"]

/**
 * Spellings that name one entry on any volume are the same here: one too many is kept from the assistant
 * rather than one too few.
 */
export const foldExcludedName = foldFully

/** The folded names of a path of the disk, from the top. */
export function toExcludedNames(diskPath: string): readonly string[] {
  const names = toSegments(diskPath).map(foldExcludedName)
  return startsWithNames(names, DATA_VOLUME_NAMES) ? names.slice(DATA_VOLUME_NAMES.length) : names
}

/** Whether a path is the other one, or lies under it. */
export function startsWithNames(names: readonly string[], start: readonly string[]): boolean {
  return names.length >= start.length && start.every((name, index) => names[index] === name)
}

/** macOS shows the same files under a second path. */
export function withoutDataVolume(names: readonly string[]): readonly string[] {
  return isOnDataVolume(names) ? names.slice(DATA_VOLUME_NAMES.length) : names
}

export function isOnDataVolume(names: readonly string[]): boolean {
  const start = names.slice(0, DATA_VOLUME_NAMES.length).map(foldExcludedName)
  return startsWithNames(start, DATA_VOLUME_NAMES)
}
