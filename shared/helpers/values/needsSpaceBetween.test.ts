/*
 * Runs pairs of texts through `needsSpaceBetween` and compares the joined result, so each row
 * reads as the sentence a user would see.
 */
import { expect, it } from "vitest"
import { needsSpaceBetween } from "./needsSpaceBetween.ts"

// A quote mark is judged by its neighbours: “ after a blank opens, so no space follows it, while ”
// after a letter closes and gets one. The same “ closes in the German row, because a full stop
// follows it. A hyphen joins only when no blank stands before it: "well-" takes "known" directly,
// "So –" gets a space.
it.each([
  { before: "", after: "So", joined: "So" },
  { before: "So", after: "we", joined: "So we" },
  { before: "So ", after: "we", joined: "So we" },
  { before: "So", after: ", then", joined: "So, then" },
  { before: "(", after: "so", joined: "(so" },
  { before: "so", after: ")", joined: "so)" },
  { before: "He said “", after: "so", joined: "He said “so" },
  { before: "He said “so”", after: "and", joined: "He said “so” and" },
  { before: "Er sagte „so", after: "“.", joined: "Er sagte „so“." },
  { before: "So", after: "“we”", joined: "So “we”" },
  { before: "well-", after: "known", joined: "well-known" },
  { before: "So –", after: "what", joined: "So – what" },
  { before: "¿", after: "qué", joined: "¿qué" },
  { before: "نعم", after: "، ثم", joined: "نعم، ثم" },
  { before: "你好。", after: "再见", joined: "你好。再见" }
])("joins $before and $after", ({ before, after, joined }) => {
  // Only the space may be added. Both texts must come out otherwise unchanged, blanks at their
  // ends included.
  expect(`${before}${needsSpaceBetween(before, after) ? " " : ""}${after}`).toBe(joined)
})
