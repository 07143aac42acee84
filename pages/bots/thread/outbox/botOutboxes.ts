import { keepForAccount } from "../../../service/account-change/index.ts"
import type { Account } from "../../../service/kept/index.ts"
import { createDadiVudTRPCClient, type DadiVudClient } from "../../procedures/index.ts"
import { botMessages, readKeptThreadName } from "./keptMessages.ts"
import { ThreadOutbox } from "./ThreadOutbox.ts"

/** By thread. They go on when the user leaves the bots' pages. */
const outboxes = new Map<string, ThreadOutbox>()
/** Bots to which something was written elsewhere, as long as nobody has looked at their page. */
const writtenTo = new Set<string>()
/** One for all of them, made for the first. */
let client: DadiVudClient | null = null

keepForAccount({
  hold: (isHeld) => outboxes.forEach((outbox) => outbox.hold(isHeld)),
  stop() {
    writtenTo.clear()
    for (const outbox of outboxes.values()) outbox.end()
    outboxes.clear()
    client = null
  }
})

/** Without a thread: of the bot's own one, whichever that is by then. */
export function outboxOf(account: Account, botId: string, threadId: string | null): ThreadOutbox {
  const key = JSON.stringify([botId, threadId])
  const known = outboxes.get(key)
  if (known) return known
  client ??= createDadiVudTRPCClient()
  const outbox = new ThreadOutbox({ botId, threadId }, client, botMessages(account))
  outboxes.set(key, outbox)
  return outbox
}

/** What is written to a bot elsewhere than in its thread. It goes to the disk with all that changes in this moment. */
export function writeToBot(account: Account, botId: string, text: string): void {
  noteWrittenTo(botId)
  void outboxOf(account, botId, null).send({
    key: crypto.randomUUID(),
    text,
    content: [],
    notes: [],
    sentAt: Date.now(),
    // Nobody here knows how long the thread is.
    shownBefore: Number.MAX_SAFE_INTEGER
  })
}

/** Whoever opens the bot's thread next has just written to it. */
export const noteWrittenTo = (botId: string): void => void writtenTo.add(botId)

/** True once: whoever comes after their message wants to see it. */
export const takeWrittenTo = (botId: string): boolean => writtenTo.delete(botId)

/** What the last run of the app could not send goes, whether or not anybody opens its thread. */
export async function sendLeftBotMessages(account: Account): Promise<void> {
  const messages = botMessages(account)
  await messages.whenLoaded()
  for (const [name] of messages.find()) {
    const place = readKeptThreadName(name)
    if (place) outboxOf(account, place.botId, place.threadId)
  }
}
