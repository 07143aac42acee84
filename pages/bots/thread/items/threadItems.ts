/*
 * Turns a thread's messages into the flat list of items that the page draws. User messages give
 * events and the user's own words; assistant messages give reasoning, tool calls, a reply and an
 * error; other roles give nothing. The items of a message are cached by the message object, so
 * messages, events and the reading must be replaced, not mutated, when they change. Hand-offs that
 * failed and later began are marked afterwards over the joined list, and a failed session adds one
 * last item.
 */
import type { BotEvent, BotEvents } from "#shared/records/bots/BotEvent.ts"
import { botTools } from "#shared/records/bots/botTools.ts"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"
import { getTurnFailureNotice } from "../../../coding/thread/index.ts"
import { NO_APP_TOOLS, toolAppOf } from "../apps/appTools.ts"
import { toEventRow } from "../events/eventRows.ts"
import { typedView } from "../events/typedViews.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import {
  USER_KEY,
  type HandOffItem,
  type OskaItem,
  type ThreadItem,
  type ToolItem,
  type TurnFailure
} from "./ThreadItem.ts"
import { botToolNameOf, isReadCall, toToolCall, type KnownNames } from "./toolLabels.ts"
import {
  connectorOf,
  hiredChonkOf,
  madeInboxItemOf,
  startedThreadOf,
  unifiedSearchOf,
  writtenDocumentsOf,
  type ToolCall
} from "./toolResults.ts"
import { userFilesOf, userNotesOf } from "./userWords.ts"

/**
 * Compared by identity in the cache below: passing a newly built object each time would make every
 * message be read again.
 */
export interface ThreadReading extends KnownNames {
  readonly appTools: typeof NO_APP_TOOLS
  readonly copy: ThreadCopy
}

/** A thread, told thing by thing. */
export function toSessionItems(
  { session, botEvents, skippedToolCalls }: BotThreadStream,
  reading: ThreadReading
): readonly ThreadItem[] {
  if (!session) return []
  const items = toThreadItems(session.messages, botEvents, skippedToolCalls, reading)
  const failed = sessionFailure(session)
  return failed ? [...items, failed] : items
}

function sessionFailure({
  status,
  failureCode,
  failureReason
}: CodeSessionState): ThreadItem | null {
  if ((status as string) !== "failed") return null
  return {
    kind: "session_failed",
    id: "session_failed",
    code: failureCode ?? null,
    reason: failureReason ?? null
  }
}

/**
 * Retries are marked after the messages are joined, because the call that made a hand-off good may
 * stand in a later message than the one that failed.
 */
export const toThreadItems = (
  messages: readonly CodeSessionMessage[],
  botEvents: BotEvents,
  skippedToolCalls: ReadonlySet<string>,
  reading: ThreadReading
): readonly ThreadItem[] =>
  withRetries(
    messages.flatMap((message) =>
      itemsOfMessage(message, botEvents[message.idempotencyKey ?? ""], skippedToolCalls, reading)
    )
  )

/**
 * What a cached list was made from, next to the list itself. A change in one of the first three
 * makes itemsOfMessage read the message again.
 */
interface ReadMessage {
  readonly reading: ThreadReading
  readonly events: readonly BotEvent[] | undefined
  readonly skipped: number
  readonly items: readonly ThreadItem[]
}

/** Each piece of an answer comes with all messages before it: they are read once. */
const readMessages = new WeakMap<CodeSessionMessage, ReadMessage>()

function itemsOfMessage(
  message: CodeSessionMessage,
  events: readonly BotEvent[] | undefined,
  skippedToolCalls: ReadonlySet<string>,
  reading: ThreadReading
): readonly ThreadItem[] {
  const { role, contentChunks } = message
  // The bot takes none of them back.
  const skipped =
    skippedToolCalls.size === 0
      ? 0
      : contentChunks.filter(
          (chunk) => chunk.type === "tool_call" && skippedToolCalls.has(chunk.id)
        ).length
  const known = readMessages.get(message)
  // The skipped calls are compared by their number within this message, so a new Set with the same
  // calls keeps the cache. Once one more of its calls is skipped, the number goes from 0 to 1 and
  // the message is read again. This holds as long as skipped calls stay skipped: swapping one for
  // another would leave the number the same.
  if (known?.reading === reading && known.events === events && known.skipped === skipped) {
    return known.items
  }
  const items =
    role === "assistant"
      ? itemsOfAnswer(message, skippedToolCalls, reading)
      : role === "user"
        ? itemsOfQuestion(message, events ?? [], reading)
        : []
  // The events are stored as they came, undefined included. Storing the empty list that stands in
  // for them would make the next comparison fail, as that list is new each time.
  readMessages.set(message, { reading, events, skipped, items })
  return items
}

/** What didn't begin at first, and did under the same name later. */
function withRetries(items: readonly ThreadItem[]): readonly ThreadItem[] {
  const begun = new Set<string>()
  let marked: ThreadItem[] | null = null
  // Runs from the last item to the first, so begun holds the handles that start later in the
  // thread. If "prices" fails at 0 and is done at 3, the loop meets 3 first and then marks 0. A
  // failure after the last start stays failed. The entries keep their original positions through
  // the reversal.
  for (const [at, item] of [...items.entries()].toReversed()) {
    if (item.kind !== "handoff") continue
    const { handle, status } = item
    // A running hand-off counts as begun. Should it fail in the end, the earlier failure shows as
    // failed again.
    if (status === "running" || status === "done") begun.add(handle)
    else if (begun.has(handle)) {
      // The list is copied at the first mark; with nothing to mark, the one passed in is returned.
      marked ??= [...items]
      marked[at] = asRetried(item)
    }
  }
  return marked ?? items
}

/** The same one each time: what draws it compares. */
const retriedItems = new WeakMap<HandOffItem, HandOffItem>()

/**
 * Makes a changed copy and leaves the original alone, since that one sits in the cached list of
 * its message. While the message stays cached, its item is the same object and leads to the same
 * copy here.
 */
function asRetried(item: HandOffItem): HandOffItem {
  const retried = retriedItems.get(item) ?? { ...item, status: "retried" }
  retriedItems.set(item, retried)
  return retried
}

function timeOf({ createdAt = "" }: CodeSessionMessage): number | null {
  // An absent or unreadable date parses to NaN, which would spoil later arithmetic, so it becomes
  // null.
  const at = Date.parse(createdAt)
  return Number.isNaN(at) ? null : at
}

function itemsOfQuestion(
  message: CodeSessionMessage,
  events: readonly BotEvent[],
  reading: ThreadReading
): readonly ThreadItem[] {
  const { id, idempotencyKey = "" } = message
  const at = timeOf(message)
  const text = textOf(message)
  // The first event with notes supplies them, whereas files are gathered from all events.
  const notes = events.map(userNotesOf).find((found) => found !== null) ?? null
  const files = events.flatMap((event) => userFilesOf(event) ?? [])
  // Events that were already used as notes or files are left out, so they don't appear a second
  // time as items of their own.
  const told = events.filter((event) => !userNotesOf(event) && !userFilesOf(event))
  // A message that carries nothing but told events gives no user item.
  const isUsers = text !== "" || notes !== null || files.length > 0
  const sessionKey = idempotencyKey.startsWith(USER_KEY) ? idempotencyKey : null
  // Events come before the user's words. Their ids join the message's key with their position
  // among the told ones, such as "event-2/0".
  return [
    ...told.map((payload, index) =>
      itemOfEvent(payload, `${idempotencyKey || id}/${index}`, at, reading)
    ),
    ...(isUsers ? [{ kind: "user", id, at, sessionKey, text, notes, files } as const] : [])
  ]
}

function itemOfEvent(
  payload: BotEvent,
  id: string,
  at: number | null,
  { chonkNames, copy }: ThreadReading
): ThreadItem {
  // An event without a typed view is still shown, as a generic row that keeps its payload.
  const typed = typedView(payload, copy)
  if (typed) return { ...typed, id, at }
  return { kind: "event", id, at, row: toEventRow(payload, chonkNames, copy), payload }
}

function itemsOfAnswer(
  message: CodeSessionMessage,
  skippedToolCalls: ReadonlySet<string>,
  reading: ThreadReading
): readonly OskaItem[] {
  const { id, status, contentChunks, turnError } = message
  const at = timeOf(message)
  const isStreaming = status === "generating"
  const reasoning = reasoningOf(message)
  const text = textOf(message)
  const calls = contentChunks.filter((chunk) => chunk.type === "tool_call")
  // The order is fixed, wherever the chunks stood in the message: reasoning, calls, one reply with
  // the joined text, then the error. While the message is being generated, the reply is there even
  // with no text yet; a finished message with calls alone has none.
  return [
    ...(reasoning
      ? [
          {
            kind: "reasoning",
            id: `${id}/reasoning`,
            at,
            isDone: !isStreaming,
            ...reasoning
          } as const
        ]
      : []),
    ...calls.flatMap(
      (chunk) => itemOfCall(chunk, at, skippedToolCalls.has(chunk.id), reading) ?? []
    ),
    ...(text !== "" || isStreaming ? [{ kind: "reply", id, at, text, isStreaming } as const] : []),
    ...(turnError
      ? [
          {
            kind: "turn_error",
            id: `${id}/error`,
            at,
            failure: toTurnFailure(turnError.code, turnError.message)
          } as const
        ]
      : [])
  ]
}

function itemOfCall(
  chunk: ToolCall,
  messageAt: number | null,
  isSkipped: boolean,
  reading: ThreadReading
): ToolItem | HandOffItem | null {
  const { id, name, isDone, success, startTime } = chunk
  const at = startTime ?? messageAt
  const input = parseToolCallArguments(chunk.publicArguments)
  // Just an explicit false counts as failed. A finished call that says nothing of its success is
  // done.
  const status = isDone ? (success === false ? "failed" : "done") : "running"
  // Comes before the check for skipped calls, because a skipped hand-off is still shown, with that
  // status, while other skipped calls are left out.
  if (botToolNameOf(name) === botTools.startThread) {
    const threadId = startedThreadOf(chunk)
    // An argument that isn't a string reads as empty, and an empty title then gives way to the
    // handle.
    const [title, handle] = [input["title"], input["handle"]].map((value) =>
      typeof value === "string" ? value : ""
    )
    return {
      kind: "handoff",
      id,
      at,
      handle: handle!,
      title: title! || handle!,
      status: isSkipped ? "skipped" : status,
      ...(threadId !== null && { threadId })
    }
  }
  if (isSkipped) return null
  const connector = connectorOf(chunk)
  const search = unifiedSearchOf(chunk, input)
  const app = toolAppOf(chunk, reading.appTools)
  const target = targetOf(input)
  return {
    kind: "tool",
    id,
    at,
    name,
    status,
    ...toToolCall(chunk, input, status, reading, reading.copy),
    ...(target !== null && { target }),
    ...(botToolNameOf(name) === botTools.useBrowser && { browser: { site: siteOf(input["url"]) } }),
    ...(search && { search }),
    ...(connector && { connector }),
    ...(app && { app }),
    writtenPaths: writtenDocumentsOf(chunk, input),
    inboxItemId: madeInboxItemOf(chunk),
    hired: name === botTools.hireKivet ? hiredChonkOf(chunk, input) : null,
    isRead: isReadCall(chunk)
  }
}

const targetKeys = ["handle", "thread", "session", "path", "url", "to", "channel"]

/** `key=value`, as JSON has the value. */
function targetOf(input: Readonly<Record<string, unknown>>): string | null {
  // The order of targetKeys decides. With the path "a.md" and the handle "prices" the result is
  // handle="prices".
  const key = targetKeys.find((name) => typeof input[name] === "string")
  return key === undefined ? null : `${key}=${JSON.stringify(input[key])}`
}

/**
 * An address without a host, such as "about:blank", has an empty one, which the last step turns
 * into null.
 */
const siteOf = (url: unknown): string | null =>
  (typeof url === "string" ? URL.parse(url)?.host : null) || null

/** What a message says, a paragraph for each stretch between other things. */
export function textOf({ contentChunks }: Pick<CodeSessionMessage, "contentChunks">): string {
  // Text chunks are appended to the last segment, and anything else, reasoning included, opens a
  // new one. "Hel", "lo", a tool call and " there " become "Hello" and "there" with an empty line
  // between them. Empty segments, as from two calls in a row, are dropped.
  const segments = [""]
  for (const chunk of contentChunks) {
    if (chunk.type !== "text" || isReasoning(chunk)) segments.push("")
    else segments.push(segments.pop()! + chunk.text)
  }
  return segments
    .map((segment) => segment.trim())
    .filter((segment) => segment !== "")
    .join("\n\n")
}

const isReasoning = ({ _context }: ChunkOf<"text">): boolean => _context?.type === "reasoning"

export function reasoningOf({ contentChunks }: Pick<CodeSessionMessage, "contentChunks">): {
  readonly text: string
  readonly durationMs: number | null
} | null {
  const chunks = contentChunks.filter((chunk) => chunk.type === "text").filter(isReasoning)
  const text = chunks
    .map((chunk) => chunk.text)
    .join("")
    .trim()
  if (text === "") return null
  // Missing ends stay in this list as undefined, while missing starts are dropped from theirs. So
  // one known start is enough, but each chunk must have ended.
  const ends = chunks.map(({ _context }) => _context?.endTime)
  const starts = chunks.flatMap(({ _context }) => _context?.startTime ?? [])
  const isTimed = starts.length > 0 && ends.every((end) => end !== undefined)
  // Measured from the earliest start to the latest end, pauses included: 1000 to 3000 and 3500 to
  // 5000 give 4000. The -1 stands for unknown, and a negative span is turned into null along with
  // it; zero stays zero.
  const durationMs = isTimed ? Math.max(...ends) - Math.min(...starts) : -1
  return { text, durationMs: durationMs < 0 ? null : durationMs }
}

/** These say by themselves what is to be done. */
const WORDED_TURN_FAILURES: ReadonlySet<string> = new Set([
  "rate_limited",
  "quota_exceeded",
  "context_window_exceeded",
  "model_unavailable"
])

/**
 * A failure is worded when the notice explains it and its code is in the set above. Otherwise the
 * notice's kind and detail are passed on, and a code of mere spaces becomes null.
 */
export function toTurnFailure(code: string | null, message: string): TurnFailure {
  const { explainsFailure, kind, detail = null } = getTurnFailureNotice(code, message)
  if (explainsFailure && code !== null && WORDED_TURN_FAILURES.has(code)) {
    return { kind: "worded", code }
  }
  return { kind: "vague", about: kind, detail, code: code?.trim() ? code : null }
}
