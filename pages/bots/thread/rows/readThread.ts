import { isOskaItem, type ThreadItem } from "../items/ThreadItem.ts"
import { toSessionItems, type ThreadReading } from "../items/threadItems.ts"
import { withPending } from "../items/withPending.ts"
import type { OutboxMessage } from "../outbox/OutboxMessage.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"
import type { ThreadEntry } from "./Wake.ts"
import { toWakeItems } from "./wakeGroups.ts"
import { toThreadEntries } from "./wakes.ts"

export interface ReadThread {
  readonly blocks: readonly ThreadEntry[]
  /** What was handed over, and what was reported of it, in their order. */
  readonly work: readonly ThreadItem[]
}

/** The messages before the newest ones, as they were read. */
interface Head extends ReadThread {
  readonly stream: BotThreadStream
  readonly length: number
  readonly reading: ThreadReading
  /** The bot has done something about what woke it last. */
  readonly isAnswered: boolean
}

/** Of the newest messages so many are read again with each piece that comes. */
const TAIL_LENGTH = 40
const LONGEST_TAIL = 4 * TAIL_LENGTH

/** Reads a thread that grows at its end, of which all that lies further back stays the same. */
export function createThreadReader() {
  let head: Head | null = null
  return (
    stream: BotThreadStream,
    reading: ThreadReading,
    outbox: readonly OutboxMessage[],
    isWorking: boolean
  ): ReadThread => {
    const count = stream.session?.messages.length ?? 0
    if (count > LONGEST_TAIL && outbox.length === 0) {
      const isKnown: boolean =
        head !== null && count - head.length <= LONGEST_TAIL && isHeadOf(head, stream, reading)
      if (!head || !isKnown) head = readHead(stream, reading)
      const items = toSessionItems(withMessages(stream, head.length), reading)
      if (!isOneWake(head, items) && !hasRetries(head, items)) {
        const tail = toRead(items, isWorking)
        return { blocks: [...head.blocks, ...tail.blocks], work: [...head.work, ...tail.work] }
      }
    }
    return toRead(withPending(toSessionItems(stream, reading), outbox), isWorking)
  }
}

const toRead = (items: readonly ThreadItem[], isWorking: boolean): ReadThread => ({
  blocks: toThreadEntries(toWakeItems(items), isWorking),
  work: items.filter(({ kind }) => kind === "handoff" || kind === "result" || kind === "event")
})

function withMessages(stream: BotThreadStream, from: number, until?: number): BotThreadStream {
  const session = stream.session!
  return { ...stream, session: { ...session, messages: session.messages.slice(from, until) } }
}

function readHead(stream: BotThreadStream, reading: ThreadReading): Head {
  const { messages } = stream.session!
  const newest = messages.length - TAIL_LENGTH
  const length = 1 + messages.findLastIndex(({ role }, at) => at < newest && role === "assistant")
  const { session, ...told } = withMessages(stream, 0, length)
  // Whether a session goes on or has failed is told behind its last message.
  const items = toSessionItems({ ...told, session: { ...session!, status: "waiting" } }, reading)
  const last = items.at(-1)
  const isAnswered = last !== undefined && isOskaItem(last)
  return { ...toRead(items, false), stream, length, reading, isAnswered }
}

function isHeadOf(head: Head, stream: BotThreadStream, reading: ThreadReading): boolean {
  const [known, now] = [head.stream, stream]
  const [before, messages] = [known.session!.messages, now.session!.messages]
  if (
    head.reading !== reading ||
    known.botEvents !== now.botEvents ||
    known.skippedToolCalls.size !== now.skippedToolCalls.size
  ) {
    return false
  }
  for (let at = 0; at < head.length; at++) if (before[at] !== messages[at]) return false
  return true
}

/** What the bot goes on with belongs to the wake before it. */
const isOneWake = ({ isAnswered }: Head, [first]: readonly ThreadItem[]): boolean =>
  !isAnswered || first === undefined || isOskaItem(first)

/** A later hand-off under the same name changes what is said of the one before. */
const hasRetries = (head: Head, items: readonly ThreadItem[]): boolean =>
  head.work.some(
    (item) => item.kind === "handoff" && (item.status === "failed" || item.status === "skipped")
  ) && items.some(({ kind }) => kind === "handoff")
