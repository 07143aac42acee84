/*
 * Checks what a reader sees while a text is still being written, and what changes once it is
 * finished. Single moments go through `preview`, which parses a text in a state that is not
 * finalized; tests of a sequence keep one state and append to it, so their chunks must come in
 * order. Setting `finalized` and parsing again gives the finished tree, after which the state can
 * be compacted.
 */
import { describe, expect, it } from "vitest"
import { toHtml } from "./fixtures/toHtml.ts"
import {
  type ParserState,
  appendSource,
  compactFinalizedState,
  createInitialParserState,
  parseMarkdown,
  parseSource
} from "./index.ts"

describe("a text that still grows", () => {
  // A block is held back while the next characters could still make it something else: `1` may
  // become `1.`, a list marker. In the last case the head has two columns, so the row cut after
  // `**c` is filled up with an empty cell, and its bold text is closed ahead.
  it.each([
    { when: "a digit could become a list marker", text: "1", shows: "" },
    { when: "digits could still be anything", text: "1 2", shows: "" },
    { when: "words follow a number", text: "1 2 go", shows: "<p>1 2 go</p>\n" },
    { when: "an underline has two characters", text: "Title\n==", shows: "<p>Title</p>\n" },
    { when: "an underline has three characters", text: "Title\n===", shows: "<h1>Title</h1>\n" },
    { when: "an underline is complete", text: "Title\n-\n", shows: "<h2>Title</h2>\n" },
    { when: "an item has no text yet", text: "- a\n- ", shows: "<ul>\n<li>a</li>\n</ul>\n" },
    { when: "a list has no item with text", text: "-\n- ", shows: "" },
    { when: "a code fence is being written", text: "a\n\n```t", shows: "<p>a</p>\n" },
    { when: "a definition is being written", text: "[a]: https://a.b", shows: "" },
    { when: "a table is being written", text: "a\n| b | c |\n|--", shows: "<p>a</p>\n" },
    {
      when: "a row is being written",
      text: "| a | b |\n|---|---|\n| **c",
      shows:
        "<table>\n<thead>\n<tr>\n<th>a</th>\n<th>b</th>\n</tr>\n</thead>\n" +
        "<tbody>\n<tr>\n<td><strong>c</strong></td>\n<td></td>\n</tr>\n</tbody>\n</table>\n"
    }
  ])("shows no half blocks: $when", ({ text, shows }) => {
    expect(toHtml(preview(text))).toBe(shows)
  })

  it.each([
    { text: "a **b", shows: "a <strong>b</strong>" },
    { text: "a **b*", shows: "a <strong>b</strong>" },
    { text: "a **b**", shows: "a <strong>b</strong>" },
    { text: "*a **b", shows: "<em>a <strong>b</strong></em>" },
    { text: "a **", shows: "a " },
    { text: "a ~~b", shows: "a ~~b" },
    { text: "a `b *c", shows: "a <code>b *c</code>" },
    { text: "a ``b`", shows: "a <code>b</code>" },
    { text: "a `", shows: "a " },
    { text: "a <https://b.c/d", shows: 'a <a href="https://b.c/d">https://b.c/d</a>' },
    { text: "a <htt", shows: "a " },
    { text: "a <span cl", shows: "a &lt;span cl" },
    { text: "a [b", shows: "a b" },
    { text: "a [b]", shows: "a b" },
    { text: "a [b](https://c.d/e", shows: 'a <a href="">b</a>' },
    { text: "a [1", shows: "a [1" },
    { text: "a [1]", shows: "a [1]" },
    { text: "a [1][2", shows: "a [1][2" },
    { text: "a $b `c", shows: "a $b <code>c</code>" },
    { text: "a ![b](https://c.d/e", shows: "a " },
    { text: "a https://b.c", shows: 'a <a href="https://b.c">https://b.c</a>' },
    { text: "a $x^2", shows: "a " },
    { text: "a $5 and **b", shows: "a $5 and <strong>b</strong>" },
    { text: "a \\(x^2", shows: "a <math>x^2</math>" },
    { text: "a \\", shows: "a " },
    { text: "a &am", shows: "a " },
    { text: "a \ud83d", shows: "a" }
  ])("closes inline content ahead or holds it back: $text", ({ text, shows }) => {
    expect(toHtml(preview(text))).toBe(`<p>${shows}</p>\n`)
  })

  it("marks what is open and what was closed ahead", () => {
    // Two marks differ here: `unfinished` is on every block around the end of the text,
    // `optimistic` on the inline node that was closed before its closer came. The text node itself
    // carries neither.
    expect(preview("- *a").children).toEqual([
      {
        type: "list",
        ordered: false,
        start: null,
        spread: false,
        children: [
          {
            type: "listItem",
            checked: null,
            spread: false,
            children: [
              {
                type: "paragraph",
                children: [
                  {
                    type: "emphasis",
                    children: [{ type: "text", value: "a" }],
                    data: { quorvelMarkdown: { optimistic: true } }
                  }
                ],
                data: { quorvelMarkdown: { unfinished: true } }
              }
            ],
            data: { quorvelMarkdown: { unfinished: true } }
          }
        ],
        data: { quorvelMarkdown: { unfinished: true } }
      }
    ])
  })

  it("keeps the last line break of code until the fence closes", () => {
    const state = createInitialParserState()
    const valueAfter = (chunk: string) => {
      const [code] = parseSource(appendSource(state, chunk)).ast.children
      // Gives `false` when the first block is not code, which no expected value equals.
      return code?.type === "code" && code.value
    }
    // Backticks on a new line may be the closing fence, so they are not shown as code. Even three
    // of them decide nothing, since other text could follow on their line; only the line break
    // closes the block, and then the value loses its last one.
    expect(["```ts\na\n", "``", "`", "\n"].map(valueAfter)).toEqual(["a\n", "a\n", "a\n", "a"])
  })

  it("makes links of earlier labels when their definitions come", () => {
    const state = createInitialParserState()
    const htmlAfter = (chunk: string) => toHtml(parseSource(appendSource(state, chunk)).ast)
    // The blank line ends the quote, yet its labels must stay open to definitions that come later,
    // outside it. Each step below adds to the same state and changes a paragraph that was complete
    // long before.
    expect(htmlAfter("> [a], [b][c] and [^d]\n\n")).toContain("<p>[a], [b][c] and [^d]</p>")
    expect(htmlAfter("[a]: /a\n")).toContain('<p><a href="/a">a</a>, [b][c] and [^d]</p>')
    expect(htmlAfter("[c]: /c 'C'\n\n[^d]: note")).toContain(
      '<p><a href="/a">a</a>, <a href="/c" title="C">b</a> and <sup>d</sup></p>'
    )
  })

  it("expects the text of a numbered note until the end", () => {
    const state = appendSource(createInitialParserState(), "a [^1], b [^2]\n\n[^1]: note")
    // `[^2]` has no note yet, but one may still come, so it is shown as a reference for now.
    expect(toHtml(parseSource(state).ast)).toContain("<p>a <sup>1</sup>, b <sup>2</sup></p>")
    // No text is added here: the same source must give another tree once it is final, so an
    // earlier result cannot simply be returned again.
    state.finalized = true
    expect(toHtml(parseSource(state).ast)).toContain("<p>a <sup>1</sup>, b [^2]</p>")
  })

  it("tells which block the text has not closed", () => {
    const state = appendSource(createInitialParserState(), "text\n| a |\n|---|\n| b |")
    // The offset is where the open block begins: `text` and its line break take up 0 to 4, so the
    // table starts at 5.
    expect(parseSource(state).diagnostics).toEqual([
      {
        code: "unfinished-input",
        message: "Input is still unfinished around the trailing table.",
        offset: 5
      }
    ])
  })
})

describe("a finished text", () => {
  it("takes no more text, and needs no memory once it is compacted", () => {
    const state = appendSource(createInitialParserState(), "**a")
    state.finalized = true
    expect(parseSource(state).ast).toEqual(parseMarkdown("**a"))
    compactFinalizedState(state)
    expect(state.source).toBe("")
    // An empty chunk adds nothing and is accepted even after the end; only real text throws.
    expect(appendSource(state, "")).toBe(state)
    expect(() => appendSource(state, "b")).toThrow("Cannot append source after finalization.")
  })
})

/**
 * Leaves `finalized` unset, so the end of the text counts as open. Each call has a state of its
 * own.
 */
function preview(text: string) {
  const state: ParserState = appendSource(createInitialParserState(), text)
  return parseSource(state).ast
}
