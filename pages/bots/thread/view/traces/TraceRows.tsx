import { SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { EventRow } from "../../events/eventRows.ts"
import type { EventItem, HandOffItem, ToolItem } from "../../items/ThreadItem.ts"
import type { Wake, WakeStep } from "../../rows/Wake.ts"
import { FileCards } from "../cards/FileCards.tsx"
import { useThreadHost } from "../ThreadHost.ts"

interface TraceRowsProps {
  readonly events: readonly EventItem[]
  readonly wake: Wake
}

/** What the bot was told, and all that it did, those steps that were folded with it, too. */
export function TraceRows({ events, wake }: TraceRowsProps) {
  const { copy } = useThreadHost()
  const { earlierSteps, steps, laterSteps } = wake
  return (
    <>
      {events.map(({ id, row }) => (
        <EventRowView key={id} row={row} />
      ))}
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

function EventRowView({ row }: { readonly row: EventRow }) {
  const { title, detail, children = [], files = [] } = row
  return (
    <li className="py-1">
      <p dir="auto" className="wrap-anywhere">
        {title}
      </p>
      {detail !== null && <Detail text={detail} />}
      <FileCards files={files.map(({ name, size, href }) => ({ name, size, uri: href }))} />
      {children.length > 0 && (
        <ul className="ps-3">
          {children.map((child, place) => (
            // What has happened never changes.
            // oxlint-disable-next-line react/no-array-index-key
            <EventRowView key={place} row={child} />
          ))}
        </ul>
      )}
    </li>
  )
}

/** Long ones are read in the thread that they come from. */
const Detail = ({ text }: { readonly text: string }) => (
  <p dir="auto" className="line-clamp-3 text-ui-xs wrap-anywhere whitespace-pre-wrap text-subtle">
    {text}
  </p>
)

function StepRow({ step }: { readonly step: WakeStep }) {
  const { copy } = useThreadHost()
  if (step.kind === "reasoning") {
    return (
      <li dir="auto" className="py-1 wrap-anywhere whitespace-pre-wrap text-subtle">
        {step.text}
      </li>
    )
  }
  if (step.kind === "tool") return <ToolRow step={step} />
  const state = step.status === "running" ? "running" : "done"
  return (
    <li className="flex min-h-6.5 items-center">
      <span dir="auto" className="min-w-0 wrap-anywhere">
        {copy.tool("start_thread", state, step.title)}
        <DidntWork step={step} />
      </span>
    </li>
  )
}

function ToolRow({ step }: { readonly step: ToolItem }) {
  const t = useTranslations("Bots.thread")
  const { onOpenApp } = useThreadHost()
  const { label, connector, app, reason } = step
  return (
    <li className="flex min-h-6.5 flex-wrap items-center gap-x-2 py-0.5">
      {connector?.iconUrl && <img src={connector.iconUrl} alt="" className="size-4 shrink-0" />}
      <span dir="auto" className="min-w-0 wrap-anywhere">
        {connector?.displayName ? `${connector.displayName} · ${label}` : label}
        <DidntWork step={step} />
      </span>
      {reason !== undefined && <Detail text={reason} />}
      {app && onOpenApp && (
        <SivoButton variant="secondary" size="xs" onClick={() => onOpenApp(app)}>
          {t("open_app", { title: app.title })}
        </SivoButton>
      )}
    </li>
  )
}

function DidntWork({ step }: { readonly step: ToolItem | HandOffItem }) {
  const t = useTranslations("Bots.thread")
  return step.status === "failed" && <span className="text-danger"> · {t("step_failed")}</span>
}
