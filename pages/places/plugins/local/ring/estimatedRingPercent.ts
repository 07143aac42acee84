import { type PendingPackage } from "../../../../parts/plugins/index.ts"

/** A ring that nobody has news for stops here. */
export const ESTIMATE_CEILING = 90

/** How long each step takes as a rule. The ring is then a good half full. */
const typicalMs = { waiting: 10_000, downloading: 8000, installing: 3000 } as const

export interface RingTime extends PendingPackage {
  readonly elapsedMs: number
}

/** What is known of the progress; without news a guess that slows down more and more. */
export function estimatedRingPercent({ kind, progress, elapsedMs }: RingTime): number {
  if (progress !== null) return Math.round(100 * Math.min(1, Math.max(0, progress)))
  const fraction = 1 - Math.exp(-Math.max(0, elapsedMs) / typicalMs[kind])
  return Math.round(ESTIMATE_CEILING * fraction)
}
