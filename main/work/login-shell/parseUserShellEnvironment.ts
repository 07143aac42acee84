import { Data } from "effect"

export class UserShellEnvironmentProbeError extends Data.TaggedError(
  "UserShellEnvironmentProbeError"
)<{
  readonly reason: "missing-marker" | "no-start" | "too-long"
  readonly message: string
}> {}

/** Stands before the environment. No variable can hold it: values end at the first NUL. */
export const ENVIRONMENT_MARKER_BUFFER = Buffer.from("\0oska-environment\0")

/** The variables behind the last marker, as "NAME=value" parted by NUL. A profile may print anything before. */
export function parseUserShellEnvironment(output: Buffer): Record<string, string> {
  const start = output.lastIndexOf(ENVIRONMENT_MARKER_BUFFER)
  if (start === -1) {
    throw new UserShellEnvironmentProbeError({
      reason: "missing-marker",
      message: "User shell environment marker was not found"
    })
  }
  const environment: Record<string, string> = {}
  const entries = output.toString("utf8", start + ENVIRONMENT_MARKER_BUFFER.length)
  for (const entry of entries.split("\0")) {
    const nameLength = entry.indexOf("=")
    if (nameLength > 0) environment[entry.slice(0, nameLength)] = entry.slice(nameLength + 1)
  }
  return environment
}
