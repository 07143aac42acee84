/*
 * Puts a log line's parts into one text; "warn" becomes "WARN ", so modules line up.
 */
import type { LogLine } from "./logger.ts"

/** Time, level, module, sentence, fields. */
export function formatLogLine({ time, level, module, message, fields }: LogLine): string {
  const start = `${time.toISOString()} ${level.toUpperCase().padEnd(5)} ${module}: ${message}`
  return fields ? `${start} ${fields}` : start
}
