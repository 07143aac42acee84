/** A font file that slides are drawn and measured with. Of two faces with the same name and style the first serves. */
export interface PresentationFontFace {
  readonly name: string
  readonly data: ArrayBuffer | Uint8Array
}
