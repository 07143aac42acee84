/*
 * Draws the grouped rows of an inbox, and below them a button for each source that can load more.
 * Groups first pass through `toRowWindow`, which takes the visible range and measured heights and
 * returns the rows to draw with the space around them. Each entry is then turned into a `RowView`,
 * so the row itself needs no knowledge of sources or clocks. A row that is leaving is slipped in
 * at its old place until `onGone` is called.
 */
import { Fragment, useId } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { InboxGroup } from "../list/InboxGroup.tsx"
import { InboxListSkeleton } from "../list/InboxListSkeleton.tsx"
import { InboxRow, LeavingInboxRow, type RowView } from "../list/InboxRow.tsx"
import { dayLabel, laterMoment, rowWhenOf } from "../model/days.ts"
import type { GroupHead, InboxGroupOf } from "../model/groups.ts"
import type { InboxMore, InboxShellEntry, InboxSource } from "../model/InboxEntry.ts"
import { isNew } from "../model/placingOf.ts"
import { useInboxShellCopy, type InboxShellCopy } from "./inboxCopy.ts"
import { toRowWindow, type RowRange } from "./rowWindow.ts"
import type { LeavingRow, ListView } from "./shownInbox.ts"
import { useRowRange } from "./useRowRange.ts"

/** As many as cost nothing to draw at once. */
const SHORT_LIST = 100
/**
 * Infinite bounds, so no row can lie outside them.
 */
const everything: RowRange = { top: -Infinity, bottom: Infinity }

interface Clock {
  readonly formatAgo: (at: number, now: number) => string
  readonly now: number
}

export interface InboxRowsProps {
  readonly sources: readonly InboxSource[]
  readonly groups: readonly InboxGroupOf<InboxShellEntry>[]
  readonly isLoading: boolean
  readonly view: ListView
  readonly chosenKey: string | null
  readonly leaving: LeavingRow | null
  readonly whenOf: Clock
  readonly onOpen: (key: string, isByKey: boolean) => void
  readonly onGone: () => void
}

/** The groups with their rows, and the way to what is older. */
export function InboxRows({
  sources,
  groups,
  isLoading,
  view,
  chosenKey,
  leaving,
  whenOf,
  onOpen,
  onGone
}: InboxRowsProps) {
  const copy = useInboxShellCopy()
  const id = useId()
  const entries = groups.flatMap((group) => group.entries)
  // The one row marked as the stop is the chosen one, or the first if the chosen one isn't listed,
  // for example after a search hid it. An empty list has none.
  const stopKey = entries.some(({ key }) => key === chosenKey) ? chosenKey : entries[0]?.key
  const { ref, range, heights } = useRowRange()
  const isShort = entries.length <= SHORT_LIST
  // 100 entries are still drawn with the unlimited range; from 101 on the measured range applies.
  const drawn = toRowWindow(groups, isShort ? everything : range, heights, stopKey ?? null)
  const viewOf = (entry: InboxShellEntry) => toRowView(entry, sources, whenOf, copy)

  // Whoever looks for something else meanwhile does not see it go.
  const left = leaving?.view === view && entries.find(({ key }) => key === leaving.key)
  // `leaving.view` is compared by identity, so any new view object, even with the same words, ends
  // the showing. `left` may also be missing because the entry is gone, and then nothing is drawn.
  const leavingRow = left && (
    <LeavingInboxRow
      // As it was, though it is settled by now.
      row={viewOf({ ...left, placing: { kind: "waiting" } })}
      onGone={onGone}
    />
  )
  // `position` and `count` refer to the whole group, not to the drawn part, so a row keeps its
  // number while others are left out. A leaving row with no row below it has `aboveKey` null; it
  // comes after all groups and so needs a `ul` of its own.
  return (
    <div ref={ref}>
      {isLoading && entries.length === 0 && <InboxListSkeleton label={copy.loading} />}
      {drawn.groups.map(({ group, before, rows, after }) => (
        <InboxGroup
          key={group.key}
          headingId={`${id}-${group.key}`}
          heading={nameGroup(group.head, whenOf.now, copy)}
          before={before}
          after={after}
        >
          {rows.map(({ entry, place, before: above }) => (
            <Fragment key={entry.key}>
              {leaving?.aboveKey === entry.key && leavingRow}
              <InboxRow
                row={viewOf(entry)}
                isChosen={entry.key === chosenKey}
                isStop={entry.key === stopKey}
                position={place + 1}
                count={group.entries.length}
                before={above}
                onOpen={(isByKey) => onOpen(entry.key, isByKey)}
              />
            </Fragment>
          ))}
        </InboxGroup>
      ))}
      <div style={{ height: drawn.after }} />
      {leaving?.aboveKey === null && <ul>{leavingRow}</ul>}
      {listMore(sources, view.ownerKey).map(({ sourceId, isLoading: isReading, load }) => (
        <div key={sourceId} className="px-3 pt-4">
          <SivoButton variant="ghost" size="xs" isLoading={isReading} onClick={load}>
            {copy.showEarlier}
          </SivoButton>
        </div>
      ))}
    </div>
  )
}

function toRowView(
  entry: InboxShellEntry,
  sources: readonly InboxSource[],
  { formatAgo, now }: Clock,
  copy: InboxShellCopy
): RowView {
  const { key, sourceId, title, line, placing } = entry
  const source = sources.find(({ id }) => id === sourceId)
  // Snoozed and settled entries are both quiet, and the same tone decides whether the face is
  // drawn asleep.
  const tone = isNew(placing) ? "waiting" : "quiet"
  // Without a matching source the row still appears, with no face and no badge. `renderBadge` is
  // optional even where the source is found.
  return {
    key,
    face: source?.renderFace(entry, { size: "row", isAsleep: tone !== "waiting" }),
    title,
    line,
    when: rowWhenOf(entry, now, formatAgo, copy),
    tone,
    badge: source?.renderBadge?.(entry) ?? null
  }
}

function nameGroup(head: GroupHead, now: number, copy: InboxShellCopy): string {
  switch (head.kind) {
    case "waiting":
      return copy.waiting
    case "later":
      // Worded in two steps: `laterMoment` splits the time into parts, `backAt` makes a phrase of
      // them, and `later` sets that phrase into the heading.
      return copy.later(copy.backAt(laterMoment(head.backAt, now, copy)))
    case "notices":
      return copy.notices
    // What remains are the day heads, the kind that carries `day`.
    default:
      return dayLabel(head.day, copy)
  }
}

/** Of the sources that have something of this owner. */
const listMore = (
  sources: readonly InboxSource[],
  ownerKey: string | null
): readonly (InboxMore & { readonly sourceId: string })[] =>
  sources.flatMap(({ id, state }) => {
    if (state.kind !== "ready" || !state.more) return []
    // With no owner chosen, each ready source with `more` gets its button. With one chosen, a
    // source must list that owner, or its button would load entries that the filter hides.
    const isListed = ownerKey === null || state.owners.some(({ key }) => key === ownerKey)
    return isListed ? [{ ...state.more, sourceId: id }] : []
  })
