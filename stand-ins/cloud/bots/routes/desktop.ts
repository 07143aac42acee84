/*
 * Lets a desktop client fetch its orders and notes by long polling. A pass first records whether
 * the client can start local work, then takes in its reports, and at last waits until there is
 * something to tell or the time is up. Reports go in before the first answer is made, so an order
 * that was just finished is not handed out again.
 */
import type { BotContract } from "#shared/service/bots/botContract.ts"
import { PASS_HELD_MS, type DesktopReport } from "#shared/service/bots/desktop.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import type { StoredBot } from "../StoredBot.ts"
import { waitForNews } from "./stream.ts"

type Pass = GroupHandlers<BotContract["desktop"]>["pass"]
type Answer = Awaited<ReturnType<Pass>>

export function desktop(bots: Bots): GroupHandlers<BotContract["desktop"]> {
  const { store } = bots
  return {
    async pass({ botId, clientId, machine, canStartLocal = true, reports, afterNote }) {
      const bot = store.find(botId)
      if (!bot) return { outcome: "ended_for_good", orders: [], notes: [] }
      const { clients } = bot.state
      // The list of clients is written just when the offer changes, so a client that keeps polling
      // causes no change each time. A client that can no longer start anything is taken off the
      // list.
      const isOffered = clients.some((client) => client.clientId === clientId)
      if (isOffered !== canStartLocal) {
        const others = clients.filter((client) => client.clientId !== clientId)
        const offered = canStartLocal ? [...others, { clientId, machine }] : others
        bots.change(botId, (writer) => writer.change({ clients: offered }))
      }
      for (const report of reports) take(bots, botId, report)
      // One signal for the whole pass, not one for each round, so several wake-ups can't stretch
      // it beyond PASS_HELD_MS.
      const held = AbortSignal.timeout(PASS_HELD_MS)
      for (;;) {
        // Read from the store anew in each round, as the bot may have changed during the wait.
        const answer = answerOf(store.find(botId)!, clientId, afterNote ?? null)
        const hasNews = answer.orders.length > 0 || answer.notes.length > 0
        // A bot that no longer runs is told at once, even without news. When the time is up, the
        // client gets an empty answer with "continue" and is expected to ask again.
        if (hasNews || answer.outcome !== "continue" || held.aborted) return answer
        await waitForNews(bots, botId, held)
      }
    }
  }
}

/**
 * Takes in one report, of which there are two kinds: the result of an order, or the state of a
 * local session. Either way the bot is changed first and whatever waits for the key is resumed
 * after that.
 */
function take(bots: Bots, botId: string, report: DesktopReport): void {
  if ("result" in report) {
    const { idempotencyKey } = report
    bots.change(botId, (writer) => {
      // An order stays with the bot until its result comes in, and is matched by its key. A result
      // reported twice finds nothing more to remove.
      const orders = writer.bot.orders.filter((order) => order.idempotencyKey !== idempotencyKey)
      writer.bot = { ...writer.bot, orders }
    })
    bots.resume(botId, idempotencyKey, { report })
    return
  }
  // A thread knows neither "waiting" nor "gone". Waiting is shown as working, with a detail that
  // says what it waits for, and gone as idle; other states are kept, with the last words as
  // detail.
  const { localSessionId, threadId, status, lastWords } = report
  bots.change(botId, (writer) =>
    writer.changeThread(threadId, {
      status: status === "waiting" ? "working" : status === "gone" ? "idle" : status,
      statusDetail: status === "waiting" ? "Waits for an answer on the computer" : lastWords
    })
  )
  bots.resume(botId, localSessionId, { report })
}

/**
 * Hands out the orders meant for this client, without its id, and removes nothing. A bot that is
 * neither running nor ended gives "ended", which is not for good.
 */
function answerOf(bot: StoredBot, clientId: string, afterNote: string | null): Answer {
  // With notes a, b and c, `afterNote` b has index 1 and leaves c. Null or an unknown id gives -1,
  // so the slice starts at 0 and the client gets all notes.
  const last = bot.notes.findIndex(({ noteId }) => noteId === afterNote)
  return {
    outcome:
      bot.standing === "ended"
        ? "ended_for_good"
        : bot.standing === "running"
          ? "continue"
          : "ended",
    orders: bot.orders
      .filter((order) => order.clientId === clientId)
      .map(({ clientId: _client, ...order }) => order),
    notes: bot.notes.slice(last + 1)
  }
}
