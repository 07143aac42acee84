import { describeError } from "./describeError.ts"
import { tellSinks } from "./sink.ts"

/**
 * Notes what went wrong and was dealt with: the user knows, or nothing is lost. `details` are an error, or a record
 * with one in it; all else in the record stays on this machine.
 */
export function logFailure(message: string, ...[details]: [details?: unknown]): void {
  // oxlint-disable-next-line no-console -- whoever develops the app looks there
  console.warn(...(details === undefined ? [message] : [message, details]))
  const parts = Object.entries(details instanceof Error ? { error: details } : Object(details))
  const cause = parts.find(([, value]) => value instanceof Error)?.[1]
  const others = Object.fromEntries(parts.filter(([, value]) => value !== cause))
  const fields = { ...(cause !== undefined && { cause: describeError(cause) }), details: others }
  tellSinks((sink) => sink.report({ level: "warning", message, fields }))
}
