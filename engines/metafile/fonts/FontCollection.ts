/** A font request in device pixels. */
export interface DeviceLogFont {
  readonly face: string
  /** Negative for the height of the characters, positive for that of their cell. */
  readonly height: number
  /** 0 for the proportions of the face. */
  readonly width: number
  readonly weight: number
  readonly italic: boolean
  readonly charSet: number
  readonly pitchAndFamily: number
  readonly quality: number
}

/** The font files that a caller gave, as a replay asks them for fonts. */
export interface FontCollection {
  realize(spec: DeviceLogFont, fontFamilyMap?: Readonly<Record<string, string>>): DeviceFont | null
}

/** A face at one size. */
export interface DeviceFont {
  /** The glyph of a character code, 0 for none. */
  glyphIndex(code: number): number
  /** In whole device pixels. */
  advance(glyph: number): number
}
