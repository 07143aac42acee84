import { useId, useState } from "react"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { formatsOf } from "../../../../parts/schedules/index.ts"
import type { WakeReason } from "../../events/typedViews.ts"
import type { Wake } from "../../rows/Wake.ts"
import type { ThreadCopy } from "../../words/useThreadCopy.ts"
import { useThreadHost } from "../ThreadHost.ts"
import { FoldButton } from "./FoldButton.tsx"
import { TraceRows } from "./TraceRows.tsx"

/** Why the bot woke and when, and behind that all that it was told and did. */
export function WakeHeader({ wake }: { readonly wake: Wake }) {
  const t = useTranslations("Bots.thread")
  const { copy } = useThreadHost()
  const [isOpen, setIsOpen] = useState(false)
  const listId = useId()
  const { why, at, entry, earlierSteps, steps, laterSteps } = wake
  const events = entry.filter((item) => item.kind === "event")
  const count = earlierSteps.length + steps.length + laterSteps.length
  const reason = why ? reasonWords(why, copy) : (events[0]?.row.title ?? null)
  if (reason === null && count === 0) return null
  const hasMore = count > 0 || events.some(({ row }) => row.detail !== null || row.children)
  const time = reason !== null && at !== null ? formatsOf(copy.style).ownTime.format(at) : null
  const parts = [reason, time, count > 0 ? t("steps", { count }) : null]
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
          {isOpen && <TraceRows events={events} wake={wake} />}
        </ul>
      )}
    </div>
  )
}

function reasonWords(why: WakeReason, copy: ThreadCopy): string {
  if (why.kind === "result") return copy.event.result(why.title, why.outcome)
  return why.kind === "routine" ? copy.event.routine(why.name) : copy.event.trigger(why.name)
}
