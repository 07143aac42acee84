/*
 * Pins down the two pure checks made on a picked file before anything is sent: which files are
 * taken, and which shortcode a file name suggests.
 */
import { expect, it } from "vitest"
import { CUSTOM_EMOJI_MAX_RAW_UPLOAD_BYTES as limit } from "#shared/records/custom-emoji/limits.ts"
import { deriveShortcodeFromFilename } from "./deriveShortcodeFromFilename.ts"
import { findFileProblem } from "./findFileProblem.ts"

// The limit itself still passes and one byte more fails. An empty type passes the type check but
// not the size check.
it.each([
  { type: "image/png", size: limit, problem: null },
  { type: "", size: limit, problem: null },
  { type: "", size: limit + 1, problem: "validation_file_too_large" },
  { type: "image/svg+xml", size: 10, problem: "validation_file_required" }
])("takes $type of $size bytes: $problem", ({ problem, ...file }) => {
  expect(findFileProblem(file)).toBe(problem)
})

// In the first name only ".PNG" is cut as the extension; " (" and ")." each become one dash. The
// Japanese name shrinks to a single dash, which is then trimmed away.
it.each([
  ["Our Logo (final).v2.PNG", "our-logo-final-v2"],
  ["Crème brûlée.gif", "creme-brulee"],
  ["チーズ.png", ""],
  [`${"a".repeat(80)}.png`, "a".repeat(64)]
])("makes a shortcode of %j", (fileName, shortcode) => {
  expect(deriveShortcodeFromFilename(fileName)).toBe(shortcode)
})
