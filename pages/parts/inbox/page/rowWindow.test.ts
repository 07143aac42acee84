/*
 * Checks that toRowWindow draws the rows that touch a range plus the one that has the focus,
 * wherever that is. Drawn rows, headings and gaps must still add up to the height of the full
 * list, so a row lost from a gap or counted twice shows.
 */
import { expect, it } from "vitest"
import { toRowWindow } from "./rowWindow.ts"

const heights = { row: 10, heading: 20 }
const group = (key: string, count: number) => ({
  key,
  head: { kind: "waiting" } as const,
  entries: Array.from({ length: count }, (_, place) => ({ key: `${key}${place}` }))
})
/**
 * With their headings, a covers 0 to 1020, b 1020 to 1070 and c 1070 to 1590.
 */
const groups = [group("a", 100), group("b", 3), group("c", 50)]

it.each([
  { when: "at the top", top: -50, bottom: 40, kept: "a0", keys: ["a0", "a1"] },
  {
    when: "in the middle of a group",
    top: 520,
    bottom: 540,
    kept: "a0",
    keys: ["a0", "a50", "a51"]
  },
  {
    when: "where groups meet",
    top: 1000,
    bottom: 1100,
    kept: "c49",
    keys: ["a98", "a99", "b0", "b1", "b2", "c0", "c49"]
  },
  {
    when: "with the focus elsewhere",
    top: 1570,
    bottom: 1590,
    kept: "b1",
    keys: ["b1", "c48", "c49"]
  }
])("draws what is near $when, and keeps the height of the whole list", (situation) => {
  const { top, bottom, kept, keys } = situation
  const { groups: drawn, after } = toRowWindow(groups, { top, bottom }, heights, kept)
  expect(drawn.flatMap(({ rows }) => rows.map(({ entry }) => entry.key))).toEqual(keys)
  // In the last situation a is not drawn at all: its 1020 pixels come back as the gap before b.
  const height = drawn.reduce(
    (sum, { before, rows, after: end }) =>
      sum +
      before +
      heights.heading +
      end +
      rows.reduce((all, row) => all + row.before + heights.row, 0),
    after
  )
  expect(height).toBe(3 * heights.heading + 153 * heights.row)
})
