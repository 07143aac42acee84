/*
 * Draws a step as a list item with a line that is always in sight and, if there are details, a
 * pane that opens below it. One piece of state holds whether the reader has expanded the row.
 * Together with the presence of details it decides what is open, and from that follow the chevron,
 * the ARIA attributes, the height of the pane and whether its content is mounted.
 */
import { useId, useState, type ReactNode } from "react"
import { cn, SivoTypographySpan } from "../../../base/design-system/index.ts"
import type { HarnessStepState } from "../HarnessStep.ts"
import { SivoHarnessStepIcon } from "../SivoHarnessStepIcon.tsx"
import { SivoHarnessDisclosureChevron } from "./SivoHarnessDisclosureChevron.tsx"
import { TriggerInner } from "./TriggerInner.tsx"
import { useDeferredDisclosureContentMount } from "./useDeferredDisclosureContentMount.ts"

export interface SivoHarnessStepProps {
  /** With a link in it, the row also needs a `disclosureLabel`. */
  readonly title: ReactNode
  readonly state: HarnessStepState
  readonly icon?: ReactNode
  readonly isLast?: boolean | undefined
  /**
   * Read at the first render only. A later change neither opens nor closes the row.
   */
  readonly defaultExpanded?: boolean | undefined
  /** Names the control that opens the row, where the title is a link already. */
  readonly disclosureLabel?: string | undefined
  readonly inlinePreview?: ReactNode
  /**
   * Without it there is no opener and no pane, whatever the expanded state says.
   */
  readonly details?: ReactNode
}

/** One row of what an assistant has done. What there is to see of it opens below. */
export function SivoHarnessStep({
  title,
  state,
  icon,
  isLast = false,
  defaultExpanded = false,
  disclosureLabel,
  inlinePreview,
  details
}: SivoHarnessStepProps) {
  const [isExpanded, setIsExpanded] = useState(defaultExpanded)
  // Details can come later or go away while `isExpanded` stays, so a row expanded by default opens
  // once it has some.
  const isOpen = isExpanded && Boolean(details)
  // Lags behind `isOpen` on closing, so the content is still there while the pane shrinks. The
  // pane is `inert` from the start of that, which keeps the focus out of it.
  const isMounted = useDeferredDisclosureContentMount(isOpen)
  const paneId = useId()
  // Shared by two buttons of which at most one is rendered: the whole row, or just the chevron
  // when there is a `disclosureLabel`. A title with a link cannot sit inside a button, as HTML
  // allows no interactive content there.
  const opener = {
    type: "button",
    "aria-expanded": isOpen,
    "aria-controls": paneId,
    onClick: () => setIsExpanded((isExpanded) => !isExpanded)
  } as const
  const rowClassName = "relative flex min-h-6.5 w-full items-center gap-1.5 text-start"
  const label = <SivoTypographySpan isShimmering={state === "running"}>{title}</SivoTypographySpan>
  const sign = (
    <span className="absolute -start-hang">
      <SivoHarnessStepIcon state={state} toolIcon={icon} />
    </span>
  )
  const chevron = <SivoHarnessDisclosureChevron open={isOpen} />
  // `undefined` takes the attribute away. With `false`, React would write `data-open="false"`, and
  // `TriggerInner` would hide the preview of a closed row, since its `group-data-open` style asks
  // only whether the attribute is there.
  return (
    <li className="group/step" data-open={isOpen || undefined}>
      {!details || disclosureLabel !== undefined ? (
        <div className={rowClassName}>
          {sign}
          <TriggerInner statusLabel={label} inlineText={inlinePreview} />
          {details && (
            <button {...opener} aria-label={disclosureLabel} className="group/trigger -m-1 p-1">
              {chevron}
            </button>
          )}
        </div>
      ) : (
        <button {...opener} className={cn("group/trigger", rowClassName)}>
          {sign}
          <TriggerInner statusLabel={label} inlineText={inlinePreview} />
          {chevron}
        </button>
      )}
      {details && (
        <div
          id={paneId}
          inert={!isOpen}
          className={cn(
            "grid transition-[grid-template-rows] duration-200 ease-out motion-reduce:transition-none",
            isOpen ? "grid-rows-[1fr]" : "grid-rows-[0fr]"
          )}
        >
          <div className="min-h-0 min-w-0 overflow-y-clip">
            {isMounted && <div className={cn("pt-1", !isLast && "pb-2")}>{details}</div>}
          </div>
        </div>
      )}
    </li>
  )
}
