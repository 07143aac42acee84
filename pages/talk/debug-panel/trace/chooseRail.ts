/** From the lightest to the heaviest. */
const STATS_RAIL_CLASS_NAMES = [
  "border-s-(--border-default)",
  "border-s-(--text-brand)",
  "border-s-(--text-warning)",
  "border-s-(--text-danger)"
] as const

export type Rail = (typeof STATS_RAIL_CLASS_NAMES)[number]

/** The colour of a part of a request, by how heavy it is among all parts. */
export function chooseRail(tokens: number, all: readonly number[]): Rail {
  const min = Math.min(...all)
  const max = Math.max(...all)
  const [lightest] = STATS_RAIL_CLASS_NAMES
  if (max <= min) return lightest
  const last = STATS_RAIL_CLASS_NAMES.length - 1
  const share = (tokens - min) / (max - min)
  const index = Math.min(Math.floor(share * STATS_RAIL_CLASS_NAMES.length), last)
  return STATS_RAIL_CLASS_NAMES[index] ?? lightest
}
