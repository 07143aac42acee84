import type { Scene } from "./Scene.ts"

const site = "harbourmarket.example"

/** Its browser stops at a sign-in, and goes on once its user has been there. */
export const signInToMarket: Scene = {
  name: "signInToMarket",
  words: /\bsign in to the market\b/i,
  steps: {
    begin: (bot) => ({
      step: "press",
      waitsFor: bot.ask({
        kind: "question",
        question: `Sign in to ${site} for me?`,
        choices: [],
        allowText: true,
        computerAsk: { reason: "sign_in", site }
      })
    }),
    press(bot, { settled }) {
      if (settled?.status !== "answered") return null
      const inboxItemId = bot.ask({
        kind: "approval",
        source: "connector",
        server: "browser",
        tool: site,
        reason: "to book a stall",
        choices: ["always_allow", "allow_for_thread"],
        suggested: "allow",
        computer: {
          site,
          verb: "fill",
          action: "Name of the stall",
          fields: [{ label: "Name of the stall", value: "Tidewater Studio" }]
        }
      })
      return { step: "tell", waitsFor: inboxItemId }
    },
    tell(bot, { settled }) {
      const isBooked = settled?.kind === "approval" && settled.decision === "allow"
      if (isBooked) bot.ask({ kind: "notice", text: "The stall is booked." })
      return null
    }
  }
}
