/*
 * Checks how budgets are read from text, which budget the bar shows, how usage is worded and when
 * a message can become a goal. The tables hold the edge cases of the parsers, and `aGoal` supplies
 * a goal from which each case changes only what it is about. Labels are made with the real English
 * texts, so a changed wording there fails here too.
 */
import { createTranslator } from "use-intl/core"
import { expect, it } from "vitest"
import type { Goal } from "#shared/service/code/sessions.ts"
import { goalObjectiveFromMessage } from "../composer/index.ts"
import texts from "./en.json" with { type: "json" }
import { mostConsumedGoalBudget, parseGoalCostBudget, parseGoalTokenBudget } from "./goalBudgets.ts"
import { goalModelCostLines, goalUsageLabel } from "./goalUsage.ts"

// In English "1,5k" loses its comma and becomes 15k. "0.0001k" is 0.1 token and rounds to 0, which
// is no budget. "1.5" has decimals without a suffix, and 9007199254740993 is beyond the safe
// integers.
it.each([
  ["1.5k", 1500],
  [" 2M ", 2_000_000],
  ["1,000", 1000],
  ["1_000", 1000],
  [" 1 000 ", 1000],
  ["1,5k", 15_000],
  ["", null],
  ["1.5", "invalid"],
  ["0", "invalid"],
  ["0.0001k", "invalid"],
  ["k", "invalid"],
  ["9007199254740993", "invalid"],
  ["1e5", "invalid"]
])("reads the token budget %o as %s", (text, expected) => {
  const read = parseGoalTokenBudget(text)
  expect(read.status === "valid" ? read.budget : read.status).toBe(expected)
})

// "1.234,5k" drops the point before three digits and turns the comma into a point: 1234.5k.
// "1,500" becomes 1.500, decimals without a suffix, and "1,000,000k" ends up with two decimal
// points.
it.each([
  ["1,5m", 1_500_000],
  ["1.5m", 1_500_000],
  ["1.500", 1500],
  ["1.500k", 1_500_000],
  ["1.234,5k", 1_234_500],
  ["1,500", "invalid"],
  ["1,000,000k", "invalid"]
])("reads the token budget %o as %s where the comma is the decimal mark", (text, expected) => {
  const read = parseGoalTokenBudget(text, "de")
  expect(read.status === "valid" ? read.budget : read.status).toBe(expected)
})

// At most two decimals may follow the mark, which rules out "1,000" and "5.". The dollar sign may
// stand on either side, but not on both.
it.each([
  ["$5", 5],
  ["$ 5.50", 5.5],
  ["5,5", 5.5],
  ["5 $", 5],
  [" ", null],
  ["1,000", "invalid"],
  ["$ 0", "invalid"],
  ["-5", "invalid"],
  ["$5$", "invalid"],
  ["5.", "invalid"]
])("reads the cost budget %o as %s", (text, expected) => {
  const read = parseGoalCostBudget(text)
  expect(read.status === "valid" ? read.budget : read.status).toBe(expected)
})

/**
 * By default 90% of the tokens and 10% of the money are spent, so tokens lead until a case changes
 * that.
 */
const aGoal = (changes: Partial<Goal> = {}): Goal => ({
  goalId: "g",
  revision: "1",
  objective: "Ship it",
  status: "active",
  tokenBudget: 1000,
  tokensUsed: 900,
  costBudgetUsd: 10,
  timeUsedSeconds: 125,
  cost: { amountUsd: 1, models: [{ model: "Large", amountUsd: 1 }] },
  ...changes
})

// With 50 tokens used, 5% stands against 10% of the money and cost wins. With 100 both are at 10%,
// and a tie goes to tokens. 2000 used of 1000 is cut to the total.
it.each([
  { when: "more of the tokens is gone", goal: aGoal(), shown: ["tokens", 900, 1000] },
  {
    when: "more of the money is gone",
    goal: aGoal({ tokensUsed: 50 }),
    shown: ["cost", 1, 10]
  },
  {
    when: "both are equally spent",
    goal: aGoal({ tokensUsed: 100 }),
    shown: ["tokens", 100, 1000]
  },
  {
    when: "more was spent than there is",
    goal: aGoal({ tokensUsed: 2000, costBudgetUsd: null }),
    shown: ["tokens", 1000, 1000]
  },
  { when: "there is none", goal: aGoal({ tokenBudget: null, costBudgetUsd: null }), shown: null }
])("shows the budget that matters when $when", ({ goal, shown }) => {
  // Null passes through `&&`, so the case without budgets compares null with null.
  const bar = mostConsumedGoalBudget(goal)
  expect(bar && [bar.kind, bar.used, bar.total]).toEqual(shown)
})

it("says what a goal has cost, and of which budget while that matters", () => {
  const t = createTranslator({ locale: "en", messages: texts, namespace: "Code" })
  // An explicit `cost: undefined` overrides the default cost, since the changes are spread last.
  const label = (changes?: Partial<Goal>) => goalUsageLabel(t, aGoal(changes), "en")
  expect([
    label(),
    label({ status: "complete", tokensUsed: 12_345 }),
    label({ tokenBudget: null, costBudgetUsd: null, cost: undefined }),
    label({ costBudgetUsd: 2.5, cost: undefined })
  ]).toEqual([
    "900 of 1K tokens · $1.00 / $10 · 2m 5s",
    "12.3K tokens · $1.00 · 2m 5s",
    "900 tokens · 2m 5s",
    "900 of 1K tokens · $0.00 / $2.50 · 2m 5s"
  ])
})

// One priced model gives no lines, one unpriced model gives its own, and two give both in their
// given order.
it("lists what each model has cost where the sum leaves that open", () => {
  const large = { model: "Large", amountUsd: 1 }
  const own = { model: "Own", amountUsd: null }
  expect(goalModelCostLines({ models: [large] }, "en")).toEqual([])
  expect(goalModelCostLines({ models: [own] }, "en")).toEqual([{ kind: "unpriced", model: "Own" }])
  expect(goalModelCostLines({ models: [large, own] }, "en")).toEqual([
    { kind: "priced", model: "Large", amount: "$1.00" },
    { kind: "unpriced", model: "Own" }
  ])
})

// A file, a part that isn't text, or nothing but spaces each give null; otherwise the text comes
// back trimmed.
it("takes a goal only from plain words", () => {
  const words = { message: [{ type: "text", content: " Ship it " }], files: [], annotations: [] }
  const read = (changes: object) => goalObjectiveFromMessage({ ...words, ...changes } as never)
  expect(read({})).toBe("Ship it")
  expect(read({ files: [{}] })).toBeNull()
  expect(read({ message: [...words.message, { type: "chip" }] })).toBeNull()
  expect(read({ message: [{ type: "text", content: " " }] })).toBeNull()
})
