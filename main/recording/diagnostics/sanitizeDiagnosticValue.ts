/**
 * Walks a value recursively and copies it into plain data, with limits on its width and depth.
 */
const MAX_ITEMS = 50
const MAX_ENTRIES = 80
const MAX_DEPTH = 8

/** Makes of any value one that can be written as JSON, and that isn't endless. */
export function sanitizeDiagnosticValue(value: unknown, depth = 0): unknown {
  if (value === undefined || value === null) return null
  if (typeof value === "string" || typeof value === "boolean") return value
  if (typeof value === "number") return Number.isFinite(value) ? value : null
  if (typeof value === "bigint") return value.toString()
  if (typeof value === "symbol") return value.description || "symbol"
  // Functions end here, and so do objects at level 8: one that contains itself is written out
  // eight times, then ends in `unsupported`.
  if (typeof value !== "object" || depth === MAX_DEPTH) return "unsupported"
  // `toISOString` throws for an invalid date.
  if (value instanceof Date) return Number.isNaN(value.getTime()) ? null : value.toISOString()
  // Name and message aren't enumerable, so `Object.entries` below would lose them.
  if (value instanceof Error) return { name: value.name, message: value.message }
  const sanitize = (item: unknown) => sanitizeDiagnosticValue(item, depth + 1)
  if (Array.isArray(value)) return value.slice(0, MAX_ITEMS).map(sanitize)
  const entries = Object.entries(value).slice(0, MAX_ENTRIES)
  return Object.fromEntries(entries.map(([name, item]) => [name, sanitize(item)]))
}
