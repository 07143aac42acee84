/*
 * Checks with generated content that writing a document and reading it back yields an equal
 * document. Each round builds random runs, parses them, serializes the result and parses that
 * again. The documents are compared, not the runs, because the written text may differ from the
 * generated one and still mean the same.
 */
import { expect, it } from "vitest"
import { EMPTY_SLASH_NODE_ATTRS } from "./composerSchema.ts"
import type { EditorContent, EditorRun } from "./EditorContent.ts"
import { parseEditorContent } from "./parseEditorContent.ts"
import { isTyped } from "./pastedTexts.ts"
import { serializeEditorDocument } from "./serializeEditorDocument.ts"

it("reads the same document again from what it wrote", () => {
  // The fixed seed makes a failure repeatable, and its message shows both the generated and the
  // written runs.
  const random = createRandom(1)
  for (let round = 0; round < 3000; round++) {
    const content = anyContent(random)
    const document = parseEditorContent(content)
    const written = serializeEditorDocument(document)
    expect(parseEditorContent(written).eq(document), JSON.stringify([content, written])).toBe(true)
  }
})

/**
 * "\n" is listed twice to be drawn twice as often.
 */
const pieces = [
  "ab* _~+`[]()<>&!#|-:.\\".split(""),
  ["1. ", "2) ", "- ", "* ", "> ", "# ", "#### ", "**", "~~", "++", "```", "``", "\\*", "&amp;"],
  ["\n", "\n", "\n\n", "\n\n\n", "  ", "    ", "\t", "word", "é", "日本", "🙂"],
  ["https://a.org/x_y", "<https://a.org>", "[link](https://a.org)", "a](https://a.org)"],
  ["| a | b |\n| --- | --- |\n| c | d |\n"]
].flat()

function anyContent(random: () => number): EditorContent {
  const pick = (count: number) => Math.floor(random() * count)
  const runs: EditorRun[] = []
  for (let left = 1 + pick(4); left > 0; left--) {
    if (random() < 0.3) {
      // `left` falls with each turn, so no two chips of one content are equal and a swap would
      // show.
      const content = { ...EMPTY_SLASH_NODE_ATTRS, selectedValue: String(left) }
      runs.push({ type: "slash", content })
    } else if (random() < 0.2) {
      // Holds markdown signs and a line end, which must come back unread.
      runs.push({ type: "text", content: "*a*\n# b", isPasted: true })
    } else if (!isTyped(runs.at(-1))) {
      const words = Array.from({ length: 1 + pick(10) }, () => pieces[pick(pieces.length)])
      runs.push({ type: "text", content: words.join("") })
    }
  }
  return runs
}

/** The same numbers in every run. */
function createRandom(seed: number): () => number {
  let state = seed
  return () => {
    // `>>> 0` makes the product unsigned, so results lie from 0 to below 1 and `pick` stays below
    // `count`. Seed 1 first gives 1,015,568,748, about 0.236.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0
    return state / 2 ** 32
  }
}
