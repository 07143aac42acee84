/*
 * Checks the plain functions behind the new-tab page with small tables and hand-made rows:
 * ranking, reading addresses, writing ages, folding and counting. No component is rendered.
 */
import { expect, it } from "vitest"
import { addressOf } from "./addressOf.ts"
import { formatAge } from "./formatAge.ts"
import { matchRank } from "./matchRank.ts"
import { countHistory, firstCollectionRowKey, foldRows, type NewTabItemRow } from "./newTabRows.ts"

// "ead" sits inside a word and gets 2; "notes" occurs in the subtitle alone, which makes 3.
// Accents, capitals and doubled spaces make no difference.
it.each([
  ["read", 0],
  ["READ  me", 0],
  ["me re", 1],
  ["ead", 2],
  ["me notes", 3],
  ["me other", null],
  ["  ", null]
])("ranks %j against a title and its subtitle", (query, rank) => {
  expect(matchRank(query, "Réad me", "Notes of the day")).toBe(rank)
})

// "10.2.3" lacks a fourth number for a local address and has no top-level label of letters.
// "shipping.ts" counts as a file name until a path follows it.
it.each([
  ["dairy.example", "https://dairy.example/"],
  ["dairy.example:8443/milk?day=1", "https://dairy.example:8443/milk?day=1"],
  ["HTTP://dairy.example/A", "http://dairy.example/A"],
  ["localhost:5173", "http://localhost:5173/"],
  ["127.0.0.1/x", "http://127.0.0.1/x"],
  ["192.168.0.7", "http://192.168.0.7/"],
  ["10.2.3", null],
  ["shipping.ts", null],
  ["shipping.ts/guide", "https://shipping.ts/guide"],
  ["two words.example", null],
  ["https://", null],
  ["javascript:alert(1)", null],
  ["milk", null],
  ["", null]
])("reads %j as an address", (query, address) => {
  expect(addressOf(query)).toBe(address)
})

// Negative ages are clamped to zero, and anything below a full minute is still "now".
it.each([
  [-5000, "now"],
  [59_000, "now"],
  [5 * 60_000, "5 min"],
  [49 * 3_600_000, "2 days"]
])("writes an age of %i ms", (age, text) => {
  expect(formatAge(0, age, "en")).toBe(text)
})

it("folds what is beyond the limit into one row, which leads to the first that can be chosen", () => {
  const rows = ["a", "b", "c", "d"].map((key): NewTabItemRow => ({
    type: "item",
    key,
    title: key,
    onSelect: key === "d" ? () => {} : undefined
  }))
  // toBe rather than toEqual: with nothing to fold, the very same array comes back.
  expect(foldRows("files", rows, false, 4)).toBe(rows)
  expect(foldRows("files", rows, true, 1)).toBe(rows)
  // Rows c and d are hidden, but c opens nothing, so the choice leads to d.
  expect(foldRows("files", rows, false, 2)).toEqual([
    rows[0],
    rows[1],
    { type: "more", key: "more:files", sectionId: "files", count: 2, firstHidden: "d" }
  ])
})

it("finds the first thing of a collection that opens, and counts what has ended", () => {
  const items = [
    { key: "a", title: "A", isFinished: true, status: "done", onSelect: () => {} },
    { key: "b", title: "B" },
    { key: "c", title: "C", onSelect: () => {} },
    { key: "d", title: "D", isFinished: true },
    { key: "e", title: "E", isFinished: true, status: "done" }
  ]
  const tasks = {
    id: "tasks",
    label: "Tasks",
    icon: null,
    count: 5,
    presence: "dock",
    items
  } as const
  // "a" opens but is finished, so it sorts behind the rest; "b" opens nothing; that leaves "c".
  expect(firstCollectionRowKey([tasks], "tasks")).toBe("menu:tasks/c")
  expect(firstCollectionRowKey([tasks], "files")).toBeNull()
  expect(countHistory(items)).toEqual([
    { status: "done", count: 2 },
    { status: null, count: 1 }
  ])
})
