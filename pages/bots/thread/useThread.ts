import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from "react"
import { MAX_USER_MESSAGE_FILE_BYTES, type UserNote } from "#shared/records/bots/userMessages.ts"
import { subscribePerFrame } from "../../coding/session/index.ts"
import { keepForAccount } from "../../service/account-change/index.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import {
  createThrottle,
  readThreadHistory,
  saveThreadHistory,
  threadHistoryPlace,
  useDadiVudClient,
  type BotRefusal,
  type ThreadHistoryPlace
} from "../procedures/index.ts"
import { noteLeftThread, readLeftThread } from "./history/leftThreads.ts"
import { readHistory, toThreadRecord } from "./history/threadRecord.ts"
import { USER_KEY } from "./items/ThreadItem.ts"
import { outboxOf, takeWrittenTo } from "./outbox/botOutboxes.ts"
import type { OutboxFile, OutboxMessage } from "./outbox/OutboxMessage.ts"
import type { BotThreadStream } from "./stream/BotThreadStream.ts"
import { nextOlderRequest, withEarlierHistory } from "./stream/earlierHistory.ts"
import { withOlderPage, type KnownThread } from "./stream/KnownThread.ts"
import { ThreadFollower } from "./stream/ThreadFollower.ts"
import { useSameList } from "./useSameList.ts"

const THREAD_PAGE_MESSAGES = 60
const SAVE_AFTER_MS = 2000

const WRITTEN_ELSEWHERE: string = "elsewhere"

/** The files of a message weigh more than a bot takes. */
export class MessageRefusedError extends Error {}

export type OutboxAction = "try_now" | "try_again" | "edit" | "discard"

export interface OlderMessages {
  readonly status: "none" | "idle" | "loading" | "failed"
  readonly load: () => void
}

export interface OpenThread {
  /** What the thread has said, as far back as it was read. Null while nothing of it is known. */
  readonly stream: BotThreadStream | null
  /** An earlier visit has left it: the thread itself has yet to come. */
  readonly isSaved: boolean
  readonly refusal: BotRefusal | null
  readonly older: OlderMessages
  /** What the thread doesn't show yet. */
  readonly outbox: readonly OutboxMessage[]
  /** Of the last message that was written here, or on the way here. */
  readonly sentKey: string | null
  /** Gives the message's key; null when there is nothing to send. */
  readonly send: (
    text: string,
    files?: readonly OutboxFile[],
    notes?: readonly UserNote[]
  ) => Promise<string | null>
  readonly onOutboxAction: (key: string, action: OutboxAction) => void
}

interface UseThreadOptions {
  readonly botId: string
  readonly threadId: string
  readonly title: string
  /** The one in which the bot speaks with its user. */
  readonly isOwn: boolean
  /** Puts a message that didn't go back into the composer. False when there is none. */
  readonly restore: (message: OutboxMessage) => boolean
}

/** One open thread of a bot: what it says, and what its user tells it. */
export function useThread({
  botId,
  threadId,
  title,
  isOwn,
  restore
}: UseThreadOptions): OpenThread {
  const { session: account } = useAuthenticatedSession()
  const client = useDadiVudClient()
  const follower = useMemo(
    () => new ThreadFollower({ botId, threadId }, client),
    [botId, threadId, client]
  )
  useEffect(() => follower.follow(), [follower])
  const subscribe = useMemo(() => subscribePerFrame(follower.subscribe), [follower])
  const followed = useSyncExternalStore(subscribe, follower.getSnapshot)
  const { stream: live, earlier, refusal } = followed
  const place = useMemo(
    () => threadHistoryPlace(account, botId, threadId),
    [account, botId, threadId]
  )
  const known = useMemo(() => withEarlierHistory(live, earlier), [live, earlier])
  const saved = useSavedStream(place, title, known)
  const older = useOlderMessages({ botId, threadId, follower, known: followed })

  const box = useMemo(
    () => outboxOf(account, botId, isOwn ? null : threadId),
    [account, botId, threadId, isOwn]
  )
  useEffect(() => box.setThreadId(threadId), [box, threadId])
  const messages = useSyncExternalStore(box.subscribe, box.getSnapshot)
  const stream = live.session ? known : saved
  const shownKeys = useSameList(useMemo(() => ownKeysOf(stream), [stream]))
  const shown = useMemo(() => new Set(shownKeys), [shownKeys])
  const count = shownKeys.length
  useEffect(() => box.noteShown(shown), [box, shown])
  const outbox = useMemo(() => messages.filter(({ key }) => !shown.has(key)), [messages, shown])

  const [sentKey, setSentKey] = useState(() =>
    isOwn && takeWrittenTo(botId) ? WRITTEN_ELSEWHERE : null
  )
  const send = useCallback<OpenThread["send"]>(
    async (text, files = [], notes = []) => {
      if (text === "" && files.length === 0 && notes.length === 0) return null
      const weight = files.reduce((sum, { size }) => sum + size, 0)
      if (weight > MAX_USER_MESSAGE_FILE_BYTES) {
        throw new MessageRefusedError("The message's files weigh over 20 MB together.")
      }
      const key = crypto.randomUUID()
      setSentKey(key)
      // Its words leave the composer and come here in the same moment, on the disk too.
      void box.send({ key, text, content: files, notes, sentAt: Date.now(), shownBefore: count })
      return key
    },
    [box, count]
  )
  const onOutboxAction = useCallback<OpenThread["onOutboxAction"]>(
    (key, action) => {
      if (action === "try_now") box.tryNow()
      if (action === "try_again") {
        box.tryAgain(key, { shownBefore: count, newKey: crypto.randomUUID() })
      }
      const message = box.getSnapshot().find((entry) => entry.key === key)
      const isBack = action === "edit" && message !== undefined && restore(message)
      if (isBack || action === "discard") box.discard(key)
    },
    [box, count, restore]
  )
  return {
    stream,
    isSaved: live.session === null && saved !== null,
    refusal,
    older,
    outbox,
    sentKey,
    send,
    onOutboxAction
  }
}

/** One for each thread: what waits for one must not be lost to the next. */
const useThrottle = (place: ThreadHistoryPlace) => {
  const [known, setKnown] = useState(() => ({ place, throttle: createThrottle(SAVE_AFTER_MS) }))
  if (known.place === place) return known.throttle
  const throttle = createThrottle(SAVE_AFTER_MS)
  setKnown({ place, throttle })
  return throttle
}

/** What an earlier visit has left. What comes now is kept for the next one. */
function useSavedStream(
  place: ThreadHistoryPlace,
  title: string,
  live: BotThreadStream
): BotThreadStream | null {
  const [saved, setSaved] = useState<{
    readonly place: ThreadHistoryPlace
    readonly stream: BotThreadStream | null
  } | null>(null)
  const left = useMemo(() => readLeftThread(place), [place])
  useEffect(() => {
    if (left) return undefined
    let isCurrent = true
    const read = async (): Promise<void> => {
      const stream = readHistory(await readThreadHistory(place))?.stream ?? null
      if (isCurrent) setSaved({ place, stream })
    }
    // Without it the page waits for the thread itself.
    read().catch(() => {})
    return () => {
      isCurrent = false
    }
  }, [place, left])

  const throttle = useThrottle(place)
  useEffect(() => {
    // Put off until the next account is there, it would bring back what this one has left.
    const forget = keepForAccount({ stop: throttle.drop })
    return () => {
      throttle.flush()
      forget()
    }
  }, [throttle])
  useEffect(() => {
    if (!live.session) return
    throttle.schedule(() => {
      noteLeftThread(place, live)
      const record = toThreadRecord(title, live)
      if (record !== null) saveThreadHistory(place, record).catch(() => {})
    })
  }, [throttle, place, title, live])
  return left ?? (saved?.place === place ? saved.stream : null)
}

interface OlderMessagesOptions {
  readonly botId: string
  readonly threadId: string
  readonly follower: ThreadFollower
  readonly known: KnownThread
}

function useOlderMessages({
  botId,
  threadId,
  follower,
  known: { stream, earlier }
}: OlderMessagesOptions): OlderMessages {
  const client = useDadiVudClient()
  const [state, setState] = useState<{
    readonly follower: ThreadFollower
    readonly status: "idle" | "loading" | "failed"
  }>({ follower, status: "idle" })
  const status = state.follower === follower ? state.status : "idle"
  const request = nextOlderRequest(stream, earlier)
  const load = async (): Promise<void> => {
    if (!request || status === "loading") return
    setState({ follower, status: "loading" })
    try {
      const page = await client.sessions.olderMessages.query({
        botId,
        threadId,
        ...request,
        limit: THREAD_PAGE_MESSAGES
      })
      follower.change((known) => withOlderPage(known, request, page))
      setState({ follower, status: "idle" })
    } catch {
      setState({ follower, status: "failed" })
    }
  }
  return { status: request ? status : "none", load: () => void load() }
}

/** The user's own messages that a thread shows, by the keys under which they were sent. */
function ownKeysOf(stream: BotThreadStream | null): readonly string[] {
  const keys: string[] = []
  for (const { role, idempotencyKey } of stream?.session?.messages ?? []) {
    if (role === "user" && idempotencyKey?.startsWith(USER_KEY)) {
      keys.push(idempotencyKey.slice(USER_KEY.length))
    }
  }
  return keys
}
