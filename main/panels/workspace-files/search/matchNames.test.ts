/*
 * Checks which paths match a typed text, where the match lies in the whole path, and when the
 * limit cuts the result short.
 */
import { expect, it } from "vitest"
import { matchNames } from "./matchNames.ts"

it.each([
  { text: "rc", found: ["src.txt 1-3"] },
  { text: "SRC/A", found: ["src/a.txt 0-5"] },
  { text: "a.t", found: ["src/a.txt 4-7"] },
  // "İ" has two characters in lower case.
  { text: "find", found: ["İİ/İ find.md 5-9"] },
  { text: "none", found: [] }
])("finds $text", ({ text, found }) => {
  const paths = ["src.txt", "src/a.txt", "İİ/İ find.md"]
  const { matches, truncated } = matchNames(paths, text, 10)
  expect(matches.map(({ path, start, end }) => `${path} ${start}-${end}`)).toEqual(found)
  expect(truncated).toBe(false)
})

it("keeps the first ones, and says that there are more", () => {
  const paths = ["a1", "a2", "a3"]
  expect(matchNames(paths, "a", 2).matches.map(({ path }) => path)).toEqual(["a1", "a2"])
  expect(matchNames(paths, "a", 2).truncated).toBe(true)
  // Three matches with a limit of 3 are not truncated: only a further match beyond the limit
  // counts as more.
  expect(matchNames(paths, "a", 3).truncated).toBe(false)
})
