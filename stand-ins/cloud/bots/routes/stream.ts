/*
 * Streams the changes of a bot and the messages of a thread, and gives older messages in pages.
 * Both streams take turns between handing out what there is and waiting in waitForNews. That wait
 * ends with a change in the store or when something falls due, which it then settles, so that the
 * next round finds it.
 */
import { once } from "node:events"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import { standingOf } from "../BotStore.ts"
import { notThere } from "../refuse.ts"
import type { StoredBot } from "../StoredBot.ts"

/** Names this run of the service: another one counts anew. */
const run = crypto.randomUUID().slice(0, 8)

export function stream(bots: Bots): GroupHandlers<BotContract["stream"]> {
  const { store } = bots
  return {
    async *state({ botId, lastEventId }, gone) {
      const bot = store.find(botId)
      if (!bot) throw notThere("There is no such bot.")
      const [knownRun, number] = lastEventId?.split(":") ?? []
      // Numbers mean something only within one run. In run "ab12cd34" the id "ab12cd34:17" goes on
      // after event 17, while an id from another run, or none, leads to a fresh view.
      let seen = knownRun === run ? Number(number) : null
      while (!gone.aborted) {
        const missed = seen === null ? null : store.since(botId, seen)
        if (missed === null) {
          // The number is taken together with the view, with no wait in between. What changes
          // while the client receives the view has a higher number and follows in the next round,
          // without waiting for news first.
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
    },
    thread({ botId, threadId }, gone) {
      const { threads, clock } = bots
      if (!isThreadOf(store.find(botId), threadId)) throw notThere("There is no such thread.")
      // The next time of the thread is asked anew before each wait, since it moves on as the
      // thread does.
      const wait = () => waitForNews(bots, threadId, gone, threads.nextAfter(threadId, clock.now()))
      return threads.follow(threadId, wait, gone)
    }
  }
}

const isThreadOf = (bot: StoredBot | null, threadId: string): boolean =>
  bot !== null && [bot.state.orchestrator, ...bot.state.threads].some(({ id }) => id === threadId)

/** Until a bot or a thread has changed, by somebody's hand or because its time has come. */
export async function waitForNews(
  bots: Bots,
  name: string,
  gone: AbortSignal,
  until = Infinity
): Promise<void> {
  // Ends whichever of the two waits has lost the race. Without it, each round would leave a
  // listener or a timer behind.
  const over = new AbortController()
  const either = AbortSignal.any([over.signal, gone])
  // Waits an hour at most, even if nothing is due; the caller's loop then simply looks again.
  const latest = Math.min(until, bots.clock.now() + 60 * 60 * 1000)
  // An aborted wait rejects. That is swallowed here, as callers look at the signal themselves.
  await Promise.race([
    once(bots.store.changes, name, { signal: either }),
    bots.clock.until(Math.min(bots.nextAt, latest), either)
  ]).catch(() => {})
  over.abort()
  if (!gone.aborted) bots.settle()
}

export const sessions = ({ store, threads }: Bots): GroupHandlers<BotContract["sessions"]> => ({
  olderMessages({ botId, threadId, sessionId, beforeMessageId, limit }) {
    // A thread that isn't this bot's and a page that isn't found get the same answer.
    const page = isThreadOf(store.find(botId), threadId)
      ? threads.older(threadId, sessionId ?? null, beforeMessageId ?? null, limit)
      : null
    if (!page) throw notThere("There is no such message.")
    return page
  }
})
