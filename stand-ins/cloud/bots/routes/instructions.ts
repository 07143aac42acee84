/*
 * Reads and saves the instructions of a bot. A save must name the version it began with; if
 * another was stored since, nothing is written and the current one comes back.
 */
import { randomUUID } from "node:crypto"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import { notThere } from "../refuse.ts"

export function instructions(bots: Bots): GroupHandlers<BotContract["instructions"]> {
  const find = (botId: string) => {
    const bot = bots.store.find(botId)
    if (!bot) throw notThere("There is no such bot.")
    // Until the first save a bot goes by the assignment it was hired with, under version "1". That
    // first save must therefore have "1" as its `base`.
    return bot.instructions ?? { text: bot.assignment, version: "1", updatedAt: bot.hiredAt }
  }
  return {
    read: ({ botId }) => find(botId),
    save({ botId, text, base }) {
      const current = find(botId)
      if (current.version !== base) return { kind: "conflict", current }
      // The same view is stored and returned, so the caller holds the right `base` for its next
      // save.
      const view = { version: randomUUID(), updatedAt: bots.clock.now() }
      bots.change(botId, (writer) => {
        writer.bot = { ...writer.bot, instructions: { text, ...view } }
      })
      bots.store.noteDocuments(botId)
      return { kind: "saved", view }
    }
  }
}
