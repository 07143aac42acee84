/*
 * Checks which paragraphs stay when lines change.
 */
import { expect, it } from "vitest"
import { planParagraphs } from "./planParagraphs.ts"

// In a plan, a bare number is a paragraph that stays; `1X` is the new text X that looks like
// paragraph 1, and -1 means there is none to look like.
it.each([
  { what: "an edited line", from: "A B C", to: "A X C", plan: "0 1X 2" },
  { what: "lines that change places", from: "A B", to: "B A", plan: "1 1A" },
  { what: "further lines", from: "A", to: "A B C", plan: "0 0B 0C" },
  { what: "fewer lines", from: "A B C", to: "X", plan: "0X" },
  { what: "a first text", from: "", to: "A", plan: "-1A" }
])("keeps the paragraphs of lines that stay: $what", ({ from, to, plan }) => {
  const planned = planParagraphs(from === "" ? [] : from.split(" "), to.split(" "))
  expect(planned.map(({ source, text = "" }) => `${source}${text}`).join(" ")).toBe(plan)
})
