import { keepForAccount } from "../../../service/account-change/index.ts"
import type { Account } from "../../../service/kept/index.ts"
import { createDadiVudTRPCClient, type DadiVudClient } from "../../procedures/index.ts"
import { botMessages, readKeptThreadName } from "./keptMessages.ts"
import { ThreadOutbox } from "./ThreadOutbox.ts"

/** By thread. They go on when the user leaves the bots' pages. */
const outboxes = new Map<string, ThreadOutbox>()
/** One for all of them, made for the first. */
let client: DadiVudClient | null = null

keepForAccount({
  hold: (isHeld) => outboxes.forEach((outbox) => outbox.hold(isHeld)),
  stop() {
    for (const outbox of outboxes.values()) outbox.end()
    outboxes.clear()
    client = null
  }
})

export function outboxOf(account: Account, botId: string, threadId: string): ThreadOutbox {
  const key = JSON.stringify([botId, threadId])
  const known = outboxes.get(key)
  if (known) return known
  client ??= createDadiVudTRPCClient()
  const outbox = new ThreadOutbox({ botId, threadId }, client, botMessages(account))
  outboxes.set(key, outbox)
  return outbox
}

/** What the last run of the app could not send goes, whether or not anybody opens its thread. */
export async function sendLeftBotMessages(account: Account): Promise<void> {
  const messages = botMessages(account)
  await messages.whenLoaded()
  for (const [name] of messages.find()) {
    const place = readKeptThreadName(name)
    if (place) outboxOf(account, place.botId, place.threadId)
  }
}
