/*
 * Lists the steps of a wake in three parts: the earlier ones, its own, and the later ones. It
 * yields bare list items, so whoever uses it has to put a list around them, as WakeHeader does. A
 * label stands before the earlier and the later steps only if there are some.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { Wake, WakeStep } from "../rows/Wake.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** All steps of a wake, those that were folded with it, too. */
export function TraceRows({ wake }: { readonly wake: Wake }) {
  const { copy } = useThreadHost()
  // Earlier steps and the wake's own are drawn as one array, so their ids must differ from each
  // other.
  const { earlierSteps, steps, laterSteps } = wake
  return (
    <>
      {earlierSteps.length > 0 && <TraceLabel label={copy.trace.earlier} />}
      {[...earlierSteps, ...steps].map((step) => (
        <StepRow key={step.id} step={step} />
      ))}
      {laterSteps.length > 0 && <TraceLabel label={copy.trace.later} />}
      {laterSteps.map((step) => (
        <StepRow key={step.id} step={step} />
      ))}
    </>
  )
}

const TraceLabel = ({ label }: { readonly label: string }) => (
  <li className="py-1 text-ui-xs text-subtle">{label}</li>
)

function StepRow({ step }: { readonly step: WakeStep }) {
  // Both hooks stand before the return for reasoning, as hooks must run in the same order each
  // time.
  const t = useTranslations("Bots.thread")
  const { copy, onOpenApp } = useThreadHost()
  if (step.kind === "reasoning") {
    return (
      <li className="min-h-6.5 py-1 wrap-anywhere whitespace-pre-wrap text-subtle">{step.text}</li>
    )
  }
  // A handoff is worded as running or done, nothing else; if it failed, the mark for that follows
  // the label.
  const label =
    step.kind === "handoff"
      ? copy.tool("start_thread", step.status === "running" ? "running" : "done", step.title)
      : step.label
  // Only tool steps can lead to an app, and the button also needs a host that can open one.
  const app = step.kind === "tool" ? step.app : undefined
  return (
    <li className="flex min-h-6.5 flex-wrap items-center gap-2">
      <span className="min-w-0 wrap-anywhere">
        {label}
        {step.status === "failed" && <span className="text-danger"> · {t("step_failed")}</span>}
      </span>
      {app && onOpenApp && (
        <SivoButton variant="secondary" size="xs" onClick={() => onOpenApp(app)}>
          {t("open_app", { title: app.title })}
        </SivoButton>
      )}
    </li>
  )
}
