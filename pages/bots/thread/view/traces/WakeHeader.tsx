import { useId, useState } from "react"
import { cn, IconChevronDownSm } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { formatsOf } from "../../../../parts/schedules/index.ts"
import { useChatShellStopFollowing } from "../../../../talk/scroll/index.ts"
import type { WakeReason } from "../../events/typedViews.ts"
import type { Wake } from "../../rows/Wake.ts"
import type { ThreadCopy } from "../../words/useThreadCopy.ts"
import { useThreadHost } from "../ThreadHost.ts"
import { TraceRows } from "./TraceRows.tsx"

/** Why the bot woke and when, and behind that all that it was told and did. */
export function WakeHeader({ wake }: { readonly wake: Wake }) {
  const t = useTranslations("Bots.thread")
  const { copy } = useThreadHost()
  const stopFollowing = useChatShellStopFollowing()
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
      <button
        type="button"
        aria-expanded={hasMore ? isOpen : undefined}
        aria-controls={hasMore ? listId : undefined}
        disabled={!hasMore}
        className="flex min-h-6.5 max-w-full items-center gap-1.5 text-start"
        onClick={() => {
          stopFollowing()
          setIsOpen(!isOpen)
        }}
      >
        <span dir="auto" className="truncate">
          {parts.filter((part) => part !== null).join(" · ")}
        </span>
        {hasMore && (
          <IconChevronDownSm
            className={cn(
              "size-4 shrink-0 transition-transform motion-reduce:transition-none",
              isOpen && "rotate-180"
            )}
          />
        )}
      </button>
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
