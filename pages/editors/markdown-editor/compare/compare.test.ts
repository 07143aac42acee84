/*
 * Tests the block state behind some lines, the marking of single changed lines and chunks, and the
 * time that a long comparison takes.
 */
import { expect, it } from "vitest"
import { busyMs } from "#scripts/measure.ts"
import { initialBlockState, updateBlockState, type MarkdownBlockState } from "./blockState.ts"
import { createMarkdownDiff } from "./createMarkdownDiff.ts"
import { MARKERS, processChangedChunk, wrapLine } from "./processChangedChunk.ts"

// Each row names only the fields it cares about. Four backticks are not closed by three, but three
// are closed by four, and a blank line ends front matter.
it.each<{ lines: string[]; state: Partial<MarkdownBlockState> }>([
  { lines: ["````", "```"], state: { inCodeBlock: true, fenceLength: 4 } },
  { lines: ["```", "````"], state: { inCodeBlock: false, fenceLength: 0 } },
  { lines: ["```", "~~~"], state: { inCodeBlock: true, fenceChar: "`" } },
  { lines: ["---", "a: 1"], state: { inFrontMatter: true, frontMatterDone: false } },
  { lines: ["---", "a: 1", ""], state: { inFrontMatter: false, frontMatterDone: true } },
  { lines: ["text", "---"], state: { inFrontMatter: false, frontMatterDone: true } },
  { lines: ["<div>", "<p>a</p>"], state: { htmlBlockDepth: 1 } },
  { lines: ["</div>"], state: { htmlBlockDepth: 0 } },
  { lines: ["$$", "x"], state: { inMathBlock: true } },
  { lines: ["| a |", "text"], state: { inTableBlock: false } }
])("knows what stands behind $lines", ({ lines, state }) => {
  expect(lines.reduce(updateBlockState, initialBlockState)).toMatchObject(state)
})

const { open, close } = MARKERS.added

// Line ends become "\n" only where markers are set; a blank line comes back untouched. From a
// marker in the text only the private character goes, its bracket stays. A rule or an empty list
// item has no text to mark.
it.each([
  { line: "text\r\n", gives: `${open}text${close}\n` },
  { line: "  \r\n", gives: "  \r\n" },
  { line: "- [x] done", gives: `- [x] ${open}done${close}` },
  { line: `> a${open}`, gives: `> ${open}a⸢${close}` },
  { line: "---\n", gives: "---\n" },
  { line: "- \n", gives: "- \n" }
])("marks the text of $line", ({ line, gives }) => {
  expect(wrapLine(line, "added")).toBe(gives)
})

it("shows nothing of a removed rule, and lets removed code decide nothing", () => {
  expect(wrapLine("---\n", "removed")).toBe("")
  // The chunk opens a fence, yet the state that went in comes back.
  const removed = processChangedChunk("```\ncode\n", "removed", initialBlockState)
  expect(removed).toEqual({ text: "", fenceState: initialBlockState })
})

it("compares a long text in the time of its length", () => {
  const lines = Array.from({ length: 50_000 }, (_, index) => `line ${index % 100 ? index : "same"}`)
  const changed = lines.with(20_000, "other").join("\n")
  const texts = { deletedContent: lines.join("\n"), insertedContent: changed }
  // One added line has one opening marker, which splits the text in two. The removed line has a
  // different marker.
  const compare = () => expect(createMarkdownDiff(texts).split(open)).toHaveLength(2)
  expect(busyMs(compare)).toBeLessThan(15_000)
})
