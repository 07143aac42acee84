import { expect, it } from "vitest"
import type { Memory } from "#shared/service/memories.ts"
import { parsePercentage } from "./storage/parsePercentage.ts"
import { toMemoryRows } from "./table/toMemoryRows.ts"
import { previewContent } from "./table/useContentPreview.ts"

const long = "a".repeat(46)

it.each([
  { content: "   ", shown: null },
  { content: " works in a dairy\n", shown: ["Works in a dairy", "works in a dairy"] },
  { content: "x".repeat(50), shown: [`X${"x".repeat(49)}`, "x".repeat(50)] },
  { content: `${long}bcdef`, shown: [`A${long.slice(1)}bcdef`, `${long}b...`] },
  { content: `${long}👩‍🌾cdef`, shown: [`A${long.slice(1)}👩‍🌾cdef`, `${long}...`] }
])("previews “$content”", ({ content, shown }) => {
  const preview = previewContent(content)
  expect(preview && [preview.content, preview.preview]).toEqual(shown)
})

it.each([
  { value: 0.4, percentage: 0.4 },
  { value: 1.3, percentage: 1 },
  { value: -1, percentage: 0 }
])("reads $value as $percentage", ({ value, percentage }) => {
  expect(parsePercentage(value)).toBe(percentage)
})

it.each(["0.4", Number.NaN, null])("refuses %s as a percentage", (value) => {
  expect(() => parsePercentage(value)).toThrow(/expected number/)
})

it("shows the date with the newest memory of each day", () => {
  const memories = ["2026-10-03T09:00", "2026-11-20T10:00", "2026-10-03T23:30"].map(
    (time, index): Memory => ({
      id: String(index),
      content: "",
      category: "",
      createdAt: new Date(time)
    })
  )
  const rows = toMemoryRows(memories).map(({ memory, isFirstOfDay }) => [memory.id, isFirstOfDay])
  expect(rows).toEqual([
    ["1", true],
    ["2", true],
    ["0", false]
  ])
})
