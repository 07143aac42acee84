/*
 * Runs transforms and phrasing helpers on parsed Markdown and compares the HTML, the node types or
 * the identity of nodes. The three small transforms below stand for the three kinds a plan knows:
 * shout sees single children, joinParagraphs sees neighbours and dropCode sees the whole list.
 * Tests of a growing text keep one parser state and one incremental plan across all parses,
 * because the caches live in the plan.
 */
import { describe, expect, it } from "vitest"
import { toHtml } from "../fixtures/toHtml.ts"
import {
  type MarkdownNode,
  type MarkdownTransform,
  type Paragraph,
  type Text,
  appendSource,
  createInitialParserState,
  createMarkdownTransformPlan,
  findPlainAbsoluteUris,
  mapPhrasingOutsideLinks,
  parseMarkdown,
  parseSource,
  singleItemOrderedListsToParagraphs,
  splitParagraphOnLiftedNodes,
  uriLinksFromText
} from "../index.ts"

/**
 * Reaches only text directly inside a paragraph or heading, so the b of "a *b*" stays lower case
 * in the first test.
 */
const shout: MarkdownTransform = {
  parentTypes: ["paragraph", "heading"],
  childTypes: ["text"],
  transformChild: (child) => ({ ...child, value: (child as Text).value.toUpperCase() }) as Text
}
const joinParagraphs: MarkdownTransform = {
  parentTypes: ["root"],
  // A run of paragraphs folds into one, as each combined node is the previous of the next call;
  // null leaves the pair apart.
  combineAdjacent: (previous, child) =>
    previous.type === "paragraph" && child.type === "paragraph"
      ? { ...previous, children: [...(previous.children ?? []), ...(child.children ?? [])] }
      : null
}
const dropCode: MarkdownTransform = {
  parentTypes: ["root", "blockquote"],
  // filter makes a new array even when it drops nothing, so the check with some is what keeps an
  // unchanged tree the same object.
  transform: (children) =>
    children.some(isCode) ? children.filter((child) => !isCode(child)) : children
}
const isCode = (node: MarkdownNode) => node.type === "code"

describe("a plan of transforms", () => {
  it("applies them in their order, from the leaves up", () => {
    const unstable_transforms = [shout, dropCode, joinParagraphs]
    // Dropping the code block first makes "a b", c and d neighbours that can join. In the other
    // order the code would still stand between them and two paragraphs would remain.
    const tree = parseMarkdown("a *b*\n\n    code\n\nc\n\nd\n\n> e\n>\n>     f", {
      unstable_transforms
    })
    expect(toHtml(tree)).toBe("<p>A <em>b</em>CD</p>\n<blockquote>\n<p>E</p>\n</blockquote>\n")
  })

  it("transforms a node once while the text grows, and keeps the results", () => {
    const seen: string[] = []
    const record: MarkdownTransform = {
      parentTypes: ["root"],
      transformChild: (child) => {
        seen.push(child.type)
        return child.type === "heading" ? { ...child, depth: 6 } : child
      }
    }
    const plan = createMarkdownTransformPlan([record, joinParagraphs], true)
    const state = createInitialParserState()
    // appendSource works on the shared state, so the chunks must be added and parsed one after
    // another with the same plan.
    const trees = ["# a\n\nb\n\nc\n\n---\n\n", "d", " e"].map(
      (chunk) => parseSource(appendSource(state, chunk), plan).ast
    )
    // The first four blocks are seen once in three parses. The last two entries are one growing
    // block, a new node as "d" and again as "d e".
    expect(seen).toEqual([
      "heading",
      "paragraph",
      "paragraph",
      "thematicBreak",
      "paragraph",
      "paragraph"
    ])
    expect(trees[2]?.children.slice(0, 3)).toEqual(trees[1]?.children.slice(0, 3))
    // toBe asks for the same object, not an equal one. Index 1 is the paragraph joined from b and
    // c, so the combined result has to be kept as well.
    for (const index of [0, 1, 2]) {
      expect(trees[2]?.children[index]).toBe(trees[1]?.children[index])
    }
  })

  it("does the same to a text of many blocks, whole or while it grows", () => {
    const plan = createMarkdownTransformPlan([dropCode, joinParagraphs], true)
    const grown = createMarkdownTransformPlan([shout, joinParagraphs], true)
    const state = createInitialParserState()
    const tree = () => parseSource(state, grown).ast
    for (let block = 1; block <= 600; block++) {
      appendSource(state, `a ${block}\n\n`)
      // The new block folds into the paragraph that the earlier parses already joined, so the root
      // keeps one child.
      expect(tree().children).toHaveLength(1)
    }
    expect(tree().children[0]?.children).toHaveLength(600)
    // This plan has met no node yet and gets all 600 blocks at once; dropCode returns its array
    // unchanged before the paragraphs join.
    expect(parseSource(state, plan).ast.children).toHaveLength(1)
    appendSource(state, "# b\n\nc")
    expect(tree().children.map(({ type }) => type)).toEqual(["paragraph", "heading", "paragraph"])
  })

  it("leaves a tree that nothing changes as it is", () => {
    // Neither transform finds work here: there is no code, and the list has two items.
    const plan = createMarkdownTransformPlan([dropCode, singleItemOrderedListsToParagraphs])
    const state = appendSource(createInitialParserState(), "a\n\n1. b\n2. c")
    expect(parseSource(state, plan).ast).toBe(parseSource(state).ast)
  })
})

// Only the first case is rewritten, with its own start number 5. The others fail on two items, on
// a bullet list and on an item of two paragraphs.
it.each([
  { markdown: "5. a *b*", html: "<p>5. a <em>b</em></p>\n" },
  { markdown: "1. a\n2. b", html: "<ol>\n<li>a</li>\n<li>b</li>\n</ol>\n" },
  { markdown: "- a", html: "<ul>\n<li>a</li>\n</ul>\n" },
  { markdown: "1. a\n\n   b", html: "<ol>\n<li>\n<p>a</p>\n<p>b</p>\n</li>\n</ol>\n" }
])("a lone numbered line is no list: $markdown", ({ markdown, html }) => {
  const unstable_transforms = [singleItemOrderedListsToParagraphs]
  expect(toHtml(parseMarkdown(markdown, { unstable_transforms }))).toBe(html)
})

it("finds the absolute URIs of a text, of any scheme", () => {
  const text =
    "See vscode://file/a:1, (https://a.b/c) <ssh://x> mailto:a@b.c. Not a:b, x:// or 1://y"
  // The end is exclusive, as slice takes it. Brackets, the comma and the full stop after the mail
  // address stay outside the ranges.
  expect(findPlainAbsoluteUris(text).map(({ start, end }) => text.slice(start, end))).toEqual([
    "vscode://file/a:1",
    "https://a.b/c",
    "ssh://x",
    "mailto:a@b.c"
  ])
})

it("makes links of plain URIs outside links", () => {
  const [paragraph] = parseMarkdown("a **vscode://b c** [vscode://d](e)").children
  const children = mapPhrasingOutsideLinks((paragraph as Paragraph).children, (node) =>
    node.type === "text" ? uriLinksFromText(node) : null
  )
  expect(toHtml({ type: "paragraph", children: children ?? [] })).toBe(
    '<p>a <strong><a href="vscode://b">vscode://b</a> c</strong> <a href="e">vscode://d</a></p>\n'
  )
})

it("lifts nodes out of a paragraph and leaves no white space beside them", () => {
  const [paragraph] = parseMarkdown("a ![b](c) **d ![e](f) g** ![h](i)").children
  const nodes = splitParagraphOnLiftedNodes(paragraph as Paragraph, (child) =>
    child.type === "image" ? ({ type: "html", value: child.alt } as MarkdownNode) : null
  )
  // The strong node is split around its image into d and g, and the blanks between the pieces
  // yield no paragraphs of their own.
  expect(nodes?.map(toHtml)).toEqual([
    "<p>a</p>\n",
    "b\n",
    "<p><strong>d</strong></p>\n",
    "e\n",
    "<p><strong>g</strong></p>\n",
    "h\n"
  ])
  expect(splitParagraphOnLiftedNodes(paragraph as Paragraph, () => null)).toBeNull()
})
