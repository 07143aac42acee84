import type { LogFields } from "./logger.ts"

/** One line of JSON: a text of several lines cannot pass for further log lines. */
export function describeFields(fields: LogFields | undefined): string {
  if (fields === undefined) return ""
  try {
    return JSON.stringify(fields instanceof Error ? { error: fields } : fields, plainError)
  } catch {
    return '{"fields":"not writable as JSON"}'
  }
}

/** JSON.stringify leaves out what makes an error worth reading. */
function plainError(_key: string, value: unknown): unknown {
  if (typeof value === "bigint") return String(value)
  if (!(value instanceof Error)) return value
  const { message, stack, cause } = value
  return { ...Object.fromEntries(Object.entries(value)), message, stack, cause }
}
