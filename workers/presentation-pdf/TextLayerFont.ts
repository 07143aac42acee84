/*
 * Builds the font for a PDF's invisible text layer. create gathers the characters of all lines,
 * cuts the font file down to them and numbers them; encode then writes text as those numbers, and
 * embed puts the font into the document with the tables that lead from a number to a width, a
 * glyph and a Unicode text. All of these share one numbering, so text must be encoded by the same
 * instance that is embedded.
 */
import { type PDFDocument, type PDFRef, PDFString } from "@cantoo/pdf-lib"
import { cutFontFile, type ParsedFont, type TextLine } from "#engines/presentation/index.ts"
import { writtenCharacters } from "./writtenCharacters.ts"

/** All that two bytes can name. */
const MOST_CHARACTERS = 0xffff
/**
 * Six capitals and a plus sign mark a subset font in PDF. The descriptor and both font records
 * have to carry the same name.
 */
const NAME = "AAAAAA+SlideText"

/**
 * The font of text that no one sees. It has a code for each character and each emoji, also where its file lacks
 * the glyph: readers find the text by what the font says of its codes, in Korean as in English.
 */
export class TextLayerFont {
  readonly #font: ParsedFont
  /**
   * The order of entries is the order of codes, without gaps from 1; embed relies on it for widths
   * and glyphs.
   */
  readonly #codes: ReadonlyMap<string, number>

  /** Null for a document without text. */
  static async create(
    file: ArrayBuffer | Uint8Array,
    lines: readonly TextLine[]
  ): Promise<TextLayerFont | null> {
    // A set drops repeats and keeps the order in which characters first appear.
    const characters = new Set<string>()
    for (const line of lines) {
      for (const character of writtenCharacters(line)) characters.add(character)
    }
    if (characters.size === 0) return null
    const font = await cutFontFile(file, ` ${[...characters].join("")}`)
    if (!font) throw new Error("The PDF text font could not be loaded.")
    // The last code is 65,535, the most that four hexadecimal digits hold. Characters beyond that
    // get no code, and encode writes 0 for them.
    return new TextLayerFont(font, Array.from(characters).slice(0, MOST_CHARACTERS))
  }

  private constructor(font: ParsedFont, characters: readonly string[]) {
    this.#font = font
    // Code 0 is kept for unknown characters. For "Hi", H is 1 and i is 2, and encode gives
    // "00010002".
    this.#codes = new Map(characters.map((character, index) => [character, index + 1]))
  }

  /** As hexadecimal digits. */
  encode(characters: readonly string[]): string {
    return characters.map((character) => hex(this.#codes.get(character) ?? 0)).join("")
  }

  /** In thousandths of the font's size. */
  widthOf(character: string): number {
    // Without a glyph the width is a full 1000, the same as the default width that embed declares.
    if (this.#font.glyphIndex(character) === 0) return 1000
    return Math.round(this.#font.advanceWidth(character, 1000))
  }

  embed({ context }: PDFDocument): PDFRef {
    const characters = Array.from(this.#codes.keys())
    const file = this.#font.file()
    // Length1 is the length of the font file before it is packed.
    const fontFile = context.register(context.flateStream(file, { Length1: file.length }))
    const descriptor = context.obj({
      Type: "FontDescriptor",
      FontName: NAME,
      Flags: 4,
      FontBBox: [0, -250, 1000, 950],
      ItalicAngle: 0,
      Ascent: 950,
      Descent: -250,
      CapHeight: 700,
      StemV: 80,
      FontFile2: fontFile
    })
    // The width list begins at code 1, so the first width belongs to the first character.
    const descendant = context.obj({
      Type: "Font",
      Subtype: "CIDFontType2",
      BaseFont: NAME,
      CIDSystemInfo: {
        Registry: PDFString.of("Adobe"),
        Ordering: PDFString.of("Identity"),
        Supplement: 0
      },
      FontDescriptor: context.register(descriptor),
      DW: 1000,
      W: [1, characters.map((character) => this.widthOf(character))],
      CIDToGIDMap: context.register(context.flateStream(this.#glyphMap(characters)))
    })
    // Identity-H reads two bytes as one code. The glyph map and the Unicode map both start from
    // that code, so a character without a glyph can still be found and copied.
    const font = context.obj({
      Type: "Font",
      Subtype: "Type0",
      BaseFont: NAME,
      Encoding: "Identity-H",
      DescendantFonts: [context.register(descendant)],
      ToUnicode: context.register(context.flateStream(writeUnicodeMap(this.#codes)))
    })
    return context.register(font)
  }

  /** Two bytes a code. */
  #glyphMap(characters: readonly string[]): Uint8Array {
    // One place more than there are characters, as code 0 stays at glyph 0: two characters take
    // six bytes. DataView writes the high byte first, as PDF expects.
    const map = new DataView(new ArrayBuffer(2 * (characters.length + 1)))
    for (const [index, character] of characters.entries()) {
      map.setUint16(2 * (index + 1), this.#font.glyphIndex(character))
    }
    return new Uint8Array(map.buffer)
  }
}

/** The format allows a hundred entries a block. */
const BLOCK = 100

function writeUnicodeMap(codes: ReadonlyMap<string, number>): string {
  const entries = Array.from(
    codes,
    ([character, code]) => `<${hex(code)}> <${writeUtf16(character)}>`
  )
  const blocks: string[] = []
  // 250 entries make blocks of 100, 100 and 50, each opened by its own count.
  for (let start = 0; start < entries.length; start += BLOCK) {
    const block = entries.slice(start, start + BLOCK)
    blocks.push(`${block.length} beginbfchar`, ...block, "endbfchar")
  }
  return [
    "/CIDInit /ProcSet findresource begin",
    "12 dict begin",
    "begincmap",
    "/CIDSystemInfo << /Registry (Adobe) /Ordering (UCS) /Supplement 0 >> def",
    "/CMapName /Adobe-Identity-UCS def",
    "/CMapType 2 def",
    "1 begincodespacerange",
    "<0000> <FFFF>",
    "endcodespacerange",
    ...blocks,
    "endcmap",
    "CMapName currentdict /CMap defineresource pop",
    "end",
    "end"
  ].join("\n")
}

/** As hexadecimal digits. */
export function writeUtf16(text: string): string {
  // Goes by UTF-16 units, not characters: "A" gives 0041, and an emoji outside the basic plane
  // gives two surrogates, so eight digits.
  return Array.from({ length: text.length }, (_, at) => hex(text.charCodeAt(at))).join("")
}

/**
 * Padding never shortens, so a value above 65,535 would give five digits and shift all codes after
 * it; callers stay within two bytes.
 */
function hex(value: number): string {
  return value.toString(16).padStart(4, "0")
}
