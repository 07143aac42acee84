/*
 * Checks the Markdown stripping and the preview built on it. Random texts compare the stripping
 * with a chain of plain patterns, very long ones show that the work ends, and the others pin the
 * cut, the dropped thoughts and the cases without a preview.
 */
import { expect, test } from "vitest"
import type { ContentChunk } from "../../records/chat/ContentChunk.ts"
import { serializeCustomElementPayloadToMarkdownTag } from "../../records/chat/customElementTag.ts"
import { aMessage } from "../../records/chat/fixtures/aMessage.ts"
import { MAX_RESPONSE_PREVIEW_LENGTH, buildResponsePreview } from "./buildResponsePreview.ts"
import { stripMarkdown } from "./stripMarkdown.ts"

/** The same, one plain pattern a step: easy to check, and slow on some texts. */
const plainSteps: readonly (readonly [RegExp, string])[] = [
  [/```[\s\S]*?```/g, " "],
  [/```.*\n?/g, " "],
  [/!\[[^\]]*\]\([^)]*\)/g, " "],
  [/\[([^\]]*)\]\([^)]*\)/g, "$1"],
  [/^[ \t]{0,3}#{1,6}[ \t]+/gm, ""],
  [/^[ \t]{0,3}>[ \t]?/gm, ""],
  [/^[ \t]{0,3}(?:[-*_][ \t]*){3,}$/gm, " "],
  [/^\s*[-*+][ \t]+/gm, " "],
  [/^\s*\d{1,3}[.)][ \t]+/gm, " "],
  [/\*\*([^*]+)\*\*/g, "$1"],
  [/\*(?!\s)([^*\n]+?)(?<!\s)\*/g, "$1"],
  [/__([^_]+)__/g, "$1"],
  [/~~([^~]+)~~/g, "$1"],
  [/`([^`\n]+)`/g, "$1"]
]

test("marks go, and what they marked stays", () => {
  const answer =
    "# Cold room\n\n> **4 hours** and *40 minutes*, see [the log](https://a.example)\n\n- shut the `door`\n1. ~~wait~~\n```js\nrun()\n```\n![plan](plan.png)"
  // Stripping leaves spaces and line breaks where marks stood, so they are collapsed before
  // comparing.
  expect(stripMarkdown(answer).replace(/\s+/g, " ").trim()).toBe(
    "Cold room 4 hours and 40 minutes, see the log shut the door wait"
  )
})

test("any text comes out as from the plain patterns", () => {
  const pieces = [
    ...Array.from("ab \t\n\r[]()!*_~`#>-+1."),
    "```",
    "**",
    "](",
    "\n\n",
    "\n- ",
    "1) "
  ]
  // A fixed seed gives the same texts on each run, so a failure can be repeated. The first step
  // makes 7 * 48271 = 337897, which modulo 24 gives a text of one piece. Products stay far below
  // the largest exact integer.
  let seed = 7
  const next = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below
  for (let count = 0; count < 20_000; count += 1) {
    const text = Array.from({ length: next(24) }, () => pieces[next(pieces.length)]).join("")
    // The order of the patterns counts: were links replaced before images, `![plan](plan.png)`
    // would leave "!plan".
    const expected = plainSteps.reduce((rest, [pattern, by]) => rest.replace(pattern, by), text)
    expect(stripMarkdown(text), JSON.stringify(text)).toBe(expected)
  }
})

const anAnswer = (text: string) =>
  aMessage({ role: "assistant", contentChunks: [{ type: "text", text }] })

// With work that grows by the square each would take minutes.
test.for(["\n", " \n", "![", "[a](", "*a", "- ", "`", '<custom-element payload="'])(
  "a long answer of %j ends",
  (piece) => {
    const answer = anAnswer(piece.repeat(1_000_000 / piece.length))
    // Pieces of white space alone give null, which counts as length 0 here.
    expect((buildResponsePreview(answer) ?? "").length).toBeLessThanOrEqual(
      MAX_RESPONSE_PREVIEW_LENGTH + 1
    )
  }
)

test("a preview is cut between whole signs", () => {
  // Each cheese takes two UTF-16 units, so 200 of them are 400 units and still fit. One more sign
  // leaves 199 and the ellipsis.
  const full = "🧀".repeat(MAX_RESPONSE_PREVIEW_LENGTH)
  expect(buildResponsePreview(anAnswer(full))).toBe(full)
  expect(buildResponsePreview(anAnswer(`${full}!`))).toBe(
    `${"🧀".repeat(MAX_RESPONSE_PREVIEW_LENGTH - 1)}…`
  )
})

test("what the model thought on its way is no answer", () => {
  // It stands before the answer, so a preview that kept it would begin with the wrong words.
  const thought = { type: "text", text: "They want a number.", _context: { type: "reasoning" } }
  const answer = anAnswer("Four hours.")
  const contentChunks = [thought as ContentChunk, ...(answer.contentChunks ?? [])]
  expect(buildResponsePreview({ ...answer, contentChunks })).toBe("Four hours.")
})

test("a preview has the words around a card", () => {
  const card = serializeCustomElementPayloadToMarkdownTag({ type: "image", attributes: {} })
  expect(buildResponsePreview(anAnswer(`${card}\n\nThree boxes.`))).toBe("Three boxes.")
})

test("only a finished answer with text has a preview", () => {
  // The fence is removed with its code, which leaves no words. The next two have text and differ
  // from a good answer in one field each.
  expect(buildResponsePreview(anAnswer("```\ncode\n```"))).toBeNull()
  expect(buildResponsePreview({ ...anAnswer("a"), generationStatus: "error" })).toBeNull()
  expect(buildResponsePreview({ ...anAnswer("a"), role: "user" })).toBeNull()
})
