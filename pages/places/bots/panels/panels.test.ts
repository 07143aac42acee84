/*
 * Checks two functions that work without a page: one sorts a bot's threads into those going on and
 * those that are over, the other cuts a routine's text into words and documents.
 */
import { expect, it } from "vitest"
import { aBotState, aThread } from "../../../bots/faces/examples/botState.ts"
import { subAgentRowOf } from "../../../bots/faces/index.ts"
import { toAgentOverview } from "./agentOverview.ts"
import { toDoesParts } from "./doesParts.ts"

it("tells work that goes on from what is over, the newest first", () => {
  const state = aBotState({
    threads: [
      aThread({ id: "working", status: "working" }),
      aThread({ id: "archived", status: "archived", updatedAt: 2 }),
      aThread({ id: "done", lastReport: { headline: "", end: "done" }, updatedAt: 3 }),
      aThread({ id: "done before", lastReport: { headline: "", end: "done" }, updatedAt: 2 })
    ]
  })
  const { threads, archived } = toAgentOverview(state, subAgentRowOf(state, 0))
  expect(threads.map(({ id }) => id)).toEqual(["working"])
  // The last two share updatedAt 2 and come out in another order than they went in, so the order
  // of the input doesn't decide between them.
  expect(archived.map(({ id, outcome }) => [id, outcome])).toEqual([
    ["done", "done"],
    ["done before", "done"],
    ["archived", "archived"]
  ])
})

const prices = { kind: "document", path: "bots/keeper/prices.md" } as const
const text = (words: string) => ({ kind: "text", text: words }) as const

/**
 * Knows a single document. For plan.md, which also looks like a path, it gives null, so that name
 * stays within the text around it.
 */
const pathOf = (written: string) => (written === "prices.md" ? prices.path : null)

// In the last case the backticks belong to the match and so turn up in no part.
it.each([
  ["", []],
  ["Look around.", [text("Look around.")]],
  ["prices.md gets a line.", [prices, text(" gets a line.")]],
  ["Copy `prices.md` to plan.md", [text("Copy "), prices, text(" to plan.md")]]
])("finds the documents in %j", (does, parts) => {
  expect(toDoesParts(does, pathOf)).toEqual(parts)
})
