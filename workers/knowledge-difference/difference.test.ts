/*
 * Checks the comparison from two texts to the marked tree, drawn as a short string so that a whole
 * result fits into one case. Two further tests take the pairing of lines by itself and the time
 * that a complete rewrite needs.
 */
import { expect, it } from "vitest"
import type { MarkdownNode } from "#engines/markdown/index.ts"
import { busyMs } from "#scripts/measure.ts"
import { DIFF_PROPERTY } from "#shared/records/knowledge/difference.ts"
import { compareTexts } from "./compareTexts.ts"
import { buildSegments } from "./segments.ts"

/** "+p(…)" is an added paragraph, "{…}" are marked words. */
function draw(node: MarkdownNode): string {
  const { type, children, data } = node
  const { value = "", url } = node as { readonly value?: string; readonly url?: string }
  if (type === "text") return value
  const isList = type === "root" || type === "list"
  // Blocks next to each other need a blank between them; the pieces of a paragraph join directly,
  // so blanks in the text show as they are.
  const content = children?.map(draw).join(isList ? " " : "") ?? value
  if (type === "root") return content
  // Marked words look the same on both sides; the sign of the block around them tells whether they
  // went or came.
  if (type.endsWith("Word")) return `{${content}}`
  const sign = { added: "+", removed: "-" }[String(data?.hProperties?.[DIFF_PROPERTY])] ?? ""
  const name = { paragraph: "p", listItem: "li", list: "ul" }[type] ?? type
  return `${sign}${name}(${content}${url === undefined ? "" : ` → ${url}`})`
}

const compare = (oldContent: string, newContent: string): string =>
  draw(compareTexts({ oldContent, newContent, path: "/a.md" }).root)

// Where `A c` becomes `A b c`, the old half has no braces because all of its words are still
// there. A change inside a code block shows the whole block twice, as it was and as it is.
it.each([
  { when: "nothing changed", old: "A\n", now: "A\n", shown: "p(A)" },
  { when: "only blanks changed", old: "A  b\n", now: "A b\n", shown: "p(A b)" },
  { when: "a word came", old: "A c\n", now: "A b c\n", shown: "-p(A c) +p(A {b }c)" },
  {
    when: "two words changed side by side",
    old: "A b c d\n",
    now: "A x y d\n",
    shown: "-p(A {b c} d) +p(A {x y} d)"
  },
  {
    when: "an item changed between others",
    old: "- a\n- b\n- c\n",
    now: "- a\n- x\n- c\n",
    shown: "ul(li(p(a)) -li(p({b})) +li(p({x})) li(p(c)))"
  },
  {
    when: "an item changed above a nested one",
    old: "- a\n  - deep\n",
    now: "- b\n  - deep\n",
    shown: "ul(-li(p({a})ul(li(p(deep)))) +li(p({b})ul(li(p(deep)))))"
  },
  {
    when: "a link is defined elsewhere",
    old: "See [it][1]\n\n[1]: https://a.example\n",
    now: "Read [it][1]\n\n[1]: https://a.example\n",
    shown: "-p({See} link(it → https://a.example)) +p({Read} link(it → https://a.example))"
  },
  {
    when: "lines with the same words stand elsewhere",
    old: "```\nif a:\n    return 1\nreturn 1\n```\n",
    now: "```\nreturn 1\n```\n",
    shown:
      "-knowledgeDiffBlock(code(if a:\n    return 1\nreturn 1)) +knowledgeDiffBlock(code(return 1))"
  },
  {
    when: "an item moved below another one",
    old: "- a\n  - b\n- c\n",
    now: "- a\n- c\n  - b\n",
    shown: "ul(-li(p(a)ul(li(p({b})))) +li(p(a)) -li(p(c)) +li(p(c)ul(li(p({b})))))"
  },
  {
    when: "a line of code changed",
    old: "```\na\nb\n```\n",
    now: "```\na\nc\n```\n",
    shown: "-knowledgeDiffBlock(code(a\nb)) +knowledgeDiffBlock(code(a\nc))"
  }
])("marks what differs when $when", ({ old, now, shown }) => {
  expect(compare(old, now)).toBe(shown)
})

const line = (type: "removed" | "added", content: string) => ({ type, content: `${content}\n` })

// `Nobody knows why` has no partner, hence the one null. It is expected first, ahead of both
// pairs, although it goes in third.
it("pairs the lines that are alike", () => {
  const segments = buildSegments([
    line("removed", "The room is cold"),
    line("removed", "The milk is fresh"),
    line("added", "Nobody knows why"),
    line("added", "The room is cold now"),
    line("added", "The milk is fresh now")
  ])
  expect(segments.map(({ counterpartContent }) => counterpartContent?.trim() ?? null)).toEqual([
    null,
    "The room is cold now",
    "The milk is fresh now",
    "The room is cold",
    "The milk is fresh"
  ])
})

/**
 * Each of the 4000 paragraphs repeats a word of its own twelve times, so the texts for `a` and `b`
 * have no written line in common.
 */
const write = (word: string) =>
  Array.from({ length: 4000 }, (_, line) => `${word}${line} `.repeat(12)).join("\n\n")

it("ends in time, whatever was rewritten", () => {
  const texts = { oldContent: write("a"), newContent: write("b"), path: "/a.md" }
  const compare = () => expect(compareTexts(texts).patch).toContain("+b0 ")
  // Far above the 600 ms of the comparison, because parsing does not stop at that limit.
  expect(busyMs(compare)).toBeLessThan(10_000)
})
