/*
 * Feeds the same code to GrowingCode one character at a time, in sevens and at once, and expects
 * the same colours each time. The answers are merged into one list of lines, as their receiver has
 * to do, and then put into words for comparison.
 */
import { expect, it } from "vitest"
import { codeKinds, type LineColours } from "#shared/helpers/code-colours/index.ts"
import { GrowingCode } from "./GrowingCode.ts"
import { loadLanguage } from "./loadLanguage.ts"

const code = `/* Two
lines */ export function add(a = 1) {
  return \`\${a} "b"\` // done
}`

/** Each piece of a line that has a colour, under its kind. */
function describeLine(line: string, colours: LineColours): string {
  const pieces: string[] = []
  let index = 0
  // Colours are pairs of numbers: the length of a piece, then the place of its kind in codeKinds.
  // Hence the steps of two.
  for (let place = 0; place < colours.length; place += 2) {
    const end = index + colours[place]!
    const kind = codeKinds[colours[place + 1]!]!
    if (kind !== "plain") pieces.push(`${kind}: ${line.slice(index, end).trim()}`)
    index = end
  }
  return pieces.join(", ")
}

it("colours code the same however it arrives", async () => {
  const highlighter = await loadLanguage("ts")
  for (const size of [1, 7, code.length]) {
    const growing = new GrowingCode(highlighter!, "ts")
    const colours: LineColours[] = []
    for (let index = 0; index < code.length; index += size) {
      const { firstLine, lines } = growing.add(code.slice(index, index + size))
      colours.splice(firstLine, Infinity, ...lines)
    }
    const lines = code.split("\n").map((line, index) => describeLine(line, colours[index]!))
    expect(lines).toEqual([
      "comment: /* Two",
      "comment: lines */, keyword: export function, function: add, number: 1",
      'keyword: return, string: `, string: "b"`, comment: // done',
      ""
    ])
  }
})

it("knows no language of a name that every object has", async () => {
  expect(await loadLanguage("constructor")).toBeNull()
})
