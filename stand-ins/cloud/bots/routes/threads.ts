import type { SendReceipt } from "#shared/records/bots/userMessages.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import { standingOf } from "../BotStore.ts"
import { notThere } from "../refuse.ts"
import { findScene } from "../scenes/scenes.ts"
import type { StoredBot } from "../StoredBot.ts"

export function threads(bots: Bots): GroupHandlers<BotContract["threads"]> {
  const { store } = bots
  const find = (botId: string): StoredBot => {
    const bot = store.find(botId)
    if (!bot) throw notThere("There is no such bot.")
    return bot
  }
  return {
    state: ({ botId }) => standingOf(find(botId)),
    start({ botId, again = false }) {
      const bot = find(botId)
      const begins = bot.standing === "not_started" || bot.standing === "stopped"
      if (begins) store.write({ ...bot, standing: "running" })
      else if (bot.standing === "ended" && again) {
        const state = {
          ...bot.state,
          hireStatus: "active",
          threads: [],
          schedules: [],
          triggers: []
        }
        store.write({ ...bot, standing: "running", endedFor: null, state } as StoredBot)
      }
      return standingOf(find(botId))
    },
    send({ botId, threadId, text, idempotencyKey }) {
      const known = find(botId).received[idempotencyKey]
      if (known) return known
      let receipt: SendReceipt = { kind: "sent_to_session" }
      bots.change(botId, (bot) => {
        const thread = bot.thread(threadId)
        if (!thread) throw notThere("There is no such thread.")
        if (thread.localSessionId != null && thread.clientId != null) {
          const { localSessionId } = thread
          const senderSessionId = bot.state.orchestrator.id
          const order = { kind: "send", threadId, localSessionId, text, senderSessionId } as const
          bot.order(thread.clientId, order)
          receipt = { kind: "queued_for_desktop" }
        }
        const received = { ...bot.bot.received, [idempotencyKey]: receipt }
        bot.bot = { ...bot.bot, received }
      })
      const scene = findScene(text)
      if (scene) bots.begin(botId, scene.name, scene.memory)
      return receipt
    }
  }
}
