/*
 * Turns one harness step into a list item. Commentary is shown at once as markdown; any other step
 * becomes a row of icon, title and preview, and renderDetails decides whether there is something
 * to open below it. That result also picks the element: a button where there are details, a plain
 * div where there are none. Whether the row is open is held here, for each row by itself.
 */
import { memo, useState, type ReactNode } from "react"
import { cn, IconChevronRightSm, IconWrench } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { SivoQuorvelMarkdown } from "../../markdown/index.ts"
import { formatHarnessStepTitle } from "./formatHarnessStepTitle.ts"
import type { HarnessStep } from "./HarnessStep.ts"
import { SivoHarnessStepIcon } from "./SivoHarnessStepIcon.tsx"
import { STEP_ICONS } from "./stepIcons.ts"
import { useTranslatedString } from "./TranslatedString.ts"

/** One row of what an assistant has done. What there is to see of it opens below. */
export const HarnessStepLine = memo(function HarnessStepLine({
  step
}: {
  readonly step: HarnessStep
}) {
  // The hooks stand above the return for commentary, since React needs the same hooks in the same
  // order on every render, even if the kind of the step changes.
  const t = useTranslations("Chat.step")
  const title = useTranslatedString(formatHarnessStepTitle(step))
  const [isOpen, setIsOpen] = useState(false)
  if (step.kind === "commentary") {
    return (
      <li className="py-1 text-default" data-message-part-type="commentary">
        <SivoQuorvelMarkdown codeSize="sm">{step.content}</SivoQuorvelMarkdown>
      </li>
    )
  }
  // A kind without an icon of its own gets the wrench. It is handed on only once the step is done;
  // until then the state alone decides what is drawn.
  const ToolIcon = STEP_ICONS[step.kind] ?? IconWrench
  // Made on every render, but put into the page only while the row is open, so closed rows do not
  // render their markdown.
  const details = renderDetails(step)
  const preview =
    step.kind === "web_search" && step.results
      ? t("found", { count: step.results.length })
      : step.inlinePreview
  const row = (
    <>
      <span className="absolute -start-hang">
        <SivoHarnessStepIcon
          state={step.state}
          toolIcon={step.state === "done" && <ToolIcon size={16} aria-hidden />}
        />
      </span>
      <span dir="auto" className="min-w-0 truncate text-start">
        {title}
      </span>
      {details && (
        <IconChevronRightSm
          size={14}
          aria-hidden
          className={cn(
            "shrink-0 opacity-0 transition-[opacity,rotate] group-hover/step:opacity-60 group-focus-visible/step:opacity-60 rtl:-scale-x-100",
            isOpen && "rotate-90 opacity-60"
          )}
        />
      )}
      {preview && (
        <span dir="auto" className="ms-auto shrink-0 text-subtle">
          {preview}
        </span>
      )}
    </>
  )
  // Shared by the button and the div, so that rows line up whether or not they open. The icon is
  // placed against this box, and the group name lets hover and focus reveal the chevron.
  const className = "group/step relative flex min-h-6.5 w-full items-center gap-1.5"
  return (
    <li>
      {details ? (
        <button
          type="button"
          aria-expanded={isOpen}
          className={className}
          onClick={() => setIsOpen(!isOpen)}
        >
          {row}
        </button>
      ) : (
        <div className={className}>{row}</div>
      )}
      {isOpen && details}
    </li>
  )
})

function renderDetails(step: HarnessStep): ReactNode {
  // Reasoning of nothing but white space falls through to the code below and ends without details,
  // so its row cannot be opened.
  if (step.kind === "reasoning" && step.content.trim()) {
    return (
      <div className="py-1 text-muted" data-message-part-type="reasoning">
        <SivoQuorvelMarkdown codeSize="sm" isDone={step.state !== "running"}>
          {step.content}
        </SivoQuorvelMarkdown>
      </div>
    )
  }
  // The error takes the place of the output unless it is null or undefined, so a command with both
  // shows only the error. Other kinds give false and an empty text stays empty; both count as no
  // details.
  const text = step.kind === "command_tool" && (step.error ?? step.output)
  return (
    text && (
      <pre
        dir="ltr"
        className="-mx-hang mt-1 mb-2 max-h-100 overflow-auto rounded-card-md px-hang py-2.5 text-left text-code wrap-anywhere whitespace-pre-wrap text-default inset-ring inset-ring-default"
      >
        {text}
      </pre>
    )
  )
}
