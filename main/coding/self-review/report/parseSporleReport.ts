import { Option, Schema } from "effect"
import { SporleFinding } from "#shared/desktop/self-review/findings.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { clip } from "../clip.ts"
import type { SessionIndexEntry } from "../SessionIndexEntry.ts"
import { normalizeBottleneck } from "./normalizeBottleneck.ts"

const MAX_KEPT_BOTTLENECKS = 12

export interface SporleReport {
  readonly headline: string | null
  readonly bottlenecks: readonly SporleFinding[]
}

/**
 * Reads what the review agent wrote. It may have written anything: what doesn't fit is left out, and null
 * says that nothing of it can be used.
 */
export function parseSporleReport(
  text: string,
  sessions: readonly SessionIndexEntry[]
): SporleReport | null {
  const report = parseJson(text)
  if (!isRecord(report) || !Array.isArray(report["bottlenecks"])) return null
  const candidates: readonly unknown[] = report["bottlenecks"].slice(0, MAX_KEPT_BOTTLENECKS)
  const findings = candidates.flatMap((candidate, position) =>
    Option.toArray(decodeFinding(normalizeBottleneck(candidate, position, sessions)))
  )
  if (candidates.length > 0 && findings.length === 0) return null
  const { headline } = report
  return {
    headline: (typeof headline === "string" && clip(headline)) || null,
    bottlenecks: withUniqueIds(findings)
  }
}

const decodeFinding = Schema.decodeUnknownOption(
  SporleFinding.check(
    Schema.makeFilter(({ title, summary }) => Boolean(title || summary), {
      description: "a finding that says something"
    })
  )
)

/** The first one keeps its id, since the next run knows it by that. */
function withUniqueIds(findings: readonly SporleFinding[]): readonly SporleFinding[] {
  const taken = new Set(findings.map(({ id }) => id))
  const seen = new Set<string>()
  return findings.map((finding) => {
    let { id } = finding
    for (let copy = 2; seen.has(id); copy++) {
      const next = `${finding.id}-${copy}`
      if (!taken.has(next)) id = next
    }
    seen.add(id)
    taken.add(id)
    return { ...finding, id }
  })
}
