/*
 * Draws a line with the reason for a wake, its time and the number of its steps, and unfolds the
 * steps through TraceRows. The list element is always there so that aria-controls has something to
 * point to, but its rows are built only while it is open. Without steps the button is disabled.
 */
import { useId, useState } from "react"
import { cn, IconChevronDownSm } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useChatShellStopFollowing } from "../../../talk/scroll/index.ts"
import type { Wake } from "../rows/Wake.ts"
import { useThreadHost } from "./ThreadHost.ts"
import { TraceRows } from "./TraceRows.tsx"

/** Why the bot woke and when, and behind that all that it did. */
export function WakeHeader({ wake }: { readonly wake: Wake }) {
  const t = useTranslations("Bots.thread")
  const format = useFormatter()
  const { copy } = useThreadHost()
  const stopFollowing = useChatShellStopFollowing()
  const [isOpen, setIsOpen] = useState(false)
  const listId = useId()
  const { why, at, entry, earlierSteps, steps, laterSteps } = wake
  const count = earlierSteps.length + steps.length + laterSteps.length
  // Used only if the wake has no reason of its own: the title of its first event stands in.
  const told = entry.find((item) => item.kind === "event")
  const reason =
    why === null
      ? told?.row.title
      : why.kind === "result"
        ? copy.event.result(why.title, why.outcome)
        : why.kind === "routine"
          ? copy.event.routine(why.name)
          : copy.event.trigger(why.name)
  // It stands after all hooks, which may not be skipped.
  if (!reason && count === 0) return null
  // The time belongs to the reason and goes with it. With a reason, a time and 3 steps there are
  // three parts; without a reason only the count is left.
  const parts = [
    reason,
    reason && at !== null ? format.dateTime(at, { timeStyle: "short" }) : null,
    count > 0 ? t("steps", { count }) : null
  ].filter(Boolean)
  return (
    <div className="text-ui-sm text-muted">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={listId}
        disabled={count === 0}
        className="flex min-h-6.5 max-w-full items-center gap-1.5 text-start"
        onClick={() => {
          // Unfolding changes the height of the thread, so following is stopped first.
          stopFollowing()
          setIsOpen(!isOpen)
        }}
      >
        <span className="truncate">{parts.join(" · ")}</span>
        {count > 0 && (
          <IconChevronDownSm className={cn("size-4 shrink-0", isOpen && "rotate-180")} />
        )}
      </button>
      <ul id={listId} hidden={!isOpen}>
        {isOpen && <TraceRows wake={wake} />}
      </ul>
    </div>
  )
}
