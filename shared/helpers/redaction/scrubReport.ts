import { scrubDiagnosticValue, type JsonValue } from "./scrubRecords.ts"
import { toPathsOnly } from "./toPathsOnly.ts"

/**
 * A record without secrets, and with addresses that end where people's own words may begin. What JSON can't
 * hold falls away.
 */
export function scrubReport<Report extends object>(report: Report): Report {
  const text = JSON.stringify(report, (_key, value: unknown) =>
    typeof value === "bigint" ? String(value) : value
  )
  return scrubAddresses(scrubDiagnosticValue(JSON.parse(text) as JsonValue)) as Report
}

function scrubAddresses(value: JsonValue): JsonValue {
  if (typeof value === "string") return toPathsOnly(value)
  if (typeof value !== "object" || value === null) return value
  if (Array.isArray(value)) return value.map(scrubAddresses)
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [key, scrubAddresses(member)])
  )
}
