/*
 * Checks which plain texts are turned into markdown or a code block and which give null, and that
 * a huge line does not hold up the paste.
 */
import { expect, it } from "vitest"
import { busyMs } from "#scripts/measure.ts"
import { getAutoformattedMarkdownPasteText } from "./getAutoformattedMarkdownPasteText.ts"

// The Python case has a heading sign in its first line, yet the language found wins and the text
// is fenced. Between the last two rules stands no key with a colon, so they are no front matter.
it.each([
  { what: "nothing but blanks", text: " \n ", gives: null },
  { what: "a sentence", text: "Call me at 5 - or later.", gives: null },
  { what: "two lines of prose", text: "Dear Ada,\nsee you soon.", gives: null },
  { what: "markdown", text: "# Plan\r\n\r\n- a\r\n- b", gives: "# Plan\n\n- a\n- b" },
  { what: "one line of code", text: "const a = 1;", gives: null },
  {
    what: "code with a comment that looks like a heading",
    text: "# adds\ndef add(a, b):\n  return a + b",
    gives: "```python\n# adds\ndef add(a, b):\n  return a + b\n```"
  },
  {
    what: "code of no known language",
    text: "x := 1;\ny := 2;",
    gives: "```\nx := 1;\ny := 2;\n```"
  },
  {
    what: "front matter",
    text: "---\ntitle: Plan\n---\nText",
    gives: "```yaml\ntitle: Plan\n```\nText"
  },
  { what: "nothing but front matter", text: "---\na: 1\n---", gives: "```yaml\na: 1\n```" },
  { what: "rules around a text", text: "---\nText\n---", gives: null }
])("pastes $what as $gives", ({ text, gives }) => {
  // Answers for text/html too, but without tags there, so no case counts as formatted.
  expect(getAutoformattedMarkdownPasteText({ getData: () => text })).toBe(gives)
})

// The line has two million characters, of which only the first 10,000 are judged.
it("judges a long line in no time", () => {
  const text = `let ${"let a = b:".repeat(200_000)}\n| `
  const paste = () => getAutoformattedMarkdownPasteText({ getData: () => text })
  expect(busyMs(paste)).toBeLessThan(1000)
})
