/*
 * Draws the working steps of an answer as a header button and a list that it opens. The raw steps
 * are prepared first, and both header and list work from that prepared list. The header shows a
 * summary held in state, which is replaced only when its display key changes, while the list draws
 * its latest rows and reveals earlier ones on demand.
 */
import { useId, useMemo, useState } from "react"
import { cn, IconChevronDownSm } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import type { PluginDirectory } from "../../../parts/plugins/index.ts"
import {
  formatHarnessStepTitle,
  HarnessStepLine,
  pickNextHarnessSummary,
  StepHostProvider,
  useTranslatedString,
  type HarnessCenter,
  type HarnessStep,
  type HarnessStepActions,
  type HarnessSummary,
  type StepHost,
  type TranslatedString
} from "../../steps/index.ts"
import { Favicon } from "../citations/SourceIcon.tsx"
import { extractSnippet } from "../reasoning/extractSnippet.ts"
import { TypewriterText } from "../reasoning/TypewriterText.tsx"
import { AssistantLink } from "../special-uris/AssistantLink.tsx"
import { useConnectorDirectory } from "./ChatConnectorDirectory.tsx"
import { getCollapsedHeaderDisplayKey } from "./collapsedHeaderKeys.ts"
import { HeaderCenterText, HeaderStateVisual } from "./headerPieces.tsx"
import {
  getHarnessStepsDuration,
  getHeaderPresentation,
  optimisticPresentation
} from "./headerPresentation.ts"
import { prepareHarnessSteps } from "./prepareHarnessSteps.ts"
import { StepPicture } from "./StepPicture.tsx"
import { summarizeHarnessSteps } from "./summarizeHarnessSteps.ts"
import { formatCompletedSteps } from "./summaryCategories.ts"

/** A few steps speak for themselves; more stand behind the line that sums them up. */
const MOST_OPEN_STEPS = 5
/** In characters. */
const LONGEST_SUMMARY = 120
/** More rows at once would hold up the page. */
const ROWS_AT_ONCE = 50

/**
 * Kept at module level so that the provider gets the same object on each render and its readers
 * are not redrawn for nothing.
 */
const stepHost: StepHost = {
  Link: AssistantLink,
  Favicon: (props) => <Favicon {...props} size={14} />,
  Picture: StepPicture
}

interface HarnessStepsProps {
  readonly steps: readonly HarnessStep[]
  readonly isActive: boolean
  /** The callback that the answer waits for after these steps. */
  readonly pendingCallbackName?: string | undefined
  /** Names the plugins that steps know by their identifiers only. */
  readonly plugins?: PluginDirectory | undefined
  /** Keep the same object: a new one draws all steps again. */
  readonly actions?: HarnessStepActions | undefined
}

/** What an assistant does or has done: a line that sums it up, and the steps below it. */
export function HarnessSteps({
  steps,
  isActive,
  pendingCallbackName,
  plugins,
  actions
}: HarnessStepsProps) {
  const connectors = useConnectorDirectory()
  // Opening the list or revealing earlier rows renders this component again; the memo spares
  // preparing all steps for that, and keeps the step objects the same.
  const prepared = useMemo(
    () => prepareHarnessSteps(steps, { connectors, plugins, isActive, pendingCallbackName }),
    [steps, connectors, plugins, isActive, pendingCallbackName]
  )
  // While this is null the user has not chosen, and the length decides: open with 5 steps, closed
  // from the 6th on. A click settles it, and later steps no longer change it.
  const [choice, setChoice] = useState<boolean | null>(null)
  const isOpen = choice ?? prepared.length <= MOST_OPEN_STEPS
  // How many of the oldest rows are left out. Only clicks set it: opening 120 steps sets it to 70
  // and shows the last 50, and the button for earlier steps lowers it to 20 and then to 0. Steps
  // that arrive meanwhile are added at the end and do not move this boundary.
  const [skippedCount, setSkippedCount] = useState(0)
  // Another version of the answer may have fewer.
  const earlierCount = Math.min(skippedCount, Math.max(0, prepared.length - ROWS_AT_ONCE))
  const listId = useId()
  const t = useTranslations("Chat.tool.summary")
  // Takes the prepared steps, not the raw ones, so that the line speaks of the same steps as the
  // rows.
  const summary = useShownSummary(prepared, isActive, pendingCallbackName)
  return (
    <div className="text-ui-sm text-muted">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={listId}
        disabled={prepared.length === 0}
        className="relative flex min-h-6.5 max-w-full items-center gap-1.5 text-start"
        onClick={() => {
          setChoice(!isOpen)
          // Each toggle starts over with the latest rows, so a long list that was revealed in full
          // does not come back in full at once.
          setSkippedCount(Math.max(0, prepared.length - ROWS_AT_ONCE))
        }}
      >
        <HeaderContent steps={prepared} summary={summary} isOpen={isOpen} />
      </button>
      <ul id={listId} hidden={!isOpen}>
        {isOpen && (
          <StepHostProvider value={stepHost}>
            {earlierCount > 0 && (
              <li>
                <button
                  type="button"
                  className="flex min-h-6.5 items-center text-start hover:text-default"
                  onClick={() => setSkippedCount(Math.max(0, earlierCount - ROWS_AT_ONCE))}
                >
                  {t("earlier", { count: earlierCount })}
                </button>
              </li>
            )}
            {prepared.slice(earlierCount).map((step) => (
              <HarnessStepLine
                key={step.id}
                step={step}
                isLast={step === prepared.at(-1)}
                {...actions}
              />
            ))}
          </StepHostProvider>
        )}
      </ul>
    </div>
  )
}

/** Only a change of what it shows gives another summary. A remark stays in it until the next change. */
function useShownSummary(
  steps: readonly HarnessStep[],
  isActive: boolean,
  pendingCallbackName: string | undefined
): HarnessSummary {
  const next = summarizeHarnessSteps(steps, { isActive, pendingCallbackName })
  const key = getCollapsedHeaderDisplayKey(next)
  // The null stands for no commentary seen so far; later picks pass on the id that the last one
  // returned.
  const [shown, setShown] = useState(() => ({ key, ...pickNextHarnessSummary(next, steps, null) }))
  // Set during render and not in an effect: React drops this result and renders again at once, so
  // the outdated line is not painted. The check is what ends the repetition, as the next pass
  // finds the same key.
  if (shown.key !== key) {
    setShown({ key, ...pickNextHarnessSummary(next, steps, shown.seenCommentaryId) })
  }
  return shown.summary
}

interface HeaderContentProps {
  readonly steps: readonly HarnessStep[]
  readonly summary: HarnessSummary
  readonly isOpen: boolean
}

function HeaderContent({ steps, summary, isOpen }: HeaderContentProps) {
  const locale = useLocale()
  const duration = getHarnessStepsDuration(steps, locale)
  const { label, loaderVariant } = getHeaderPresentation({
    duration,
    optimisticPresentation,
    summary
  })
  // Without a center, only finished work gets a text, made from its completed steps. In other
  // states this is false and nothing is drawn.
  const center = summary.center
    ? toLabel(summary.center, locale)
    : summary.state === "done" && formatCompletedSteps(steps, locale, LONGEST_SUMMARY)
  const last = steps.at(-1)
  // Only a thought that is the very last step is current; once another step follows it, there is
  // no snippet.
  const thought =
    summary.state === "thinking" && last?.kind === "reasoning" && extractSnippet(last.content)
  // The center shows while the list is closed and the current thought while it is open, since the
  // rows then tell the rest. The state visual is positioned absolutely, so the label does not
  // shift when it disappears. The label's hook is called in the JSX and has to stay outside any
  // condition.
  return (
    <>
      {summary.state !== "done" && (
        <span className="absolute -start-hang">
          <HeaderStateVisual state={summary.state} loaderVariant={loaderVariant} />
        </span>
      )}
      <span className="shrink-0 font-medium">{useTranslatedString(label)}</span>
      {!isOpen && center && <HeaderCenterText label={center} />}
      {isOpen && thought && (
        <span aria-hidden className="flex min-w-0 flex-1">
          <TypewriterText text={thought} />
        </span>
      )}
      {steps.length > 0 && (
        <IconChevronDownSm
          size={14}
          aria-hidden
          className={cn("shrink-0 transition-[rotate]", !isOpen && "-rotate-90 rtl:rotate-90")}
        />
      )}
    </>
  )
}

/**
 * A step still needs its title made; other centers bring their text along.
 */
const toLabel = (center: HarnessCenter, locale: string): TranslatedString =>
  center.kind === "step" ? formatHarnessStepTitle(center.step, locale) : center.text
