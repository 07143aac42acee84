/*
 * Checks that a document read from markdown can be changed and written back with only the lines of
 * the change touched. READMEs of installed packages are given a word, or have their blocks written
 * and read again. A small sample then goes through single edits, each compared with the exact
 * lines it may take away or bring.
 */
import { globSync, readFileSync } from "node:fs"
import type { Node, Schema } from "prosemirror-model"
import { EditorState, type Transaction } from "prosemirror-state"
import { expect, it } from "vitest"
import { MarkdownFile } from "./MarkdownFile.ts"
import { readMarkdown } from "./readMarkdown.ts"
import { writeMarkdown } from "./writeMarkdown.ts"

const allReadmes = globSync("node_modules/{*,@*/*}/README.md").toSorted()
const readmes = allReadmes.slice(0, 400)

it("has files to read", () => {
  // With no files found, the tests on READMEs below would pass without having read one.
  expect(readmes.length).toBeGreaterThan(300)
})

/** The file with a word in the middle. */
function addWord(path: string) {
  const text = readFileSync(path, "utf8")
  const file = new MarkdownFile(text)
  const place = findText(file.doc)
  if (place === null) return null
  const { tr } = EditorState.create({ doc: file.doc })
  // Blocks without the word stay the same node objects, and by that `write` finds their source.
  const changed = tr.insertText("zqzq", place).doc
  return { text, changed, written: file.write(changed) }
}

it("leaves out no block that nobody touched", () => {
  const spoilt = allReadmes.filter((path) => {
    const added = addWord(path)
    const { blocks } = readMarkdown(added?.text ?? "")
    // One may be missing: the block that took the word.
    return blocks.filter(({ source }) => !added?.written.includes(source)).length > 1
  })
  expect(spoilt).toEqual([])
})

it("writes a word into the lines of its block, and nothing else", () => {
  const spoilt = readmes.flatMap((path) => {
    const added = addWord(path)
    if (!added) return []
    const { text, changed, written } = added
    const isRight =
      isSameBut(text, written, "zqzq") &&
      writeMarkdown(new MarkdownFile(written).doc.children) === writeMarkdown(changed.children)
    return isRight ? [] : [path]
  })
  expect(spoilt).toEqual([])
})

it("writes every block so that it reads as the same", () => {
  const spoilt = readmes.flatMap((path) => {
    // Reading the whole file gathers its link definitions here; a block read alone needs them to
    // recognise its links.
    const context = { references: {} }
    return readMarkdown(readFileSync(path, "utf8"), context)
      .blocks.filter(({ node }) => {
        const written = writeMarkdown([node])
        return writeMarkdown(readMarkdown(written, { ...context }).doc.children) !== written
      })
      .map(({ source }) => `${path}: ${source.slice(0, 200)}`)
  })
  expect(spoilt).toEqual([])
})

/** In the middle of the document, behind the first letter of a text. */
function findText(doc: Node): number | null {
  let found: number | null = null
  doc.descendants((node, position, parent) => {
    const isText = node.isText && parent?.type.name !== "source_block" && /^\w\w/.test(node.text!)
    // Ends at the last fitting text of the first half, or at the very first one if that half has
    // none.
    if (isText && (found === null || position < doc.content.size / 2)) found = position + 1
  })
  return found
}

function isSameBut(before: string, after: string, word: string): boolean {
  const at = after.indexOf(word)
  return after.slice(0, at) + after.slice(at + word.length) === before
}

/**
 * A block written anew would show: an item gets one blank behind its `*` then, not the two that
 * stand here.
 */
const file = `---
title: Plan
---

# Plan
*  one
*  _two_ and [the docs][docs]

<!-- kept -->
1. [ ] call
1. [x] write

[](#costs)

Costs \\$5, \`a\` | b.
Second  line.

| Name | Size |
|------|-----:|
| left | 1    |

[docs]: https://example.com
`

interface Tools {
  readonly tr: Transaction
  readonly schema: Schema
  /** The place behind a text of the document. */
  readonly after: (text: string) => number
}

/** Each change as the lines that it took away and the ones that it brought. */
it.each<{ when: string; change: (tools: Tools) => Transaction; gives: string[] }>([
  {
    when: "a word is added to an item",
    change: ({ tr, after }) => tr.insertText(" more", after("docs")),
    gives: ["-*  _two_ and [the docs][docs]", "+*  _two_ and [the docs][docs] more"]
  },
  {
    when: "a blank is typed at the end of a paragraph",
    // Markdown drops blanks at the end of a paragraph, so the document differs but the file does
    // not.
    change: ({ tr, after }) => tr.insertText(" ", after("line.")),
    gives: []
  },
  {
    when: "an item is split",
    // Depth 2 splits the paragraph and its item. The 4 steps lead out of both and into the new
    // two.
    change: ({ tr, after }) => tr.split(after("one"), 2).insertText("new", after("one") + 4),
    gives: ["+* new"]
  },
  {
    when: "a task is done",
    // Back over the 4 letters of "call", then over the openings of the paragraph and the item, to
    // the place before the item.
    change: ({ tr, after }) => tr.setNodeAttribute(after("call") - 6, "checked", true),
    gives: ["-1. [ ] call", "+1. [x] call"]
  },
  {
    when: "a cell is changed",
    change: ({ tr, after }) => tr.insertText("b", after("left")),
    gives: ["-| left | 1    |", "+| leftb | 1    |"]
  },
  {
    when: "a heading right above a list becomes text",
    // The list was read below a heading. Below a paragraph it is parted by a blank line, hence the
    // lone "+".
    change: ({ tr, schema, after }) =>
      tr.setBlockType(after("Plan"), after("Plan"), schema.nodes.paragraph!),
    gives: ["-# Plan", "+Plan", "+"]
  },
  {
    when: "signs are typed that mean something",
    change: ({ tr, after }) => tr.insertText(" <b> *x*", after("line.")),
    gives: ["-Second  line.", "+Second  line. \\<b> \\*x\\*"]
  },
  {
    when: "a note is written, and what refers to it",
    change({ tr, after }) {
      // "[^2]" takes 4 places, and the split adds 2 more: the end of the old paragraph and the
      // start of the new one.
      const end = after("line.")
      return tr
        .insertText("[^2]", end)
        .split(end + 4)
        .insertText("[^2]: Why", end + 6)
    },
    gives: ["-Second  line.", "+Second  line.[^2]", "+", "+[^2]: Why"]
  }
])("changes only what belongs to it when $when", ({ change, gives }) => {
  // The second round has a byte order mark and `\r\n`; as `diffLines` splits at `\n`, each
  // expected line then ends in `\r`.
  for (const text of [file, `\uFEFF${file.replaceAll("\n", "\r\n")}`]) {
    const opened = new MarkdownFile(text)
    const state = EditorState.create({ doc: opened.doc })
    const changed = change({
      tr: state.tr,
      schema: state.schema,
      after: placeAfter(opened.doc)
    }).doc
    const written = opened.write(changed)
    expect(diffLines(text, written)).toEqual(
      gives.map((line) => line + (text === file ? "" : "\r"))
    )
    expect(opened.write(opened.doc)).toBe(text)
  }
})

function placeAfter(doc: Node) {
  return (text: string) => {
    let place = 0
    doc.descendants((node, position, parent) => {
      // The last match wins, so source blocks are left out: "docs" would else be found in the link
      // definition at the end.
      const index = parent?.type.name === "source_block" ? -1 : (node.text ?? "").indexOf(text)
      if (index >= 0) place = position + index + text.length
    })
    return place
  }
}

function diffLines(before: string, after: string): string[] {
  const old = before.split("\n")
  const now = after.split("\n")
  // Only equal lines at both ends are dropped. An untouched line between two changes would be
  // listed as removed and as added.
  while (old.length > 0 && now.length > 0 && old[0] === now[0]) {
    old.shift()
    now.shift()
  }
  while (old.length > 0 && now.length > 0 && old.at(-1) === now.at(-1)) {
    old.pop()
    now.pop()
  }
  return [...old.map((line) => `-${line}`), ...now.map((line) => `+${line}`)]
}
