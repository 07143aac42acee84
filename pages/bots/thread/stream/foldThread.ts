import type {
  OlderMessagesPage,
  ThreadPatchBatch,
  ThreadReplay
} from "#shared/service/bots/threads.ts"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"
import { applySessionStatePatches } from "../../../coding/session/index.ts"
import type { BotThreadStream } from "./BotThreadStream.ts"
import { rebasePatches } from "./rebasePatches.ts"

export const isReplay = (batch: ThreadReplay | ThreadPatchBatch): batch is ThreadReplay =>
  "firstIndex" in batch

/** Throws when the batch speaks of something that isn't here: only a replay helps then. */
export function foldThreadBatch(
  stream: BotThreadStream,
  batch: ThreadReplay | ThreadPatchBatch
): BotThreadStream {
  if (isReplay(batch)) return foldReplay(stream, batch)
  const { firstIndex, patches } = rebasePatches(stream.firstIndex, batch.patches)
  return {
    ...stream,
    session:
      patches.length === 0 ? stream.session : applySessionStatePatches(stream.session, patches),
    firstIndex,
    botEvents: joinEvents(stream.botEvents, batch.botEvents),
    skippedToolCalls: joinCalls(stream.skippedToolCalls, batch.skippedToolCalls)
  }
}

export const foldReplay = (stream: BotThreadStream, replay: ThreadReplay): BotThreadStream =>
  joinReplayed(stream, readReplay(replay))

/** A thread as its replay alone tells it. */
export const readReplay = ({
  firstIndex,
  patches,
  botEvents,
  skippedToolCalls,
  previousSessionId = null
}: ThreadReplay): BotThreadStream => ({
  session: applySessionStatePatches<CodeSessionState>(null, patches),
  firstIndex,
  botEvents,
  skippedToolCalls: new Set(skippedToolCalls),
  previousSessionId: firstIndex === 0 ? previousSessionId : null
})

/** What was read further back stays, if the session is still the same and nothing is missing between. */
export function joinReplayed(stream: BotThreadStream, fresh: BotThreadStream): BotThreadStream {
  const { session } = fresh
  const before = messagesBefore(stream, fresh.firstIndex)
  const isSame = isOfOneSession(stream.session?.messages, session?.messages)
  if (!session || before.length === 0 || !isSame) return fresh
  return {
    ...stream,
    session: { ...session, messages: [...before, ...session.messages] },
    botEvents: joinEvents(stream.botEvents, fresh.botEvents),
    skippedToolCalls: joinCalls(stream.skippedToolCalls, fresh.skippedToolCalls)
  }
}

/** None when they don't reach so far. */
export function messagesBefore(
  { session, firstIndex }: BotThreadStream,
  index: number
): readonly CodeSessionMessage[] {
  const [messages, count] = [session?.messages ?? [], index - firstIndex]
  return count > 0 && count <= messages.length ? messages.slice(0, count) : []
}

/** Leaves the stream as it is when the page has come too late: what is here begins elsewhere now. */
export function prependOlderMessages(
  stream: BotThreadStream,
  page: OlderMessagesPage
): BotThreadStream {
  const { session } = stream
  if (!session || !isOfOneSession(session.messages, [{ sessionId: page.sessionId }])) return stream
  if (page.firstIndex + page.messages.length < stream.firstIndex) return stream
  const older = page.messages.slice(0, Math.max(0, stream.firstIndex - page.firstIndex))
  return {
    session: { ...session, messages: [...older, ...session.messages] },
    firstIndex: Math.min(stream.firstIndex, page.firstIndex),
    botEvents: joinEvents(page.botEvents, stream.botEvents),
    skippedToolCalls: joinCalls(stream.skippedToolCalls, page.skippedToolCalls),
    previousSessionId: page.firstIndex === 0 ? page.previousSessionId : null
  }
}

/** Without any message there is nothing to mix up. */
const isOfOneSession = (
  some: readonly Pick<CodeSessionMessage, "sessionId">[] = [],
  others: readonly Pick<CodeSessionMessage, "sessionId">[] = []
): boolean => {
  const [one, other] = [some.at(-1), others[0]]
  return !one || !other || one.sessionId === other.sessionId
}

/** The second ones win. The same object as long as nothing comes. */
export const joinEvents = (
  events: BotThreadStream["botEvents"],
  more: BotThreadStream["botEvents"]
): BotThreadStream["botEvents"] =>
  Object.keys(more).length === 0
    ? events
    : Object.keys(events).length === 0
      ? more
      : joinOnce(events, more)

type Events = BotThreadStream["botEvents"]
const joined = new WeakMap<Events, { readonly more: Events; readonly all: Events }>()

/** The same object each time: with each piece of an answer comes all that was read further back. */
function joinOnce(events: Events, more: Events): Events {
  const known = joined.get(events)
  if (known?.more === more) return known.all
  const all = { ...events, ...more }
  joined.set(events, { more, all })
  return all
}

export const joinCalls = (
  calls: ReadonlySet<string>,
  more: Iterable<string>
): ReadonlySet<string> => {
  const added = [...more].filter((id) => !calls.has(id))
  return added.length === 0 ? calls : new Set([...calls, ...added])
}
