/*
 * Draws the inside of an unfolded wake as list items: first what the bot was told, then its steps
 * in order. Events may hold further events, so EventRows and EventRowView call each other until a
 * row has no children. StepRow picks the form of a step by its kind, and a failed tool call or
 * hand-off gets a mark after its words. The words, and whether an app can be opened, come from the
 * thread's host. The items have no list around them here, so the caller has to provide one.
 */
import { SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { AppLink } from "../../../../service/navigation/index.ts"
import { UserMessageExpandableContent } from "../../../../talk/message-parts/index.ts"
import type { EventRow } from "../../events/eventRows.ts"
import type { HandOffItem, ToolItem } from "../../items/ThreadItem.ts"
import type { Wake, WakeStep } from "../../rows/Wake.ts"
import { connectorCallTitle } from "../../words/connectorCallTitle.ts"
import { FileCards } from "../cards/FileCards.tsx"
import { BotText } from "../messages/BotText.tsx"
import { useThreadHost } from "../ThreadHost.ts"

/**
 * The events are handed over beside the wake and not read from it, because the header leaves them
 * out where its own line has said it already.
 */
interface TraceRowsProps {
  /** What the bot was told. */
  readonly told: readonly EventRow[]
  readonly wake: Wake
}

/** What the bot was told, and all that it did, those steps that were folded with it, too. */
export function TraceRows({ told, wake }: TraceRowsProps) {
  const { copy } = useThreadHost()
  // Earlier steps and the wake's own share one run of rows, with the label only at its top: two
  // earlier, three own and one later give a label, five rows, a label and one row. Ids must be
  // unique within that run, as they are its keys.
  const { earlierSteps, steps, laterSteps } = wake
  return (
    <>
      <EventRows rows={told} />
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

/**
 * A list item too, since it stands directly among the rows of a list.
 */
const TraceLabel = ({ label }: { readonly label: string }) => (
  <li className="py-1 text-ui-xs text-subtle">{label}</li>
)

const EventRows = ({ rows }: { readonly rows: readonly EventRow[] }) =>
  rows.map((row, place) => (
    // What has happened never changes.
    // oxlint-disable-next-line react/no-array-index-key
    <EventRowView key={place} row={row} />
  ))

/**
 * Reads standNowhereElse, which is set further down; that works because rows are drawn only after
 * the whole module has run.
 */
function EventRowView({ row }: { readonly row: EventRow }) {
  // Rows may leave out children and files. The defaults stand in for undefined only, not for null.
  const { kind, title, detail, href, children = [], files = [] } = row
  // Words that stand nowhere else are rendered in full behind an expander; other details are cut
  // to three lines of plain text.
  return (
    <li className="py-1">
      <p dir="auto" className="wrap-anywhere">
        {href === undefined ? title : <AppLink href={href}>{title}</AppLink>}
      </p>
      {detail !== null &&
        (standNowhereElse.has(kind) ? (
          <UserMessageExpandableContent>
            <BotText text={detail} />
          </UserMessageExpandableContent>
        ) : (
          <Detail text={detail} />
        ))}
      <FileCards files={files.map(({ name, size, href: uri }) => ({ name, size, uri }))} />
      {children.length > 0 && (
        <ul className="ps-3">
          <EventRows rows={children} />
        </ul>
      )}
    </li>
  )
}

/** Kinds of events whose words can be read here only. */
const standNowhereElse: ReadonlySet<string> = new Set(["brief", "kivet_message"])

/** Long ones are read in the thread that they come from. */
const Detail = ({ text }: { readonly text: string }) => (
  <p dir="auto" className="line-clamp-3 text-ui-xs wrap-anywhere whitespace-pre-wrap text-subtle">
    {text}
  </p>
)

/**
 * Reasoning and tool calls return early, so what is left below is a thread that was started.
 */
function StepRow({ step }: { readonly step: WakeStep }) {
  const { copy } = useThreadHost()
  if (step.kind === "reasoning") {
    return (
      <li className="py-1 text-subtle">
        <BotText text={step.text} isDone={step.isDone} />
      </li>
    )
  }
  if (step.kind === "tool") return <ToolRow step={step} />
  // A failed start reads as done as well, and DidntWork adds after it that it failed.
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
  // A call to a connected app is named by app and tool. A search keeps its label even if it has a
  // connector.
  const { label, connector, search, app, reason } = step
  // The button needs both an app in the step and a host that can open one; with onOpenApp null it
  // is left out. The icon has an empty alt because the words beside it name the call.
  return (
    <li className="flex min-h-6.5 flex-wrap items-center gap-x-2 py-0.5">
      {connector?.iconUrl && <img src={connector.iconUrl} alt="" className="size-4 shrink-0" />}
      <span dir="auto" className="min-w-0 wrap-anywhere">
        {connector && !search ? connectorCallTitle(connector) : label}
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
  // Gives false for any other status, which React draws as nothing. The dot belongs to the mark,
  // so none is left behind a step that worked.
  return step.status === "failed" && <span className="text-danger"> · {t("step_failed")}</span>
}
