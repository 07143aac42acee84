/*
 * Keeps up to twenty threads in memory by account, bot and thread id, with the map's insertion
 * order serving as the order in which they were left.
 */
import { keepForAccount } from "../../../service/account-change/index.ts"
import type { ThreadHistoryPlace } from "../../procedures/index.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"
import { SAVED_MESSAGES } from "./threadRecord.ts"

const MAX_LEFT = 20

/** As they were left since the app has started, the last one last. Whoever comes back waits for no disk. */
const left = new Map<string, BotThreadStream>()
keepForAccount({ reset: () => left.clear() })

/**
 * As a JSON array the three parts can't run together: ["a","bc"] and ["ab","c"] stay different
 * keys.
 */
const keyOf = ({ account, botId, threadId }: ThreadHistoryPlace): string =>
  JSON.stringify([account, botId, threadId])

export const readLeftThread = (place: ThreadHistoryPlace): BotThreadStream | null =>
  left.get(keyOf(place)) ?? null

export function noteLeftThread(place: ThreadHistoryPlace, stream: BotThreadStream): void {
  const { session } = stream
  if (!session) return
  const key = keyOf(place)
  // Setting an existing key would keep its old place in the map. Deleting it first moves the
  // thread to the end, so one just left isn't dropped as the oldest.
  left.delete(key)
  const messages = session.messages.slice(-SAVED_MESSAGES)
  left.set(key, { ...stream, session: { ...session, messages } })
  // A call adds at most one entry, so removing the first key is enough to return to the limit.
  const [oldest] = left.keys()
  if (left.size > MAX_LEFT) left.delete(oldest!)
}
