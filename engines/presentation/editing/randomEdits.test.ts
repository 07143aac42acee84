/*
 * Runs random edits on decks that hold awkward content: formulas, merged cells, grouped shapes,
 * connectors and a chart. One usual deck is built, and two of the variants are made by unzipping
 * it, rewriting its slides and zipping it again. Each variant then goes through `editAtRandom`
 * with five seeds.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate"
import { expect, it } from "vitest"
import { columnChart } from "../fixtures/chartWithWorkbook.ts"
import { connector, group, shape, table, textBox } from "../fixtures/deckElements.ts"
import { editAtRandom } from "../fixtures/editAtRandom.ts"
import { type DeckElement, writeDeck } from "../fixtures/writeDeck.ts"

const formula = `<mc:AlternateContent xmlns:mc="http://schemas.openxmlformats.org/markup-compatibility/2006"><mc:Choice xmlns:a14="x" Requires="a14"><a14:m/></mc:Choice><mc:Fallback><a:r><a:t>x</a:t></a:r></mc:Fallback></mc:AlternateContent>`
const bullet = `<a:pPr><a:buChar char="-"/></a:pPr><a:r><a:t>item</a:t></a:r>`
/**
 * The name holds an encoded line break, which has to survive being read and written.
 */
const withText = (id: number, paragraphs: string): string =>
  `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="a&#xA;b"/><p:cNvSpPr/><p:nvPr/></p:nvSpPr><p:spPr/><p:txBody><a:bodyPr/>${paragraphs}</p:txBody></p:sp>`

const merged = (attributes: string): string =>
  `<a:tc ${attributes}><a:txBody><a:bodyPr/><a:p><a:r><a:t>x</a:t></a:r></a:p></a:txBody><a:tcPr/></a:tc>`
/**
 * One cell spans two columns and two rows. The three cells it covers still stand in the file,
 * marked with `hMerge`, `vMerge` or both.
 */
const mergedRows = [
  [merged(`gridSpan="2" rowSpan="2"`), merged(`hMerge="1" rowSpan="2"`), "One"],
  [merged(`vMerge="1" gridSpan="2"`), merged(`hMerge="1" vMerge="1"`), "Two"],
  ["Three", "Four", "Five"]
]

/**
 * Connector 6 ends at a shape within its own group, while connector 9 joins two drawings on the
 * slide itself.
 */
const slide: readonly DeckElement[] = [
  textBox("One", { id: 2 }),
  group([shape({ id: 4 }), textBox("Two", { id: 5 }), connector({ id: 6, to: 4 })], { id: 3 }),
  withText(7, `<a:p>${formula}<a:r><a:t>is</a:t></a:r></a:p>`),
  withText(8, `<a:p>${bullet}${bullet}</a:p><a:p><a:r><a:t>behind</a:t></a:r></a:p>`),
  connector({ id: 9, from: 2, to: 7 }),
  table(mergedRows, { id: 10 }),
  columnChart({ id: 11 })
]

/**
 * The first two slides have the same content, so the same ids occur on both.
 */
const usual = writeDeck({ slides: [slide, slide, [shape({})]] })

/** The same deck with its slides written otherwise. */
function rewritten(rewrite: (xml: string) => string | Uint8Array): Uint8Array {
  const parts: Record<string, Uint8Array> = unzipSync(usual)
  for (const [path, bytes] of Object.entries(parts)) {
    // Only the slides match: layouts lie in another folder, and relationship files end in `.rels`.
    if (!/slides\/slide\d+\.xml$/.test(path)) continue
    const written = rewrite(strFromU8(bytes))
    // Bytes are taken as they are, since encoding them as UTF-8 would spoil the UTF-16 variant.
    parts[path] = typeof written === "string" ? strToU8(written) : written
  }
  return zipSync(parts)
}

// The prefix variant turns `<p:sp` into `<xp:sp` and `xmlns:p=` into `xmlns:xp=`, so names and
// declarations still agree. `a14` stays, as no colon or equals sign follows its `a`.
it.each([
  { what: "a usual deck", file: usual },
  { what: "a strict one", file: writeDeck({ slides: [slide, slide], isStrict: true }) },
  {
    what: "one in UTF-16",
    file: rewritten((xml) => new Uint8Array(Buffer.from(`\ufeff${xml}`, "utf16le")))
  },
  {
    what: "one with other prefixes",
    file: rewritten((xml) => xml.replaceAll(/(<\/?|xmlns:)([pa])(?=[:=])/g, "$1x$2"))
  }
])("saves, undoes and repeats whatever is edited in $what", ({ file }) => {
  // Another seed shows a fault again; the message says what differs.
  for (let seed = 1; seed <= 5; seed += 1) {
    // A run in which hardly any of the 60 steps counted would prove little, so more than 30 are
    // required.
    expect(editAtRandom(file, { steps: 60, seed }).stepCount).toBeGreaterThan(30)
  }
})
