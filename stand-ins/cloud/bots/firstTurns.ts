/*
 * Holds the scripted past of two bots as lists of turns, oldest first. A turn carries its thread,
 * its time, either the user's text or the events that woke the bot, and a `does` function that
 * plays the bot's part. Nothing runs here: firstBots.ts collects the turns and makeBotRouter
 * passes them to `botThreads.begin`.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import { wakingEvent } from "#shared/records/bots/threadEvents.ts"
import { says } from "./scenes/asked.ts"
import type { BotTurn } from "./threads/BotThreads.ts"

const hourMs = 60 * 60 * 1000
const dayMs = 24 * hourMs

/** What Nora and her chief have said to each other in two weeks. */
export const weeksWithChief = (threadId: string, now: number): readonly BotTurn[] => [
  {
    threadId,
    at: now - 13 * dayMs,
    text: "Hello! I run a stall at the harbour market, and its web shop. What can you take off my hands?",
    does: (turn) =>
      turn
        .think("A stall and a shop: prices, suppliers, orders.")
        .say(
          [
            "Hello Nora. Three things to begin with:",
            "",
            "1. **Prices.** Somebody should write them down each morning.",
            "2. **The shop.** Somebody should keep its tests green.",
            "3. **Suppliers.** I can answer what they ask, and ask you first.",
            "",
            "Shall I find somebody for the prices?"
          ].join("\n")
        )
  },
  {
    threadId,
    at: now - 13 * dayMs + 5 * 60 * 1000,
    text: "Yes, please. Each morning, and tell me on Mondays.",
    // The result of the call is JSON text, and its `botId` is the fixed id that firstBots.ts gives
    // this bot. Change both together.
    does: (turn) =>
      turn
        .call(botTools.hireKivet, {
          input: { name: "Market watcher", role: "Watches prices at the harbour" },
          gives: JSON.stringify({ botId: "market-watcher", name: "Market watcher" })
        })
        .say("**Market watcher** begins tomorrow at half past seven.")
  },
  {
    threadId,
    at: now - 6 * dayMs,
    text: "What did we pay for the tables last year?",
    // This tool belongs to a connected app, so it is named by a plain string and brings its
    // `integration` along, unlike the call from `botTools` above.
    does: (turn) =>
      turn
        .call("gmail_search_messages", {
          input: { query: "tables invoice" },
          gives: JSON.stringify({ messages: 3 }),
          integration: { id: "gmail", name: "gmail", displayName: "Gmail" }
        })
        .say(
          "640 euros for twelve, from Brygga Hire. They want to know by March whether you need them again."
        )
  },
  {
    threadId,
    at: now - 2 * hourMs,
    events: [
      wakingEvent({
        type: "kivet_message",
        from: "market-watcher",
        name: "Market watcher",
        text: "The stalls for June are let from Monday on.",
        expectsReply: false
      })
    ],
    does: says(
      "The stalls for June are let from Monday on. I would take the one at the quay again, and I need to see which are free."
    )
  }
]

/** Mornings without news, and the report of last Monday. */
export const morningsOf = (threadId: string, botId: string, now: number): readonly BotTurn[] =>
  Array.from({ length: 10 }, (_, index): BotTurn => {
    // Runs from twelve days ago at index 0 to three days ago at index 9. `setHours` returns the
    // new time in milliseconds and works in the time zone of the process.
    const at = new Date(now - (12 - index) * dayMs).setHours(7, 30)
    // Index 6 is the morning six days ago. As firstBots.ts sets the read mark to noon eight days
    // ago, indexes 0 to 4 fall before it and this report after it.
    const isReport = index === 6
    const path = `bots/${botId}/prices.md`
    return {
      threadId,
      at,
      events: [wakingEvent({ type: "schedule_fired", name: "Morning prices" })],
      // Both branches return the turn's chain. The report saves first and speaks then, with the
      // same sentence as the notice in the inbox.
      does: (turn) =>
        isReport
          ? turn
              .call(botTools.saveDocument, { input: { path }, gives: JSON.stringify({ path }) })
              .say("The prices of the week are written down. Cod is 12 % dearer than last Monday.")
          : turn.say("Nothing new.")
    }
  })
