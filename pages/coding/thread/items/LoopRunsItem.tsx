/*
 * Folds several runs of a loop into one message: the loop's title, a single answer, and a button
 * with the number of runs and their range. The button opens a list with the time and answer of
 * each run. The component relies on the runs having been grouped before they get here, for it
 * shows the first answer without comparing it to the others.
 */
import { useState } from "react"
import { cn, IconChevronDownSm } from "../../../base/design-system/index.ts"
import { useFormatter, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { MessageColumn } from "../../../talk/messages/index.ts"
import type { QuietLoopRuns } from "../../session/index.ts"
import { getRunsRange } from "./getRunsRange.ts"
import { TriggerSourceLine, useLoopSource } from "./MessageTriggerSource.tsx"

/** Runs of a loop that all said the same: the answer once, and when they were. */
export function LoopRunsItem({ item }: { readonly item: QuietLoopRuns }) {
  const t = useTranslations("Code.session.thread")
  const locale = useLocale()
  const format = useFormatter()
  // The title is taken from the prompt that the runs share, and the same source names the whole
  // message for screen readers.
  const source = useLoopSource(item.prompt)
  // Kept in this component alone, so the list is closed again whenever the item is mounted anew.
  const [isOpen, setIsOpen] = useState(false)
  const { runs } = item
  // May be empty, and then the button shows just the count. A run without `firedAt` still gets its
  // line in the list, but no time.
  const range = getRunsRange(runs, locale)
  return (
    <MessageColumn isQuestion={false} hasBar={false} aria-label={source.verb}>
      <TriggerSourceLine source={source} />
      <p dir="auto" className="text-read-md wrap-anywhere">
        {runs[0]?.answer}
      </p>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
        className="flex min-h-6.5 items-center gap-1.5 text-ui-sm text-muted"
      >
        {t("loop_runs", { count: runs.length })}
        {range && <span className="text-subtle">{range}</span>}
        <IconChevronDownSm
          size={14}
          aria-hidden
          className={cn("transition-[rotate]", !isOpen && "-rotate-90 rtl:rotate-90")}
        />
      </button>
      {isOpen && (
        <ul className="max-h-52 overflow-y-auto text-ui-sm text-muted">
          {runs.map(({ key, firedAt, answer }) => (
            <li key={key} className="flex min-h-6.5 items-center gap-2">
              {firedAt !== undefined && (
                <time className="shrink-0 text-subtle">
                  {format.dateTime(firedAt, { dateStyle: "short", timeStyle: "short" })}
                </time>
              )}
              <span dir="auto" className="truncate">
                {answer}
              </span>
            </li>
          ))}
        </ul>
      )}
    </MessageColumn>
  )
}
