/*
 * Chooses the component for an entry by its kind and hands it the fields it needs. The memo has no
 * comparison of its own, so it goes by the identity of the entry: an entry that changes must be a
 * new object, and one that stays the same should stay the same object. Blocks that read the
 * thread's host are still drawn again when the host changes.
 */
import { memo } from "react"
import { DraftCard } from "../drafts/DraftCard.tsx"
import type { ThreadEntry } from "../rows/Wake.ts"
import { CatchUpCard } from "./CatchUpCard.tsx"
import { InlineAsk } from "./InlineAsk.tsx"
import { Brief } from "./messages/Brief.tsx"
import { UserAnswer } from "./messages/UserAnswer.tsx"
import { UserMessage } from "./messages/UserMessage.tsx"
import { NewLine } from "./NewLine.tsx"
import { PendingMessage } from "./PendingMessage.tsx"
import { QuietRuns } from "./QuietRuns.tsx"
import { SideNote } from "./SideNote.tsx"
import { TimeMark } from "./TimeMark.tsx"
import { WakeView } from "./WakeView.tsx"

/** One block of a thread, whatever it is. It is drawn again only when it has changed. */
export const ThreadEntryView = memo(function ThreadEntryView({
  entry
}: {
  readonly entry: ThreadEntry
}) {
  switch (entry.kind) {
    case "time_mark":
      return <TimeMark at={entry.at} />
    case "new_line":
      return <NewLine day={entry.day} />
    case "catch_up":
      return <CatchUpCard catchUp={entry.catchUp} />
    // A wake that has ended is drawn by the same view as any other.
    case "wake":
    case "ended":
      return <WakeView id={entry.id} wake={entry.wake} />
    case "quiet_runs":
      return <QuietRuns of={entry.of} runs={entry.runs} />
    // Items have a kind of their own. Each return narrows the type, and SideNote accepts only what
    // is left, so it has to come last.
    case "item":
      if (entry.item.kind === "user") return <UserMessage item={entry.item} />
      if (entry.item.kind === "pending_user") return <PendingMessage item={entry.item} />
      if (entry.item.kind === "answer") return <UserAnswer item={entry.item} />
      if (entry.item.kind === "brief") return <Brief item={entry.item} />
      return <SideNote item={entry.item} />
    case "ask":
      return <InlineAsk item={entry.item} older={entry.older} />
    case "draft":
      return <DraftCard chonk={entry.chonk} />
  }
})
