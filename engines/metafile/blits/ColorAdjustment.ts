/** How halftone stretching changes the colours of a bitmap. */
export interface ColorAdjustment {
  readonly flags: number
  readonly illuminant: number
  readonly redGamma: number
  readonly greenGamma: number
  readonly blueGamma: number
  readonly referenceBlack: number
  readonly referenceWhite: number
  readonly contrast: number
  readonly brightness: number
  readonly colorfulness: number
  readonly redGreenTint: number
}
