/*
 * Checks the writer by a round trip: Markdown is parsed, written, packed and read back, so the
 * expectations hold for the finished file and not for the writer's own objects. The last cases
 * call `splitByDirection` directly with plain text. No pictures are given and no formula is ever
 * written.
 */
import { packageDocx, readDocx, type Paragraph, type Run } from "@cj-tech-master/excelts/word"
import { expect, it } from "vitest"
import { parseMarkdown } from "#engines/markdown/index.ts"
import { splitByDirection } from "./splitByDirection.ts"
import { WordWriter } from "./WordWriter.ts"

/** The document as another program finds it in the file. */
const writeAndRead = async (markdown: string) =>
  await readDocx(
    await packageDocx(
      new WordWriter({ pictures: new Map(), writeFormula: () => null }).write(
        parseMarkdown(markdown)
      )
    )
  )

/**
 * Links are opened for their runs, and a break counts as a line feed. Tabs, note marks and other
 * parts without text count as nothing.
 */
const textOf = ({ children }: Paragraph): string =>
  children
    .flatMap((part): readonly Run[] =>
      "content" in part ? [part] : "children" in part ? part.children : []
    )
    .flatMap(({ content }) => content)
    .map((part) => (part.type === "text" ? part.text : part.type === "break" ? "\n" : ""))
    .join("")

it("counts each list by itself", async () => {
  const { body, numberingInstances = [] } = await writeAndRead(
    "1. a\n2. b\n   1. inner\n\nText\n\n1. c\n\nText\n\n7. d"
  )
  // Gives for each numbered paragraph its text, the list it counts in and the number that list
  // starts with.
  const items = body.flatMap((block) => {
    const numbering = block.type === "paragraph" && block.properties?.numbering
    if (!numbering) return []
    const list = numberingInstances.find(({ numId }) => numId === numbering.numId)
    return [[textOf(block), numbering.numId, list?.overrides?.[0]?.startOverride] as const]
  })
  const [a, b, inner, c, d] = items
  expect(items.map(([text, , start]) => [text, start])).toEqual([
    ["a", 1],
    ["b", 1],
    ["inner", 1],
    ["c", 1],
    ["d", 7]
  ])
  // Two items of one list share its number, while the inner list and each later one have their
  // own. Otherwise "c" would go on counting after "b".
  expect(a![1]).toBe(b![1])
  expect(new Set([a, inner, c, d].map((item) => item![1])).size).toBe(4)
})

it("writes what the app shows: lines in cells, signs, notes, and no link that leads nowhere", async () => {
  const { body, footnotes = [] } = await writeAndRead(
    "| a |\n|---|\n| x<br>y &amp; z |\n\n[bad](javascript:a) [good](https://a.example/)[^1]\n\n[^1]: See [^2].\n\n[^2]: Never named"
  )
  // The second block is the empty paragraph that follows each table, so the links stand in the
  // third.
  const [table, , links] = body
  const cell = table?.type === "table" && table.rows[1]?.cells[0]?.content[0]
  expect(cell && cell.type === "paragraph" && textOf(cell)).toBe("x\ny & z")
  const parts = links?.type === "paragraph" ? links.children : []
  expect(parts.flatMap((part) => ("url" in part ? [part.url] : []))).toEqual(["https://a.example/"])
  // Notes with ids up to 0 are left aside, as Word keeps those for its separators. The text begins
  // with a space because the mark before it isn't text, and the reference to the second note has
  // become its plain name.
  expect(footnotes.filter(({ id }) => id > 0).map(({ content }) => content.map(textOf))).toEqual([
    [" See 2."]
  ])
  // The second note is named only within the first one, so it gets no id and ends up after the
  // body, behind its name.
  const last = body.at(-1)
  expect(last?.type === "paragraph" && textOf(last)).toBe("2 Never named")
})

it("writes from the right what is read from there, bold words too", async () => {
  const { body } = await writeAndRead("نص **عريض** with English 15.\n\nPlain")
  const [arabic, plain] = body.map((block) => (block.type === "paragraph" ? block : undefined))
  expect([arabic?.properties?.bidi, plain?.properties?.bidi]).toEqual([true, undefined])
  const runs = (arabic?.children ?? []) as readonly Run[]
  expect(runs.find(({ properties }) => properties?.boldCs)?.properties).toMatchObject({
    rightToLeft: true
  })
})

it.each([
  {
    text: "نص English 15.",
    isParagraphRightToLeft: true,
    right: ["نص ", "."],
    left: ["English 15"]
  },
  {
    text: "see نص، نص 15!",
    isParagraphRightToLeft: false,
    right: ["نص، نص 15"],
    left: ["see ", "!"]
  },
  { text: "“1,210”", isParagraphRightToLeft: true, right: ["“1,210”"], left: [] }
])("sets $text", ({ text, isParagraphRightToLeft, right, left }) => {
  // A number goes with the words around it: "15" is left after "English" and right after "نص". The
  // quoted number has no letters at all and stays whole, in the direction of its paragraph.
  const stretches = splitByDirection(text, isParagraphRightToLeft)
  const from = (isRight: boolean) =>
    stretches.filter(({ isRightToLeft }) => isRightToLeft === isRight).map((part) => part.text)
  expect([from(true), from(false)]).toEqual([right, left])
})
