import {
  EXCLUDED_PATH_CLOSINGS,
  EXCLUDED_PATH_RULES,
  EXCLUSION_CAUSES,
  type ExclusionCause
} from "./Exclusion.ts"

/** All of these are for the assistant, and name files by their mount paths. */
export function describeProtectedPaths({
  mountPaths,
  closing
}: {
  readonly mountPaths: readonly string[]
  /** What the assistant had better do. */
  readonly closing: string
}): string {
  const paths = quotePaths(mountPaths)
  return mountPaths.length === 1
    ? `${paths} is a protected file, which Oska reads only once the user approves it. ${closing}`
    : `${paths} are protected files, which Oska reads only once the user approves them. ${closing}`
}

/** For files that a read asked for and that the user's approval did not cover. */
export function describeDeclinedReads(mountPaths: readonly string[]): string {
  const paths = quotePaths(mountPaths)
  return mountPaths.length === 1
    ? `${paths} was not part of the user's approval, so it was not read. Read it with read_file in a new call to ask the user, and if it's refused this way again, tell the user instead of retrying.`
    : `${paths} were not part of the user's approval, so they were not read. Read each with read_file in a new call to ask the user, and if one is refused this way again, tell the user instead of retrying.`
}

export function describeExcludedNote(
  causes: ReadonlySet<ExclusionCause>,
  platform: NodeJS.Platform = process.platform
): string {
  const rule = EXCLUDED_PATH_RULES[platform === "win32" ? "windows" : "macos"]
  const closings = EXCLUSION_CAUSES.filter((cause) => causes.has(cause)).map(
    (cause) => EXCLUDED_PATH_CLOSINGS[cause]
  )
  return [rule, ...closings].join(" ")
}

/** As the assistant reads paths in a sentence. */
export function quotePaths(mountPaths: readonly string[]): string {
  return mountPaths.map((path) => `\`${path}\``).join(", ")
}
