import { FULL_FOLDING } from "#shared/desktop/files-layer/MountedRoot.ts"
import { foldName, toSegments } from "../../mount-paths/index.ts"

/** Where macOS keeps what stands below "/", a second time. */
export const DATA_VOLUME_NAMES: readonly string[] = ["system", "volumes", "data"]

/**
 * Spellings that name one entry on any volume are the same here: one too many is kept from the assistant
 * rather than one too few.
 */
export function foldExcludedName(name: string): string {
  return foldName(name, FULL_FOLDING)
}

/** The folded names of a path of the disk, from the top. */
export function toExcludedNames(diskPath: string): readonly string[] {
  const names = toSegments(diskPath).map(foldExcludedName)
  return startsWithNames(names, DATA_VOLUME_NAMES) ? names.slice(DATA_VOLUME_NAMES.length) : names
}

/** Whether a path is the other one, or lies under it. */
export function startsWithNames(names: readonly string[], start: readonly string[]): boolean {
  return names.length >= start.length && start.every((name, index) => names[index] === name)
}
