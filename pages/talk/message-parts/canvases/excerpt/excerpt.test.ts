/*
 * Checks the excerpt from its parts up to the whole: splitting lines, ending them between words,
 * following open blocks, estimating heights, and then the reader that uses all of these.
 */
import { expect, it } from "vitest"
import { createExcerptReader } from "./createExcerptReader.ts"
import { estimateLineHeight } from "./estimateLineHeight.ts"
import { getBoundedLineEnd, readLine } from "./markdownLines.ts"
import { updateOpenFence } from "./updateOpenFence.ts"

// A carriage return with a line feed is one ending, so the offset moves from 1 to 3; in the other
// order they are two endings.
it.each([
  { content: "a\r\nb", from: 0, line: { text: "a", nextOffset: 3 } },
  { content: "a\rb", from: 0, line: { text: "a", nextOffset: 2 } },
  { content: "a\n\rb", from: 0, line: { text: "a", nextOffset: 2 } },
  { content: "a\nbc", from: 2, line: { text: "bc", nextOffset: 4 } },
  { content: "a\n", from: 2, line: { text: "", nextOffset: 2 } }
])("reads the line at $from of $content", ({ content, from, line }) => {
  expect(readLine(content, from)).toEqual(line)
})

// Of the first, "one two t" fits and is cut at its last blank, 7. A blank at the very start does
// not count, as the line would be empty.
it.each([
  { content: "one two three", start: 0, maximum: 9, end: 7 },
  { content: "one two three", start: 4, maximum: 99, end: 7 },
  { content: " endless", start: 0, maximum: 5, end: 5 }
])("ends a long line between words: $content", ({ content, start, maximum, end }) => {
  expect(getBoundedLineEnd(content, start, maximum)).toBe(end)
})

/** The closing line of the block that is open after these lines. */
const openAfter = (...lines: readonly string[]) =>
  lines.reduce<ReturnType<typeof updateOpenFence>>(updateOpenFence, null)?.closingLine

// A run closes a block only if it has the same sign, is at least as long and has nothing but
// blanks behind it.
it.each([
  { lines: ["```js", "let a", "````  "], open: undefined },
  { lines: [" ````", "```"], open: " ````" },
  { lines: ["~~~", "```", "$$"], open: "~~~" },
  { lines: ["```", "``` js"], open: "```" },
  { lines: ["    ```"], open: undefined },
  { lines: ["  $$ ", "```"], open: "  $$" },
  { lines: ["$$", "      $$ "], open: undefined },
  { lines: ["$$ x"], open: undefined }
])("knows what is open after $lines", ({ lines, open }) => {
  expect(openAfter(...lines)).toBe(open)
})

// 81 characters are one more than a line holds, so text takes two lines, but code does not wrap.
it("estimates what a line takes", () => {
  const inCode = updateOpenFence(null, "```")
  const [line, blank] = [estimateLineHeight("word", null), estimateLineHeight(" ", null)]
  expect(estimateLineHeight("w".repeat(81), null)).toBe(2 * line)
  expect(estimateLineHeight("w".repeat(81), inCode)).toBe(line)
  expect(estimateLineHeight("", inCode)).toBe(blank)
  const heights = ["  ###### a", "####### a", "#a", "[![](a) ![b](c)", "<IMG src=a>", "![a] (b)"]
  expect(heights.map((text) => estimateLineHeight(text, null))).toEqual([
    44,
    line,
    line,
    320,
    320,
    line
  ])
})

// The prefixes also end between a carriage return and its line feed and inside the code block,
// where going on from a wrong place would show.
it("reads a growing text as it would read the whole", () => {
  const text = `# Cheese\r\n\r\n${"Milk and time. ".repeat(9)}\r\n\`\`\`js\nlet rind\n\`\`\`\n`
  const grow = createExcerptReader()
  for (let length = 0; length <= text.length; length += 1) {
    const part = text.slice(0, length)
    expect(grow(part)).toEqual(createExcerptReader()(part))
  }
  // A changed beginning must make the reader start over.
  const changed = text.replace("Cheese", "Butter")
  expect(grow(changed)).toEqual(createExcerptReader()(changed))
})

it("fills a card and then reads no more", () => {
  const read = createExcerptReader()
  // The first two lines take 24 + 12 pixels. Of the 364 left, 15 lines of 24 fit, which makes 396.
  const full = read(`Intro\n\n${"many words ".repeat(1000)}`)
  expect(full.isCut).toBe(true)
  expect(full.text).toMatch(/^Intro\n\n(many words )+many$|words$/)
  expect(full.heightPx).toBeLessThanOrEqual(400)
  // `toBe` asks for the same object: a full card is not read again.
  expect(read(`Intro\n\n${"many words ".repeat(9000)}`)).toBe(full)
  const code = createExcerptReader()(`~~~~\n${"line\n".repeat(99)}`)
  expect(code.text.endsWith("line\n~~~~")).toBe(true)
  expect(createExcerptReader()("![".repeat(1_000_000)).text.length).toBeLessThan(20_000)
})
