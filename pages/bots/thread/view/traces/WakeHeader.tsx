/*
 * Sums up a wake in one line, with its reasons, its time and the number of its steps, and unfolds
 * into the full trace. The events are first turned into rows; the line and the trace are both made
 * from these. If the line would say everything, it can't be unfolded.
 */
import { useId, useState } from "react"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { formatsOf } from "../../../../parts/schedules/index.ts"
import type { EventRow } from "../../events/eventRows.ts"
import type { WakeReason } from "../../events/typedViews.ts"
import { listOf } from "../../items/toolLabels.ts"
import type { Wake } from "../../rows/Wake.ts"
import { reasonsOf } from "../../rows/wakeGroups.ts"
import type { ThreadCopy } from "../../words/useThreadCopy.ts"
import { useThreadHost } from "../ThreadHost.ts"
import { FoldButton } from "./FoldButton.tsx"
import { TraceRows } from "./TraceRows.tsx"

/** Why the bot woke and when, and behind that all that it was told and did. */
export function WakeHeader({ wake }: { readonly wake: Wake }) {
  const t = useTranslations("Bots.thread")
  const { copy } = useThreadHost()
  // Each header keeps this for itself and starts folded.
  const [isOpen, setIsOpen] = useState(false)
  const listId = useId()
  const { at, earlierSteps, steps, laterSteps } = wake
  const told = toldRows(wake, copy)
  // Steps that were folded into this wake count too, so the number agrees with the rows behind the
  // line.
  const count = earlierSteps.length + steps.length + laterSteps.length
  const why = wordsOfWhy(wake, told, copy)
  // Nothing to tell and nothing done: no header. This has to come after the hooks, which must run
  // on every render.
  if (why === null && count === 0) return null
  // A single row with only a title is what the line already says. A second row, a detail, children
  // or files make it worth unfolding.
  const isMoreThanWhy =
    told.length > 1 || told.some((row) => row.detail !== null || row.children || row.files)
  const hasMore = count > 0 || isMoreThanWhy
  // The time tells when the reason came, so it is left out where no reason is given.
  const time = why !== null && at !== null ? formatsOf(copy.style).ownTime.format(at) : null
  const parts = [why, time, count > 0 ? t("steps", { count }) : null]
  // The list stays in the page while folded, so that aria-controls has something to point to, but
  // its rows are mounted only when open. If only steps are behind the line, the events are passed
  // as empty and not said twice.
  return (
    <div className="text-ui-sm text-muted">
      <FoldButton
        label={parts.filter((part) => part !== null).join(" · ")}
        isOpen={isOpen}
        onToggle={hasMore ? () => setIsOpen(!isOpen) : null}
        controls={listId}
      />
      {hasMore && (
        <ul id={listId} hidden={!isOpen} className="ps-3">
          {isOpen && <TraceRows told={isMoreThanWhy ? told : []} wake={wake} />}
        </ul>
      )}
    </div>
  )
}

/** All that the bot was told, a row each. */
const toldRows = ({ entry }: Wake, copy: ThreadCopy): readonly EventRow[] =>
  entry.flatMap((item): readonly EventRow[] =>
    item.kind === "event"
      ? [item.row]
      : reasonsOf(item).map((why) => ({
          kind: why.kind,
          title: reasonWords(why, copy),
          detail: null
        }))
  )

/** In one line. What was told several times is said once. */
function wordsOfWhy({ reasons }: Wake, told: readonly EventRow[], copy: ThreadCopy): string | null {
  // Reasons take precedence; the titles of the rows serve only for a wake that has none.
  const words =
    reasons.length > 0
      ? reasons.map((why) => reasonWords(why, copy))
      : told.map(({ title }) => title)
  // A Set keeps the first of equal words and their order: A, B, A becomes A and B. Null comes from
  // listOf, and the header then shows no reason.
  return listOf([...new Set(words)], copy)
}

function reasonWords(why: WakeReason, copy: ThreadCopy): string {
  if (why.kind === "result") return copy.event.result(why.title, why.outcome)
  return why.kind === "routine" ? copy.event.routine(why.name) : copy.event.trigger(why.name)
}
