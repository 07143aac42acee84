import {
  findingLayers,
  findingSeverities,
  type SporleFinding
} from "#shared/desktop/self-review/findings.ts"

const LAYERS_FROM_BASE = findingLayers

/** The smaller, the graver. */
const SEVERITY_ORDER = Object.fromEntries(
  findingSeverities.map((severity, place) => [severity, place])
) as Readonly<Record<SporleFinding["severity"], number>>

/** The finding to begin with: what lies deepest makes all above it worse. Null when there is none. */
export function startHere(bottlenecks: readonly SporleFinding[]): SporleFinding | null {
  const significant = bottlenecks.filter(({ severity }) => severity !== "low")
  const candidates = significant.length > 0 ? significant : bottlenecks
  const [first = null] = candidates.toSorted(
    (one, other) =>
      LAYERS_FROM_BASE.indexOf(one.layer) - LAYERS_FROM_BASE.indexOf(other.layer) ||
      SEVERITY_ORDER[one.severity] - SEVERITY_ORDER[other.severity] ||
      other.sessionCount - one.sessionCount
  )
  return first
}
