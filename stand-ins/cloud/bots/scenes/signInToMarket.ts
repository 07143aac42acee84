/*
 * Plays a browser that gets stuck at a sign-in and then wants to fill in a form. `begin` puts up
 * the waiting page and asks for the sign-in, `press` asks for leave to fill in the form, and
 * `tell` says how it ended. Each step runs when the card of the one before is settled.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import { pageThatWaits } from "../computer/LiveBrowser.ts"
import { asked, says, withDenialReason } from "./asked.ts"
import type { Scene } from "./Scene.ts"

const site = "harbourmarket.example"
/**
 * Shared by both turns that use the browser, and built from `site`, so that page, cards and calls
 * name the same place.
 */
const opened = { input: { url: `https://${site}/`, action: "open" }, gives: "The page is open." }

/** Its browser stops at a sign-in, and goes on once its user has been there. */
export const signInToMarket: Scene = {
  name: "signInToMarket",
  words: /\bsign in to the market\b/i,
  steps: {
    begin(bot) {
      bot.browse(pageThatWaits(site, "sign_in"))
      const question = `Sign in to ${site} for me?`
      const inboxItemId = bot.ask({
        kind: "question",
        question,
        choices: [],
        allowText: true,
        computerAsk: { reason: "sign_in", site }
      })
      bot.wake({
        // `asked` returns a function that writes into a turn. The call goes in first, so the
        // opened page stands above the question.
        does: (turn) => asked(inboxItemId, question)(turn.call(botTools.useBrowser, opened))
      })
      return { step: "press", waitsFor: inboxItemId }
    },
    // Any typed answer will do, since only the status counts. A card that ended otherwise stops
    // the scene here without a message.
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
      bot.wake({
        does: (turn) =>
          asked(inboxItemId, "Fill in the form?")(turn.call(botTools.useBrowser, opened))
      })
      return { step: "tell", waitsFor: inboxItemId }
    },
    // Nothing but "allow" books the stall. Otherwise there is no notice, and the bot's words take
    // in the reason for the denial.
    tell(bot, { settled }) {
      const isBooked = settled?.kind === "approval" && settled.decision === "allow"
      if (isBooked) bot.ask({ kind: "notice", text: "The stall is booked." })
      bot.wake({
        does: says(
          isBooked ? "The stall is booked." : withDenialReason("Then it stays free.", settled)
        )
      })
      return null
    }
  }
}
