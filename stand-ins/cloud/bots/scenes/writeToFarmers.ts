import type { Scene } from "./Scene.ts"

/** Three questions in one card, and then a mail that its user has to allow. */
export const writeToFarmers: Scene = {
  name: "writeToFarmers",
  words: /\bwrite to the farmers\b/i,
  steps: {
    begin: (bot) => ({
      step: "draft",
      waitsFor: bot.ask({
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
    }),
    draft(bot, { settled }) {
      const answers = settled?.kind === "question" ? (settled.answer?.answers ?? []) : []
      const [day, stalls, more] = answers.map(({ choice, text }) => choice ?? text ?? "")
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
      return { step: "tell", waitsFor: inboxItemId }
    },
    tell(bot, { settled }) {
      const isSent = settled?.kind === "approval" && settled.decision === "allow"
      const text = isSent ? "The farmers have their invitation." : "The letter stays a draft."
      bot.ask({ kind: "notice", text }, { isQuiet: !isSent })
      return null
    }
  }
}
