import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { isOptimisticMessage, isTerminalSessionStatus } from "../session-records/index.ts"
import type { SessionMessage } from "../session-records/index.ts"

/** A message from this page whose answer has not begun. */
export interface AwaitingResponseEntry {
  /** The message's idempotency key. */
  readonly key: string
  /** When the service first told of the message, in milliseconds since the epoch. */
  readonly echoedAtMs: number | null
}

type Status = CodeSessionState["status"] | null

/** The agent begins sooner than this, or does not answer the message at all. */
export const AWAITING_RESPONSE_AFTER_ECHO_TIMEOUT_MS = 10_000

/** Between the moment when a message has arrived and the one when the session says that it works. */
export function markAwaitingResponseUserMessage(
  messages: readonly SessionMessage[],
  status: Status,
  awaitingResponseEntries: readonly AwaitingResponseEntry[]
): readonly SessionMessage[] {
  if (awaitingResponseEntries.length === 0) return messages
  if (status === "starting" || status === "running" || isTerminalSessionStatus(status)) {
    return messages
  }
  const place = messages.findLastIndex(({ role }) => role === "user" || role === "assistant")
  const last = messages[place]
  const isAwaited =
    last?.role === "user" &&
    !isOptimisticMessage(last) &&
    awaitingResponseEntries.some(({ key }) => key === last.idempotencyKey)
  return isAwaited ? messages.with(place, { ...last, awaitingResponse: true }) : messages
}

/** Notes which messages the service has told of, and forgets those that wait no longer. */
export function reconcileAwaitingResponses(
  entries: readonly AwaitingResponseEntry[],
  { messages, status }: { readonly messages: readonly SessionMessage[]; readonly status: Status },
  now: number
): readonly AwaitingResponseEntry[] {
  if (entries.length === 0) return entries
  const turns = new Map(
    messages.flatMap((message) =>
      message.role === "user" && !isOptimisticMessage(message)
        ? [[message.idempotencyKey, message.turn]]
        : []
    )
  )
  const answered = new Set(
    messages.flatMap(({ role, turn }) => (role === "assistant" ? [turn] : []))
  )
  const next = entries.flatMap((entry) => {
    const turn = turns.get(entry.key)
    if (turn === undefined) return entry
    const echoedAtMs = entry.echoedAtMs ?? now
    const isOver =
      answered.has(turn) ||
      isTerminalSessionStatus(status) ||
      now >= echoedAtMs + AWAITING_RESPONSE_AFTER_ECHO_TIMEOUT_MS
    if (isOver) return []
    return entry.echoedAtMs === null ? { ...entry, echoedAtMs } : entry
  })
  const isSame = next.length === entries.length && next.every((entry, i) => entry === entries[i])
  return isSame ? entries : next
}

/** When the first of them has waited long enough. None has to be looked at before the service tells of it. */
export function getNextExpiryMs(entries: readonly AwaitingResponseEntry[]): number | null {
  const echoed = entries.flatMap(({ echoedAtMs }) => echoedAtMs ?? [])
  return echoed.length === 0 ? null : Math.min(...echoed) + AWAITING_RESPONSE_AFTER_ECHO_TIMEOUT_MS
}
