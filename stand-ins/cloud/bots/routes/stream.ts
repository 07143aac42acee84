import { once } from "node:events"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import { standingOf } from "../BotStore.ts"
import { notThere } from "../refuse.ts"

/** Names this run of the service: another one counts anew. */
const run = crypto.randomUUID().slice(0, 8)

export function stream(bots: Bots): GroupHandlers<BotContract["stream"]> {
  const { store } = bots
  return {
    async *state({ botId, lastEventId }, gone) {
      const bot = store.find(botId)
      if (!bot) throw notThere("There is no such bot.")
      const [knownRun, number] = lastEventId?.split(":") ?? []
      let seen = knownRun === run ? Number(number) : null
      while (!gone.aborted) {
        const missed = seen === null ? null : store.since(botId, seen)
        if (missed === null) {
          seen = store.latest
          yield { id: `${run}:${seen}`, data: { view: standingOf(store.find(botId)!) } }
          continue
        }
        for (const { number, event } of missed) {
          seen = number
          yield { id: `${run}:${number}`, data: event }
        }
        await waitForNews(bots, botId, gone)
      }
    }
  }
}

/** Until the bot has changed, by somebody's hand or because its time has come. */
export async function waitForNews(bots: Bots, name: string, gone: AbortSignal): Promise<void> {
  const over = new AbortController()
  const either = AbortSignal.any([over.signal, gone])
  const latest = bots.clock.now() + 60 * 60 * 1000
  await Promise.race([
    once(bots.store.changes, name, { signal: either }),
    bots.clock.until(Math.min(bots.nextAt, latest), either)
  ]).catch(() => {})
  over.abort()
  if (!gone.aborted) bots.settle()
}
