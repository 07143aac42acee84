/*
 * Turns a bot's loosely typed events into rows of words that a thread can show. `toEventRow`
 * splits by the kind of record, and single events pass through `eventRow`, which words them and
 * adds the reason they have for the bot. Grouped records become a row with children. `rowReasons`
 * and `rowResults` later walk such a tree to collect what it meant. Fields are read through
 * readers with fallbacks, so an event with missing parts still gets a row.
 */
import type { BotEvent } from "#shared/records/bots/BotEvent.ts"
import type { WorkerOutcome } from "#shared/records/bots/threadEvents.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import { field, filesOf, kivetLink, list, refOf, text, type EventFile } from "./readers.ts"
import { reasonOf, typedEvent, typedWakeTag, type WakeReason } from "./typedViews.ts"

/** A line that tells what happened. */
export interface EventRow {
  readonly kind: string
  readonly title: string
  readonly detail: string | null
  readonly children?: readonly EventRow[]
  readonly files?: readonly EventFile[]
  /** The page of the bot that has written it. */
  readonly href?: string
  /** What it means for the bot, where that is known. */
  readonly reason?: WakeReason
}

const row = (kind: string, title: string, detail: string | null = null): EventRow => ({
  kind,
  title,
  detail
})

/** Names of bots, by their ids: an event may know the id alone. */
type ChonkNames = ReadonlyMap<string, string>

export function toEventRow(
  { kind, data }: BotEvent,
  chonkNames: ChonkNames,
  copy: ThreadCopy
): EventRow {
  switch (kind) {
    case "event":
      return eventRow(data["event"], chonkNames, copy)
    case "since_last_wake": {
      const events = list(data["events"])
      const children = events.map((entry) => eventRow(field(entry, "event"), chonkNames, copy))
      // The count in the title and the children come from the same list, so they agree.
      return { ...row(kind, copy.event.sinceLastWake(events.length)), children }
    }
    case "bot_state":
      return row(kind, copy.event.botState)
    case "wake_tags": {
      const tags = list(data["tags"])
      const [only, ...others] = tags.map((tag) => wakeTagRow(tag, copy))
      // A single tag stands as its own row, without a group around it. Two or more get a title
      // with their number, and an empty list gives that title with 0 and no children.
      if (only && others.length === 0) return only
      return {
        ...row(kind, copy.event.wakes(tags.length)),
        children: only ? [only, ...others] : []
      }
    }
    default:
      // A kind without a wording shows its raw name, so it stays visible in the thread.
      return row(kind, kind)
  }
}

function eventRow(event: unknown, chonkNames: ChonkNames, copy: ThreadCopy): EventRow {
  const type = text(field(event, "type")) ?? "event"
  // The reason is read from the typed view of the event, apart from its wording. It is added only
  // when there is one, so most code can test for the field's presence.
  const reason = reasonOf(typedEvent(event, copy))
  return { ...wordedRow(type, event, chonkNames, copy), ...(reason && { reason }) }
}

function wordedRow(
  type: string,
  event: unknown,
  chonkNames: ChonkNames,
  copy: ThreadCopy
): EventRow {
  const named = text(field(event, "name")) ?? ""
  switch (type) {
    case "schedule_fired":
      return row(type, copy.event.routine(named))
    case "trigger_fired":
      return row(type, copy.event.trigger(named))
    case "worker_result": {
      // The worker's reference supplies the title; when it can't be read, the title is empty and
      // the row remains.
      const title = refOf(field(event, "worker"), copy)?.title ?? ""
      // A result that carries no outcome counts as "done".
      const outcome = (text(field(event, "outcome")) ?? "done") as WorkerOutcome
      return row(type, copy.event.result(title, outcome), text(field(event, "report")))
    }
    case "brief":
      return row(type, copy.event.brief, text(field(event, "text")))
    case "connection_changed":
      // Only a literal true counts as connected; a missing or odd value reads as disconnected.
      return row(
        type,
        copy.event.connection(text(field(event, "app")) ?? "", field(event, "isConnected") === true)
      )
    case "inbox_answered":
      return row(type, copy.event.answered, text(field(event, "question")))
    case "kivet_message": {
      const { botId, name, href } = kivetLink(
        text(field(event, "from")) ?? "",
        text(field(event, "name")),
        field(event, "expectsReply") === true
      )
      const files = filesOf(field(event, "content"), copy)
      // The name that comes with the message wins, then the one known for the id, and null lets
      // the copy word a message without a sender's name.
      const title = copy.event.message(name ?? chonkNames.get(botId) ?? null)
      const told = { ...row(type, title, text(field(event, "text"))), href }
      // `files` is set only when there are some, while `href` is on each message row.
      return files.length === 0 ? told : { ...told, files }
    }
    case "app_used":
      return row(type, copy.event.appUsed(text(field(event, "title")) ?? ""))
    case "local_tool":
      return localToolRow(
        type,
        text(field(event, "server")),
        text(field(event, "tool")),
        text(field(event, "outcome")),
        field(event, "isError") === true,
        copy
      )
    default:
      return row(type, type)
  }
}

/**
 * Rows made here carry no `reason`, unlike those from `eventRow`, so `rowReasons` finds nothing in
 * them. An answer shows the question it belongs to rather than the tag's raw content.
 */
export function wakeTagRow(tag: unknown, copy: ThreadCopy): EventRow {
  const name = text(field(tag, "tag")) ?? "wake"
  const typed = typedWakeTag(tag, copy)
  if (typed?.kind === "answer") return row(name, copy.event.answered, typed.question)
  return row(name, name, text(field(tag, "content")))
}

/** What a tool on the user's computer came to. */
export function localToolRow(
  kind: string,
  server: string | null,
  tool: string | null,
  outcome: string | null,
  isError: boolean,
  copy: ThreadCopy
): EventRow {
  const title = copy.event.localTool(server ?? "?", tool ?? "?")
  // "ok" says that the tool ran, and `isError` that it reported an error itself. With another
  // outcome, null included, `isError` plays no part and the outcome alone chooses the words.
  if (outcome === "ok" && isError) return row(kind, title, copy.event.localToolRanWithAnError)
  return row(kind, title, copy.event.localToolEnded(outcome))
}

/**
 * Goes depth first: a row's own reason, then those of its children in their order. A "since last
 * wake" row has none itself and yields just those of its events.
 */
export const rowReasons = ({ reason, children = [] }: EventRow): readonly WakeReason[] => [
  ...(reason ? [reason] : []),
  ...children.flatMap(rowReasons)
]

/**
 * Keeps the results among the reasons, in the same order and with repeated handles left in.
 */
export const rowResults = (
  row: EventRow
): readonly { readonly handle: string; readonly outcome: WorkerOutcome }[] =>
  rowReasons(row).flatMap((reason) =>
    reason.kind === "result" ? [{ handle: reason.handle, outcome: reason.outcome }] : []
  )
