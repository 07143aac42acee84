/*
 * Fills a bot with the awkward cases at once, to see how they are shown. `begin` makes threads in
 * several states, asks two proper questions and two malformed items, and lets its own turn fail.
 * Ten seconds later `settleElsewhere` closes the two questions, and the bot speaks again.
 */
import { says } from "./asked.ts"
import type { Scene } from "./Scene.ts"

/** Every state of a thread, and asks that end in every way that isn't an answer. */
export const trouble: Scene = {
  name: "trouble",
  words: /\btrouble\b/i,
  steps: {
    begin(bot) {
      // `as const` keeps the literal types, so that a misspelt state doesn't compile.
      for (const status of ["idle", "starting", "working", "unreachable", "failed"] as const) {
        bot.startThread({ title: `A thread that is ${status}`, kind: "worker", status })
      }
      bot.startThread({
        title: "A thread that nobody allowed",
        kind: "code_local",
        status: "failed",
        startRefusedBy: "expired"
      })
      const late = bot.ask({
        kind: "question",
        question: "Is anybody there? I ask only for ten seconds.",
        choices: [{ label: "Yes" }],
        allowText: false
      })
      const shared = bot.ask({
        kind: "question",
        question: "Who brings the tables?",
        choices: [{ label: "We do" }, { label: "The market" }],
        allowText: true
      })
      // Of a version that is yet to come, and one that was damaged on its way.
      bot.ask({ kind: "vote", text: "Which poster?" } as never, { isQuiet: true })
      bot.ask({ kind: "notice" } as never, { isQuiet: true })
      bot.wake({ does: (turn) => turn.fail("The model didn't answer", "model_unavailable") })
      return { step: "settleElsewhere", afterMs: 10_000, memory: { late, shared } }
    },
    // Closes a question only while it is open, so an answer given within the ten seconds stands.
    // An item that can't be found is passed over.
    settleElsewhere(bot, { memory }) {
      if (bot.item(memory["late"]!)?.status === "open") {
        bot.settle(memory["late"]!, { closedReason: "expired" })
      }
      if (bot.item(memory["shared"]!)?.status === "open") {
        bot.settle(memory["shared"]!, { closedReason: "Idris has answered it." })
      }
      bot.wake({ does: says("It works again.") })
      return null
    }
  }
}
