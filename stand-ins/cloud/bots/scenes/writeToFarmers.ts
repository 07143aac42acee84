/*
 * Plays a letter that is written from answers and sent only if its user allows it. `begin` asks
 * three questions on one card, `draft` makes the letter and asks for approval, and `tell` says
 * whether it went out. No mail leaves from here: the sending is a call written into the bot's
 * turn.
 */
import { asked, withDenialReason } from "./asked.ts"
import type { Scene } from "./Scene.ts"

/** Three questions in one card, and then a mail that its user has to allow. */
export const writeToFarmers: Scene = {
  name: "writeToFarmers",
  words: /\bwrite to the farmers\b/i,
  steps: {
    begin(bot) {
      const inboxItemId = bot.ask({
        kind: "question",
        questions: [
          {
            question: "Which day suits the market? The ferry goes only on two of them.",
            choices: [{ label: "Thursday" }, { label: "Saturday" }],
            allowText: true
          },
          {
            question: "How many stalls are there?",
            choices: [{ label: "12" }, { label: "20" }],
            allowText: false
          },
          { question: "What else should they know?", choices: [], allowText: true }
        ]
      })
      bot.wake({ does: asked(inboxItemId, "Which day suits the market?", "Three things first.") })
      return { step: "draft", waitsFor: inboxItemId }
    },
    draft(bot, { settled }) {
      const answers = settled?.kind === "question" ? (settled.answer?.answers ?? []) : []
      // Goes by position, so the order of the questions in `begin` must stay as it is. With
      // "Saturday", "12" and nothing more, the letter says "the market is on Saturday, with 12
      // stalls."
      const [day, stalls, more] = answers.map(({ choice, text }) => choice ?? text ?? "")
      // Without a day there is no letter to write, so a card that closed unanswered ends the scene
      // here.
      if (!day) return null
      const body = `Dear farmers,\n\nthe market is on ${day}, with ${stalls} stalls.\n${more ?? ""}`
      const inboxItemId = bot.ask({
        kind: "approval",
        source: "connector",
        server: "gmail",
        tool: "send_message",
        reason: "to invite the farmers",
        arguments: JSON.stringify({
          to: "farmers@harbour.example",
          subject: `Market on ${day}`,
          body
        }),
        choices: ["always_allow"],
        suggested: "allow",
        alwaysAllowScope: { noun: "address", value: "farmers@harbour.example" }
      })
      bot.wake({
        does: (turn) =>
          asked(
            inboxItemId,
            "Send it?",
            "The letter is written. May I send it?"
          )(turn.think("Saturday needs the early ferry, so the letter says so."))
      })
      return { step: "tell", waitsFor: inboxItemId }
    },
    // One text serves the notice and the turn, so they can't contradict each other. The notice is
    // quiet when nothing was sent.
    tell(bot, { settled }) {
      const isSent = settled?.kind === "approval" && settled.decision === "allow"
      const text = isSent
        ? "The farmers have their invitation."
        : withDenialReason("The letter stays a draft.", settled)
      bot.ask({ kind: "notice", text }, { isQuiet: !isSent })
      bot.wake({
        does: (turn) => {
          // The call is written only after an approval, or the thread would show a mail that never
          // went out.
          if (isSent) {
            turn.call("gmail_send_message", {
              input: { to: "farmers@harbour.example" },
              gives: JSON.stringify({ id: "sent" }),
              integration: { id: "gmail", name: "gmail", displayName: "Gmail" }
            })
          }
          return turn.say(text)
        }
      })
      return null
    }
  }
}
