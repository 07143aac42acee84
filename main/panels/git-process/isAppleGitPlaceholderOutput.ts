import type { GitProcessResult } from "./gitProcess.ts"

const PREFIX_BYTES = 32
const APPLE_GIT_PLACEHOLDER_STDERR_PREFIXES = ["xcode-select: ", "xcrun: error: "]

/** A new Mac has a git that only says that the developer tools are missing. */
export function isAppleGitPlaceholderOutput({
  exitCode,
  stdout,
  stderr
}: GitProcessResult): boolean {
  if (exitCode === 0 || stdout.length > 0) return false
  const start = stderr.toString("latin1", 0, PREFIX_BYTES)
  return APPLE_GIT_PLACEHOLDER_STDERR_PREFIXES.some((prefix) => start.startsWith(prefix))
}
