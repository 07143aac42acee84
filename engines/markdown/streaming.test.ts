/*
 * Checks that cutting a text into chunks changes nothing but the moments at which trees appear.
 * `stream` yields a tree after each chunk and a finished one last; the tests compare these with
 * the tree of the whole text, with copies taken earlier, and with each other to see which nodes
 * were reused. Examples of the CommonMark specification and random texts serve as input, cut at
 * random places.
 */
import collection from "commonmark-spec"
import { isDeepStrictEqual } from "node:util"
import { describe, expect, it, vi } from "vitest"
import { createAnswer, createRandom, createRandomText, cutAtRandom } from "./fixtures/texts.ts"
import {
  type MarkdownNode,
  type MarkdownTransform,
  type MarkdownTransformPlan,
  type ParserState,
  type Text,
  appendSource,
  createInitialParserState,
  createMarkdownTransformPlan,
  parseMarkdown,
  parseSource
} from "./index.ts"

const random = createRandom(1)
/**
 * The specification writes tabs as arrows. Its examples come first, so the tests that take only
 * 2000 texts still include them.
 */
const texts = [
  ...collection.tests.map(({ markdown }) => markdown.replaceAll("→", "\t")),
  ...Array.from({ length: 4000 }, () => createRandomText(random))
]

/** Thousands of texts take a while on a busy machine. */
const LONGEST_MS = 30_000

/** The trees after each chunk, and the finished one. */
function* stream(
  chunks: readonly string[],
  transforms?: readonly MarkdownTransform[]
): Generator<MarkdownNode> {
  const state = createInitialParserState()
  const plan = createMarkdownTransformPlan(transforms, true)
  // Each tree is handed out before the next chunk is appended, so a caller can look at it or copy
  // it in between.
  for (const chunk of chunks) yield parseSource(appendSource(state, chunk), plan).ast
  yield finish(state, plan)
}

function finish(state: ParserState, plan?: MarkdownTransformPlan | null): MarkdownNode {
  state.finalized = true
  return parseSource(state, plan).ast
}

describe("a text in chunks", () => {
  it(
    "gives the finished tree of the whole text, however it is cut",
    () => {
      for (const text of texts) {
        const chunks = cutAtRandom(text, random)
        // The chunks stand on both sides only so that a failure prints how the text was cut.
        expect({ chunks, tree: [...stream(chunks)].at(-1) }).toEqual({
          chunks,
          tree: parseMarkdown(text)
        })
      }
    },
    LONGEST_MS
  )

  it.each([
    { end: "a cell", chunks: ["| a | b |\n|---|---|\n", "x| a |", " \\", "| b"] },
    { end: "a wide space of a cell", chunks: ["|a|\n|-|\n|b\u00a0", "|"] },
    { end: "the marker of a quote", chunks: [">     x\n>", "     y"] },
    { end: "what may close a code block", chunks: ["```\n````` ", "`"] },
    { end: "a footnote before its text", chunks: ["` [^1] [a]\n\n[^1]: ", "x\n\n[a]: /u"] }
  ])("may be cut in $end", ({ chunks }) => {
    const text = chunks.join("")
    const state = createInitialParserState()
    for (const chunk of chunks) parseSource(appendSource(state, chunk))
    const whole = appendSource(createInitialParserState(), text)
    // Must come before `finish`, which finalizes the state: here both trees are still those of a
    // growing text.
    expect(parseSource(state).ast).toEqual(parseSource(whole).ast)
    expect(finish(state)).toEqual(parseMarkdown(text))
  })

  it(
    "shows the same tree for the same text so far, however it was cut",
    () => {
      for (const text of texts.slice(0, 2000)) {
        const chunks = cutAtRandom(text, random)
        let source = ""
        // The last tree is left out: it is the finished one, while the tree of the whole source
        // below is still open.
        for (const [index, tree] of [...stream(chunks)].slice(0, -1).entries()) {
          source += chunks[index]
          const whole = parseSource(appendSource(createInitialParserState(), source)).ast
          expect({ chunks, index, tree }).toEqual({ chunks, index, tree: whole })
        }
      }
    },
    LONGEST_MS
  )

  it(
    "leaves trees that were handed out as they are",
    () => {
      for (const text of texts.slice(0, 2000)) {
        const trees = []
        for (const tree of stream(cutAtRandom(text, random))) {
          trees.push({ tree, copy: structuredClone(tree) })
        }
        // Compared only after all chunks are parsed, so a later chunk that changed an earlier tree
        // shows up against its copy.
        for (const { tree, copy } of trees) expect(tree).toEqual(copy)
      }
    },
    LONGEST_MS
  )

  it("gives each tree a long list of its own", () => {
    const trees = [...stream([createList(999), createList(1500), createList(1)])]
    // Read when all trees exist: if they shared one array, the first would report 2500 items
    // instead of 999. The last length appears twice because the finished tree follows that of the
    // third chunk.
    const lengths = trees.map((tree) => tree.children?.[0]?.children?.length)
    expect(lengths).toEqual([999, 2499, 2500, 2500])
    expect(trees.at(-1)).toEqual(parseMarkdown(createList(2500)))
  })

  it.each([
    { content: "an answer", text: createAnswer(6000) },
    { content: "a table with gaps", text: createTable(40) },
    { content: "a long table", text: createTable(300) },
    { content: "a table that is transformed", text: createTable(40), transforms: [shout] },
    { content: "a long table that is transformed", text: createTable(300), transforms: [shout] }
  ])("keeps all nodes of $content that a chunk does not change", ({ text, transforms }) => {
    let previous: MarkdownNode | undefined
    for (const tree of stream(cutAtRandom(text, random), transforms)) {
      if (previous) expect(findCopy(previous, tree)).toBeNull()
      previous = tree
    }
  })

  it("is not searched for the same closer again and again", () => {
    // Each piece opens a formula and code, so 3000 pieces make 12,000 characters. Searching from
    // each piece to the end would pass over about 18 million; the limit is 120,000.
    const text = "\\(a`".repeat(3000)
    const searches = [vi.spyOn(String.prototype, "indexOf"), vi.spyOn(String.prototype, "includes")]
    parseSource(appendSource(createInitialParserState(), text))
    let searched = 0
    for (const { mock } of searches) {
      for (const [index, [wanted, from = 0]] of mock.calls.entries()) {
        // What a search costs is estimated by the characters before its match, or by the whole
        // rest when there is none.
        const rest = String(mock.contexts[index]).slice(from)
        searched += rest.split(wanted, 1)[0]?.length ?? 0
      }
    }
    // Comes before the expectation, so that a failure does not leave the spies in place for other
    // tests.
    vi.restoreAllMocks()
    expect(searched).toBeLessThan(10 * text.length)
  })
})

const shout: MarkdownTransform = {
  parentTypes: ["tableCell"],
  childTypes: ["text"],
  // Makes a new object at each call, so unchanged cells stay the same nodes only if earlier
  // results are reused.
  transformChild: (child) => ({ ...child, value: (child as Text).value.toUpperCase() }) as Text
}

/**
 * Each repeat adds two rows, the second with too few cells: 40 rows are 20 repeats. The blank line
 * before the last words ends the table.
 */
const createTable = (rows: number) =>
  `| a | b | c |\n|---|---|---|\n${"| a *b* | | c |\n| a |\n".repeat(rows / 2)}\nThe end.`

const createList = (length: number) => "- item\n".repeat(length)

/** A node that is equal to the one in its place before, or whose children are, but another object. */
function findCopy(previous: MarkdownNode, next: MarkdownNode): MarkdownNode | null {
  // The same object needs no look inside, since nothing below it can be a copy.
  if (previous === next) return null
  const areEqual = isDeepStrictEqual(previous.children, next.children)
  // Equal children in a new array count as a copy too, even when the node itself has changed.
  if (areEqual && previous.children !== next.children) return next
  if (areEqual && isDeepStrictEqual(previous, next)) return next
  for (const [index, child] of (next.children ?? []).entries()) {
    // A child that was not there before has nothing to be a copy of and is passed over.
    const before = previous.children?.[index]
    const copy = before && findCopy(before, child)
    if (copy) return copy
  }
  return null
}
