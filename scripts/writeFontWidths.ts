/*
 * Measures a fixed set of characters in one font file of each family and writes the widths as a
 * TypeScript module. Widths are found by position alone, so the module carries the string of
 * characters that they were measured with. `writeTable` reads `families` and can run only once
 * that is filled.
 */
import { Blob, Face, Font } from "harfbuzzjs"
import { readFileSync, writeFileSync } from "node:fs"
import {
  PRESENTATION_FONT_FILES,
  type PresentationFontFile
} from "../engines/presentation/index.ts"

// Writes how wide the letters of the presentation fonts are, for places that have no font files:
//   node scripts/writeFontWidths.ts
const TABLE = "engines/presentation/drawing/fonts/measuring/fontWidths.ts"

/** Letters with accents are as wide as without. */
const CHARACTERS = [
  range(" ", "~"),
  "¡¢£¤¥¦§©ª«¬®°±²³µ¶·¹º»¼½¾¿×÷ÆÐØÞßæðøþĐđĦħıŁłŊŋŒœ",
  "–—‘’‚“”„†‡•…‰‹›€№™−",
  range("Α", "Ρ"),
  range("Σ", "Ω"),
  range("α", "ω"),
  range("А", "я"),
  "ЂЄЅІЈЉЊЋЏђєѕіјљњћџҐґ"
].join("")
const LETTERS = range("a", "z")
const UNITS_PER_EM = 1000

/**
 * One file stands for each family: the one whose own name is just the family's.
 */
const regularFiles = PRESENTATION_FONT_FILES.filter(({ family, name }) => name === family)
const families = regularFiles.map(readFamily).toSorted((a, b) => (a.name < b.name ? -1 : 1))
writeFileSync(TABLE, writeTable())
console.log(`${families.length} families in ${TABLE}`)

function readFamily({ family, path }: PresentationFontFile) {
  const face = new Face(new Blob(new Uint8Array(readFileSync(path))))
  const font = new Font(face)
  const width = (character: string) => {
    const glyph = font.nominalGlyph(character.codePointAt(0)!)
    // Fonts differ in their units per em, so widths are scaled to 1000: an advance of 1229 in a
    // font with 2048 units becomes 600.
    return glyph ? Math.round((font.glyphHAdvance(glyph) * UNITS_PER_EM) / face.upem) : undefined
  }
  // A letter that the font lacks counts as 0 and lowers the average.
  const letters = Array.from(LETTERS, (letter) => width(letter) ?? 0)
  const average = Math.round(letters.reduce((sum, letter) => sum + letter) / letters.length)
  // A missing character leaves an empty place, seen as two spaces in a row, so that later widths
  // keep their positions. Only the end is trimmed: a cut at the start would shift them all.
  const widths = Array.from(CHARACTERS, (character) => width(character) ?? "")
  return { name: family, average, widths: widths.join(" ").trimEnd() }
}

function writeTable(): string {
  const rows = families.map(
    ({ name, average, widths }) =>
      `  ${JSON.stringify(name)}: { average: ${average}, widths: "${widths}" }`
  )
  return `// Written by scripts/writeFontWidths.ts.

export const MEASURED_CHARACTERS =
  ${JSON.stringify(CHARACTERS)}

/** In thousandths of the font size, one for each character above; nothing for those that a family lacks. */
export const FONT_WIDTHS: Readonly<
  Record<string, { readonly average: number; readonly widths: string }>
> = {
${rows.join(",\n")}
}
`
}

/**
 * Both ends are included: `a` to `z` is 122 - 97 + 1 = 26 characters. The Greek capitals take two
 * calls because the code between Ρ and Σ is unassigned.
 */
function range(first: string, last: string): string {
  const start = first.charCodeAt(0)
  return String.fromCharCode(
    ...Array.from({ length: last.charCodeAt(0) - start + 1 }, (_, i) => start + i)
  )
}
