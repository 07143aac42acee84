import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { wordsOf, type RowLine } from "../model/InboxEntry.ts"
import { LineWords, MOST_SHOWN } from "./LineWords.tsx"

/** Everything that a row shows. */
export interface RowView {
  readonly key: string
  readonly face: ReactNode
  readonly title: string
  readonly line: RowLine
  /** Such as an age, or the time of day. */
  readonly when: string
  readonly tone: "waiting" | "quiet"
  readonly badge: ReactNode
}

export interface InboxRowProps {
  readonly row: RowView
  readonly isChosen: boolean
  /** The list is one stop of the Tab key: this row. */
  readonly isStop: boolean
  /** From 1, of all rows of its group: not all of them are drawn. */
  readonly position: number
  readonly count: number
  /** In pixels: what stands for rows that aren't drawn. */
  readonly before: number
  /** A press of Enter or the space key says so. */
  readonly onOpen: (isByKey: boolean) => void
}

export const InboxRow = ({
  row,
  isChosen,
  isStop,
  position,
  count,
  before,
  onOpen
}: InboxRowProps) => (
  <li
    data-inbox-key={row.key}
    aria-posinset={position}
    aria-setsize={count}
    style={{ marginTop: before }}
  >
    <button
      type="button"
      tabIndex={isStop ? 0 : -1}
      aria-current={isChosen || undefined}
      // A pointer counts its clicks.
      onClick={({ detail }) => onOpen(detail === 0)}
      className={cn(rowClasses, "hover:bg-state-hover aria-current:bg-state-selected")}
    >
      <RowContent row={row} />
    </button>
  </li>
)

/** Still there for a moment, for whoever looks where it was. */
export const LeavingInboxRow = ({
  row,
  onGone
}: {
  readonly row: RowView
  readonly onGone: () => void
}) => (
  <li
    aria-hidden
    onAnimationEnd={onGone}
    className={cn(rowClasses, "motion-safe:animate-fade-out motion-reduce:hidden")}
  >
    <RowContent row={row} />
  </li>
)

const rowClasses = [
  "flex w-full items-start gap-3 rounded-control px-3 py-2 text-start text-ui-sm select-none",
  "aria-current:shadow-control aria-current:ring-1 aria-current:ring-darker"
].join(" ")

const RowContent = ({ row }: { readonly row: RowView }) => (
  <>
    <span aria-hidden className="mt-0.5 flex shrink-0">
      {row.face}
    </span>
    <span className="grid min-w-0 flex-1">
      <span
        dir="auto"
        title={row.title.slice(0, MOST_SHOWN)}
        className={cn("truncate", row.tone === "waiting" ? "font-medium" : "text-muted")}
      >
        {row.title.slice(0, MOST_SHOWN)}
      </span>
      <span
        dir="auto"
        title={row.line.map((part) => wordsOf(part).slice(0, MOST_SHOWN)).join("")}
        className="truncate text-ui-xs text-subtle"
      >
        <LineWords line={row.line} />
      </span>
    </span>
    <span className="flex shrink-0 items-center gap-1.5 text-ui-xs text-subtle">
      {row.badge}
      {row.when}
    </span>
  </>
)
