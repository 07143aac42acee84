/*
 * Measures and draws text with one face of a stored font file. Widths of simple texts are summed
 * from remembered advances and pair corrections, while other texts are split into pieces and
 * shaped by HarfBuzz. Everything remembered is in font units, so one entry serves all sizes, and
 * scaling comes last. The face is opened when a glyph or width is first needed.
 */
import type { ParsedFont } from "../ParsedFont.ts"
import { splitForShaping } from "../scripts.ts"
import { extractSingleFont } from "./collections.ts"
import { viewOf } from "./fontTables.ts"
import type { HarfBuzz } from "./HarfBuzz.ts"
import type { FaceRecord } from "./readFaceRecord.ts"
import type { StoredFile } from "./StoredFile.ts"

/**
 * Written for the inside of a character class, with backslashes doubled for the RegExp
 * constructor. The soft hyphen, \xad, is left out, so texts that have one are shaped.
 */
const SIGNS =
  "\\x20-@[-`{-~\\xa0-\\xa9\\xab\\xac\\xae-\\xb9\\xbb-\\xbf\\u2010-\\u2027\\u2030-\\u205e\\u20a0-\\u20bf"
/**
 * In a text of Latin, Greek or Cyrillic letters alone a letter takes what it and its neighbour say. Such texts
 * are added up from tables, all others are shaped.
 */
const SIMPLE = textOf(SIGNS)
/** In some faces signs know more than their neighbours. */
const SIMPLE_WITHOUT_SIGNS = textOf(" ,.")

/**
 * The signs may mix with one alphabet but not with two: a Latin letter next to a Cyrillic one
 * fails all three branches.
 */
function textOf(signs: string): RegExp {
  const alphabets = [
    "A-Za-z\\xaa\\xba\\xc0-\\u02af",
    "\\u0370-\\u03ff",
    "\\u0400-\\u0482\\u048a-\\u052f"
  ]
  return new RegExp(`^(?:${alphabets.map((letters) => `[${signs}${letters}]*`).join("|")})$`)
}

const TABLE_SIZE = 128
/**
 * Marks a pair that was not measured yet; 0 cannot, as it is a common result.
 */
const UNKNOWN = 0x7fff
const MOST_PAIRS = 20_000
const MOST_TEXTS = 5_000
const LONGEST_KEPT = 200

/** Of a face in its file. */
export interface FacePlace {
  readonly index: number
  /** Of its table directory, in bytes. */
  readonly start: number
}

export class HarfBuzzFont implements ParsedFont {
  readonly fontFamily: Readonly<Record<string, string>>
  readonly preferredFamily: Readonly<Record<string, string>>
  readonly fsSelection?: number
  readonly macStyle: number
  readonly weight: number
  readonly #harfBuzz: HarfBuzz
  readonly #stored: StoredFile
  readonly #place: FacePlace
  /**
   * An address in HarfBuzz's memory, 0 until the face is opened.
   */
  #font = 0
  readonly #unitsPerEm: number
  readonly #simple: RegExp
  readonly #glyphs = new Map<number, number>()
  readonly #advances = new Map<string, number>()
  /** What two neighbours move together or apart, for ASCII. */
  #asciiPairs: Int16Array | null = null
  readonly #pairs = new Map<string, number>()
  readonly #texts = new Map<string, number>()

  constructor(harfBuzz: HarfBuzz, stored: StoredFile, place: FacePlace, record: FaceRecord) {
    this.fontFamily = record.fontFamily
    this.preferredFamily = record.preferredFamily
    if (record.fsSelection !== undefined) this.fsSelection = record.fsSelection
    this.macStyle = record.macStyle
    this.weight = record.weight
    this.#harfBuzz = harfBuzz
    this.#stored = stored
    this.#place = place
    this.#unitsPerEm = record.unitsPerEm
    this.#simple = record.hasContextualAlternates ? SIMPLE_WITHOUT_SIGNS : SIMPLE
  }

  #open(): number {
    this.#font ||= this.#stored.open(this.#place.index)
    return this.#font
  }

  /**
   * Looks at the first code point alone. An empty string and a character that the face lacks both
   * give 0, and the latter is remembered too.
   */
  glyphIndex(character: string): number {
    const codePoint = character.codePointAt(0)
    if (codePoint === undefined) return 0
    let glyph = this.#glyphs.get(codePoint)
    if (glyph === undefined) {
      glyph = this.#harfBuzz.glyphOf(this.#open(), codePoint)
      this.#glyphs.set(codePoint, glyph)
    }
    return glyph
  }

  advanceWidth(text: string, sizePx: number): number {
    const units = this.#simple.test(text) ? this.#addUp(text) : this.#shapedWidth(text)
    // An advance of 1000 units at 16 pixels, with 2000 units per em, is 8 pixels.
    return (units * sizePx) / this.#unitsPerEm
  }

  #addUp(text: string): number {
    let units = 0
    // Going by code units is enough, since the patterns for simple texts admit no surrogates.
    for (let i = 0; i < text.length; i++) {
      units += this.#advance(text[i]!)
      if (i > 0) units += this.#kerning(text, i)
    }
    return units
  }

  #advance(char: string): number {
    let advance = this.#advances.get(char)
    if (advance === undefined) {
      advance = this.#harfBuzz.width(this.#open(), char)
      this.#advances.set(char, advance)
    }
    return advance
  }

  /** Between the letter at `at` and the one before it. */
  #kerning(text: string, at: number): number {
    const left = text.charCodeAt(at - 1)
    const right = text.charCodeAt(at)
    if (left < TABLE_SIZE && right < TABLE_SIZE) {
      this.#asciiPairs ??= new Int16Array(TABLE_SIZE * TABLE_SIZE).fill(UNKNOWN)
      // One row for each left letter: "AV" is at 65 * 128 + 86 = 8406.
      const place = left * TABLE_SIZE + right
      if (this.#asciiPairs[place] === UNKNOWN) {
        this.#asciiPairs[place] = this.#measurePair(text.slice(at - 1, at + 1))
      }
      return this.#asciiPairs[place]!
    }
    const pair = text.slice(at - 1, at + 1)
    let kerning = this.#pairs.get(pair)
    if (kerning === undefined) {
      kerning = this.#measurePair(pair)
      keep(this.#pairs, pair, kerning, MOST_PAIRS)
    }
    return kerning
  }

  /**
   * What the pair is wide beyond its two letters: 1200 for letters of 650 and 600 gives -50. A
   * ligature that changes the width is counted in as well.
   */
  #measurePair(pair: string): number {
    return (
      this.#harfBuzz.width(this.#open(), pair) - this.#advance(pair[0]!) - this.#advance(pair[1]!)
    )
  }

  #shapedWidth(text: string): number {
    const known = this.#texts.get(text)
    if (known !== undefined) return known
    // HarfBuzz guesses one script for what it is given, so each piece is shaped alone.
    const units = splitForShaping(text).reduce(
      (sum, piece) => sum + this.#harfBuzz.width(this.#open(), piece),
      0
    )
    // Long texts are measured anew each time, so the table's keys stay small.
    if (text.length <= LONGEST_KEPT) keep(this.#texts, text, units, MOST_TEXTS)
    return units
  }

  outline(text: string, x: number, y: number, sizePx: number): string {
    const scale = sizePx / this.#unitsPerEm
    const commands: string[] = []
    let pen = x
    for (const piece of splitForShaping(text)) {
      for (const place of this.#harfBuzz.glyphs(this.#open(), piece)) {
        // Font units count upwards and the drawing downwards, so y is subtracted. The pen runs on
        // across pieces and is not rounded, so rounding errors do not add up along the text.
        const left = pen + place.x * scale
        const base = y - place.y * scale
        this.#harfBuzz.draw(this.#open(), place.glyph, (command, ...points) => {
          // Points come as x and y in turn, so odd positions are y. Closing a path has none and
          // leaves the bare letter.
          const at = points.map((value, i) =>
            round(i % 2 ? base - value * scale : left + value * scale)
          )
          commands.push(command + at.join(" "))
        })
        pen += place.advance * scale
      }
    }
    return commands.join("")
  }

  file(): Uint8Array<ArrayBuffer> {
    const file = this.#stored.bytes()
    const { start } = this.#place
    // A start above 0 means a face inside a collection, which is taken out as a font of its own.
    // Otherwise, or when that yields nothing, the caller gets a copy and cannot change the stored
    // bytes.
    const member = start > 0 && extractSingleFont(viewOf(file), file, start)
    return member || file.slice()
  }
}

/** A full table starts anew. */
function keep(table: Map<string, number>, key: string, value: number, most: number): void {
  // Clearing everything needs no record of what was used last, and the table never holds more than
  // the limit.
  if (table.size >= most) table.clear()
  table.set(key, value)
}

function round(value: number): number {
  // Two decimals: 12.3456 becomes 12.35, which keeps the path short.
  return Math.round(value * 100) / 100
}
