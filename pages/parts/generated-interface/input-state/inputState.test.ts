/*
 * Pins down two rules about entered values: the order in which the store lists its blocks after a
 * save or a rename, and which values pass the filter for messages. Each row of the table runs on a
 * fresh store that holds a, b and c.
 */
import { expect, it } from "vitest"
import { createOpenUiStateStore } from "./createOpenUiStateStore.ts"
import { pickSendableOpenUiValues } from "./pickSendableOpenUiValues.ts"

it.each([
  { when: "saved again", change: ["save", "a"], order: "bca" },
  { when: "renamed", change: ["rename", "a", "d"], order: "abc" },
  { when: "renamed to one that is there", change: ["rename", "a", "c"], order: "ab" },
  { when: "renamed to itself", change: ["rename", "a", "a"], order: "abc" },
  { when: "renamed before it was saved", change: ["rename", "x", "a"], order: "abc" }
])(
  "keeps the order of blocks when one is $when",
  ({ change: [what, key = "", to = ""], order }) => {
    const store = createOpenUiStateStore()
    for (const name of "abc") store.save(name, { values: { name } })
    if (what === "save") store.save(key, { values: { name: key } })
    else store.rename(key, to)
    expect(store.list().map(({ values }) => values["name"])).toEqual(order.split(""))
    // Renamed onto a taken key, the block keeps its own place and replaces the one that was there.
    if (to === "c") expect([store.read("a"), store.read("c")]).toEqual([undefined, { name: "a" }])
  }
)

it("sends the first of the values that a message may carry", () => {
  const many = Object.fromEntries(Array.from({ length: 80 }, (_, index) => [`v${index}`, index]))
  const refused = { "no name": 1, f: () => {}, record: { a: 1 }, endless: Infinity }
  const sent = pickSendableOpenUiValues({ ...refused, $a: ["x"], b: null, ...many })
  // 82 entries pass the checks: `$a`, `b` and the 80 numbered ones. The first 50 stay.
  expect(Object.keys(sent)).toHaveLength(50)
  expect(Object.entries(sent).slice(0, 3)).toEqual([
    ["$a", ["x"]],
    ["b", null],
    ["v0", 0]
  ])
})
