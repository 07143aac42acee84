import type { HistoryCut } from "../session-records/index.ts"

/** A session that was opened anew has forgotten its earlier cuts, and counts from none again. */
export function findNewHistoryCuts(
  known: readonly HistoryCut[],
  cuts: readonly HistoryCut[]
): readonly HistoryCut[] {
  const goesOn = known.every(
    ({ fromTurn, throughTurn }, index) =>
      cuts[index]?.fromTurn === fromTurn && cuts[index].throughTurn === throughTurn
  )
  return goesOn ? cuts.slice(known.length) : cuts
}
