/*
 * Times the parser on growing and on whole texts and sets each time against a limit: a fixed
 * number, or a multiple of another run. Texts come from functions of a length, so one recipe
 * serves for 100 KB and for 50 KB. `stream` feeds a text in small chunks and parses after each,
 * `streamAtBest` repeats that to steady the figures, and the exported list pairs texts with
 * limits.
 */
import { createIncremarkParser } from "@incremark/core"
import MarkdownIt from "markdown-it"
import { type Bench, timed } from "#scripts/measure.ts"
import { createAnswer } from "./fixtures/texts.ts"
import {
  type MarkdownTransform,
  appendSource,
  createInitialParserState,
  createMarkdownTransformPlan,
  parseMarkdown,
  parseSource,
  singleItemOrderedListsToParagraphs
} from "./index.ts"

const LENGTH = 100_000

/**
 * Rounds the copies up and cuts the rest, so the length is exact: for 100,000 characters of `*a `
 * it joins 33,334 copies, 100,002 characters, and drops two.
 */
const repeat = (piece: string) => (length: number) =>
  piece.repeat(Math.ceil(length / piece.length)).slice(0, length)

const endlessTexts = {
  paragraph: repeat(
    "Words of a paragraph that goes on and on. Now and then there is a **bold** one or `code` in it, " +
      "but most of it is words after words, as in any other text that somebody writes. "
  ),
  list: repeat("- an item with **bold** words\n"),
  // The head comes on top of the length: 20 characters, in the half text too, which is too little
  // to shift the ratio.
  table: (length: number) =>
    `| a | b |\n|---|---|\n${repeat("| a cell | another *cell* |\n")(length)}`,
  "code block": (length: number) => `\`\`\`ts\n${repeat("const sum = a + b // words\n")(length)}`
}

/**
 * Many of these open something again and again without closing it: looking ahead to the end from
 * each opener would take quadratic time.
 */
const hostileTexts = {
  "[": repeat("["),
  "*": repeat("*"),
  "`": repeat("`"),
  "<": repeat("<"),
  ">": repeat(">"),
  "*a": repeat("*a "),
  "www.a.b(": repeat("www.a.b("),
  "\\(": repeat("\\("),
  "wide spaces": (length: number) => `- ${repeat("\u3000")(length)}`,
  "an empty cell": (length: number) => `| a |\n|---|\n| ${repeat(" ")(length)}`,
  "[~": repeat("[~"),
  "nested lists": repeat(
    Array.from({ length: 60 }, (_, depth) => `${"  ".repeat(depth)}- a\n`).join("")
  )
}

/**
 * Milliseconds for a text in chunks of 20 characters, with a tree after every one. Who reads the children
 * of a very long list pays for their array: about a microsecond for each thousand.
 */
function stream(text: string, transforms?: readonly MarkdownTransform[]): Promise<number> {
  return timed(() => {
    const state = createInitialParserState()
    const plan = createMarkdownTransformPlan(transforms, true)
    for (let index = 0; index < text.length; index += 20) {
      appendSource(state, text.slice(index, index + 20))
      parseSource(state, plan)
    }
    // Set before the last parse, which then decides what was still open, so the time covers the
    // finished tree as well.
    state.finalized = true
    return parseSource(state, plan)
  })
}

/** The fastest of three: where the garbage collector strikes is chance. */
async function streamAtBest(
  text: string,
  transforms?: readonly MarkdownTransform[]
): Promise<number> {
  const first = await stream(text, transforms)
  const second = await stream(text, transforms)
  return Math.min(first, second, await stream(text, transforms))
}

/** One transform of each kind that looks at every block, as those of the chat do. */
const transforms: readonly MarkdownTransform[] = [
  singleItemOrderedListsToParagraphs,
  { parentTypes: ["root", "table"], combineAdjacent: () => null },
  { parentTypes: ["paragraph", "tableCell"], transform: (children) => children }
]

/**
 * Chunks of the same size and a tree after each, as in `stream`, so that both parsers do
 * comparable work.
 */
function streamWithIncremark(text: string): Promise<number> {
  return timed(() => {
    const parser = createIncremarkParser({ gfm: true, math: true })
    for (let index = 0; index < text.length; index += 20) {
      parser.append(text.slice(index, index + 20))
      parser.getAst()
    }
    parser.finalize()
    return parser.getAst()
  })
}

const answer = createAnswer(LENGTH)
const document = createAnswer(1_000_000)
const markdownIt = new MarkdownIt({ html: true, linkify: true })

const growingTexts = { "an answer": createAnswer, ...endlessTexts, ...hostileTexts }

export default [
  {
    name: "markdown: an answer of 100 KB, streamed",
    measure: () => stream(answer),
    limit: { times: 1, of: () => streamWithIncremark(answer) }
  },
  ...Object.entries(endlessTexts).map(([name, create]) => ({
    name: `markdown: one ${name} of 100 KB, streamed`,
    measure: () => stream(create(LENGTH)),
    limit: { times: 3, of: () => stream(answer) }
  })),
  ...Object.entries(growingTexts).map(([name, create]) => ({
    name: `markdown: 100 KB of ${name}, streamed, against 50 KB`,
    // Twice the text takes about twice the time when the work is linear and four times when it is
    // quadratic: 2.5 lies between, with room for noise.
    measure: () => streamAtBest(create(LENGTH)),
    limit: { times: 2.5, of: () => streamAtBest(create(LENGTH / 2)) },
    runs: 15
  })),
  ...["an answer", "table"].map((name) => {
    const create = growingTexts[name as keyof typeof growingTexts]
    return {
      name: `markdown: 100 KB of ${name}, streamed and transformed, against 50 KB`,
      measure: () => streamAtBest(create(LENGTH), transforms),
      limit: { times: 2.5, of: () => streamAtBest(create(LENGTH / 2), transforms) },
      runs: 15
    }
  }),
  ...Object.entries(hostileTexts).map(([name, create]) => ({
    name: `markdown: 100 KB of ${name}, whole`,
    // The text is built inside the timed call here; in the streamed cases it is an argument, made
    // before the timing starts.
    measure: () => timed(() => parseMarkdown(create(LENGTH))),
    limit: 100
  })),
  {
    name: "markdown: a document of 1 MB, whole",
    // markdown-it stores link definitions in the object it is given, so each run gets a fresh one.
    measure: () => timed(() => parseMarkdown(document)),
    limit: { times: 1.5, of: () => timed(() => markdownIt.parse(document, {})) }
  }
] satisfies Bench[]
