import { Data, Predicate } from "effect"

/**
 * The system did not do what the app asked of it. `message` is a fixed sentence: what names a file or
 * an address is in `cause`, which no log shows.
 */
export class DesktopShellError extends Data.TaggedError("DesktopShellError")<{
  readonly message: string
  readonly cause?: unknown
}> {}

export interface ShellFailureLog {
  /** Of the system, such as "ENOENT". */
  readonly code: string | null
  readonly reason: string | null
}

/** What a log may say of a failure. */
export function shellFailureLog(error: unknown): ShellFailureLog {
  const code = readText(error, "code") ?? readText(readProperty(error, "cause"), "code")
  const reason =
    error instanceof DesktopShellError
      ? error.message
      : (readText(error, "_tag") ?? readText(error, "name"))
  return { code, reason }
}

function readText(value: unknown, name: string): string | null {
  const text = readProperty(value, name)
  return typeof text === "string" ? text : null
}

function readProperty(value: unknown, name: string): unknown {
  return Predicate.hasProperty(value, name) ? value[name] : undefined
}
