/** One face of a font file, ready to measure and to draw with. */
export interface ParsedFont {
  /** The family's names, by the number that the file gives to a language. */
  readonly fontFamily: Readonly<Record<string, string>>
  /** Those of a family with more than four styles, of which `fontFamily` names a part. */
  readonly preferredFamily: Readonly<Record<string, string>>
  /** The style bits of the OS/2 table; absent in a face without that table. */
  readonly fsSelection?: number
  /** The style bits that older faces have instead. */
  readonly macStyle: number
  /** 400 is regular, 700 bold. */
  readonly weight: number
  /** The glyph of the first character, 0 when the face lacks it. */
  glyphIndex(character: string): number
  /** Kerning included. */
  advanceWidth(text: string, sizePx: number): number
  /** SVG path data of the text whose baseline starts at x, y; "" when nothing of it shows. */
  outline(text: string, x: number, y: number, sizePx: number): string
  /** The face as a font file of its own. Whoever draws with it gets the widths of `advanceWidth`. */
  file(): Uint8Array<ArrayBuffer>
}
