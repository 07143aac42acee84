/*
 * Tests the pure functions behind the tray: whose claim holds the composer, which asks are listed
 * as waiting, and which count as lately answered. Time is a fixed number handed in and the map of
 * writes stays empty, so the results follow from the items alone.
 */
import { expect, it } from "vitest"
import { aMail, aQuestion } from "../examples/items.ts"
import { claimed, heldClaimOf, NO_CLAIMS, unheld, type Claim } from "./claims.ts"
import { doneAsksIn, toTrayAsk, trayAsksIn } from "./trayAsks.ts"

const aClaim = (cardId: string, question: string): Claim => ({
  cardId,
  answer: { question, text: "", onChange: () => {}, onAnswer: async () => true }
})

it("brings a card that was set aside back with its next question only", () => {
  const first = aClaim("card", "Which day?")
  // The state is spread by hand because claimed doesn't set a card aside itself.
  const aside = { ...claimed(NO_CLAIMS, first), asideCardIds: ["card"] }
  expect(heldClaimOf(aside)).toBeNull()
  expect(heldClaimOf(claimed(aside, aClaim("card", "Which day?")))).toBeNull()
  const next = claimed(aside, aClaim("card", "How many?"))
  expect(next.claims).toHaveLength(1)
  expect(heldClaimOf(next)?.answer.question).toBe("How many?")
  expect(unheld(next, "card")).toEqual(NO_CLAIMS)
})

const now = 1_000_000
const noWrites = new Map<string, never>()

it("lists what waits, the newest first, and what was put off only while it is open", () => {
  // Its createdAt of 3 makes it the newest, so it comes first once its key is kept.
  const later = { inboxItemId: "later", createdAt: 3, snoozedUntil: now + 1 }
  // Two bots share the item id "same", so only the bot's id in the key tells them apart.
  const asks = [
    toTrayAsk("oska", "Oska", aQuestion({ inboxItemId: "same", createdAt: 1 })),
    toTrayAsk("keeper", "Keeper", aQuestion({ inboxItemId: "same", createdAt: 2 })),
    toTrayAsk("oska", "Oska", aQuestion(later))
  ]
  const keysOf = (kept: string | null) =>
    trayAsksIn({ asks, writes: noWrites }, now, kept).map(({ key }) => key)
  expect(keysOf(null)).toEqual(["keeper same", "oska same"])
  expect(keysOf("oska later")).toEqual(["oska later", "keeper same", "oska same"])
})

it("remembers for a day what was answered", () => {
  const answered = { status: "answered" } as const
  // 1e8 ms is more than the 86,400,000 ms of a day, so "old" drops out.
  const asks = [
    toTrayAsk("oska", "Oska", aMail({ ...answered, inboxItemId: "a", settledAt: now - 5 })),
    toTrayAsk("oska", "Oska", aMail({ ...answered, inboxItemId: "b", settledAt: now - 1 })),
    toTrayAsk("oska", "Oska", aMail({ ...answered, inboxItemId: "old", settledAt: now - 1e8 })),
    toTrayAsk("oska", "Oska", aQuestion({ inboxItemId: "open" }))
  ]
  const done = doneAsksIn({ asks, writes: noWrites }, now)
  expect(done.map(({ item }) => item.inboxItemId)).toEqual(["b", "a"])
})
