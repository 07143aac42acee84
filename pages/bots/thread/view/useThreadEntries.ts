import { useMemo } from "react"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { TimeStyle } from "../../../parts/schedules/index.ts"
import type { Visit } from "../reading/useVisit.ts"
import { foldAppRuns, foldQuietRuns, timeOf, withDayMarks } from "../rows/entries.ts"
import { inlineAsksOf, olderNoticesOf, withAsks } from "../rows/inlineAsks.ts"
import { withNewLine } from "../rows/newMarker.ts"
import type { ThreadEntry } from "../rows/Wake.ts"

/** The blocks of a thread as they stand on the page: folded, day by day, with what is new and what is asked. */
export function useThreadEntries(
  blocks: readonly ThreadEntry[],
  asks: readonly InboxItem[],
  { opening, seenAt }: Pick<Visit, "opening" | "seenAt">,
  { hasEarlier, style }: { readonly hasEarlier: boolean; readonly style: TimeStyle }
): readonly ThreadEntry[] {
  // An ask from before has its place further up, and waits beside the composer meanwhile.
  const begin = hasEarlier ? (blocks.map(timeOf).find((at) => at !== null) ?? Infinity) : -Infinity
  const waiting = useMemo(
    () => inlineAsksOf(asks).filter(({ createdAt }) => createdAt >= begin),
    [asks, begin]
  )
  const notices = useMemo(() => olderNoticesOf(asks), [asks])
  const missed = opening?.missed ?? null
  const catchUp = useMemo(() => missed && { ...missed, waiting }, [missed, waiting])
  return useMemo(() => {
    // What comes while somebody reads isn't folded under their eyes.
    const last = opening ? blocks.findLastIndex(({ id }) => id === opening.lastId) : -1
    const live = last === -1 ? blocks.length : last + 1
    const folded = [
      ...foldQuietRuns(blocks.slice(0, live), opening?.firstNewId ?? null),
      ...foldAppRuns(blocks.slice(live))
    ]
    const entries = withDayMarks(withAsks(folded, waiting, notices), style)
    return opening?.hasNew && seenAt !== null ? withNewLine(entries, seenAt, catchUp) : entries
  }, [blocks, waiting, notices, opening, seenAt, catchUp, style])
}
