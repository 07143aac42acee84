/*
 * Feeds the output readers pieces of terminal output and checks what each has understood at the
 * end or after every piece. Most rows cut a sequence between two pieces, because a shell's output
 * arrives in chunks that respect no borders. One tracker object reads all pieces of a row in
 * order, since the unfinished rest is carried over inside it.
 */
import { hostname } from "node:os"
import { expect, it } from "vitest"
import { BracketedPasteModeTracker } from "./BracketedPasteModeTracker.ts"
import { LostModes } from "./LostModes.ts"
import { ShellIntegration } from "./ShellIntegration.ts"

const [on, off] = ["\u001B[?2004h", "\u001B[?2004l"]

it.each([
  { pieces: [on.slice(0, 5), on.slice(5)], told: [null, true] },
  { pieces: [`${off}${on}`, "text", `${on}${off}`], told: [true, null, false] }
])("reads from $pieces whether pasted text is text", ({ pieces, told }) => {
  const tracker = new BracketedPasteModeTracker()
  expect(pieces.map((piece) => tracker.read(piece))).toEqual(told)
})

// The first row leaves out mode 7, which is on from the start, and the second ends where it began.
// In the third, 9999 is not a known mode and 2004 still lacks its final letter.
it.each([
  { pieces: ["\u001B[?1049;2004h", "\u001B[?25", "l\u001B[?7h"], restored: "1049h 2004h 25l" },
  { pieces: ["\u001B[?1000h\u001B[?25l", "\u001B[?1000l\u001B[?25h"], restored: "" },
  { pieces: ["\u001B[?9999h\u001B[?2004"], restored: "" }
])("switches on again what $pieces did", ({ pieces, restored }) => {
  const modes = new LostModes()
  for (const piece of pieces) modes.read(piece)
  // An empty expectation splits into one empty string, which has to stay empty and not become a
  // lone prefix.
  const expected = restored.split(" ").map((mode) => mode && `\u001B[?${mode}`)
  expect(modes.restore()).toBe(expected.join(""))
})

// The last row opens a sequence longer than the 8192 characters that are kept, so it is dropped
// and the next piece is read afresh.
it.each([
  { pieces: ["\u001B]7;file:///a%20b\u0007$ "], cwd: "/a b" },
  { pieces: [`\u001B]7;file://${hostname()}/a\u001B\\`], cwd: "/a" },
  { pieces: ["\u001B]7;file://elsewhere.example/a\u0007"], cwd: null },
  { pieces: ["\u001B", "]633;P;Cw", "d=/a\u001B", "\\"], cwd: "/a" },
  { pieces: ['\u001B]0;title\u0007\u001B]9;9;"/a"\u0007'], cwd: "/a" },
  { pieces: [`\u001B]${"x".repeat(10_000)}`, "\u001B]1337;CurrentDir=/a\u0007"], cwd: "/a" }
])("hears from $pieces that a shell is in $cwd", ({ pieces, cwd }) => {
  const integration = new ShellIntegration()
  for (const piece of pieces) integration.read(piece)
  expect(integration.cwd).toBe(cwd)
})
