/** How halftone stretching changes the colours of a bitmap. */
export interface ColorAdjustment {
  readonly flags: number
  /** The light under which the picture is seen; 0 leaves that to the device. */
  readonly illuminant: number
  /** 10,000 changes nothing. */
  readonly redGamma: number
  readonly greenGamma: number
  readonly blueGamma: number
  /** What counts as black and as white, from 0 to 10,000. */
  readonly referenceBlack: number
  readonly referenceWhite: number
  /** These four from -100 to 100. */
  readonly contrast: number
  readonly brightness: number
  readonly colorfulness: number
  readonly redGreenTint: number
}

export const CA_NEGATIVE = 1
export const CA_LOG_FILTER = 2

export const DEFAULT_COLOR_ADJUSTMENT: ColorAdjustment = {
  flags: 0,
  illuminant: 0,
  redGamma: 10_000,
  greenGamma: 10_000,
  blueGamma: 10_000,
  referenceBlack: 0,
  referenceWhite: 10_000,
  contrast: 0,
  brightness: 0,
  colorfulness: 0,
  redGreenTint: 0
}

const names = Object.keys(DEFAULT_COLOR_ADJUSTMENT) as (keyof ColorAdjustment)[]

const ranges: Readonly<Record<keyof ColorAdjustment, readonly [low: number, high: number]>> = {
  flags: [0, CA_NEGATIVE | CA_LOG_FILTER],
  illuminant: [0, 8],
  redGamma: [2500, 65_000],
  greenGamma: [2500, 65_000],
  blueGamma: [2500, 65_000],
  referenceBlack: [0, 4000],
  referenceWhite: [6000, 10_000],
  contrast: [-100, 100],
  brightness: [-100, 100],
  colorfulness: [-100, 100],
  redGreenTint: [-100, 100]
}

/** Null when any of its numbers is out of range. */
export function readColorAdjustment(view: DataView, off: number): ColorAdjustment | null {
  const adjustment = { ...DEFAULT_COLOR_ADJUSTMENT }
  for (const [index, name] of names.entries()) {
    const at = off + 2 + index * 2
    const isSigned = ranges[name][0] < 0
    const value = isSigned ? view.getInt16(at, true) : view.getUint16(at, true)
    if (value < ranges[name][0] || value > ranges[name][1]) return null
    Object.assign(adjustment, { [name]: value })
  }
  return adjustment
}

export function isIdentityColorAdjustment(ca: ColorAdjustment): boolean {
  return names.every((name) => ca[name] === DEFAULT_COLOR_ADJUSTMENT[name])
}

/** The part that mixes channels and the part that changes each for itself; those that do nothing are null. */
export function splitColorAdjustment(ca: ColorAdjustment): {
  readonly palette: ColorAdjustment | null
  readonly curves: ColorAdjustment | null
} {
  const { illuminant, colorfulness, redGreenTint } = ca
  const palette = { ...DEFAULT_COLOR_ADJUSTMENT, illuminant, colorfulness, redGreenTint }
  const curves = { ...ca, illuminant: 0, colorfulness: 0, redGreenTint: 0 }
  return {
    palette: isIdentityColorAdjustment(palette) ? null : palette,
    curves: isIdentityColorAdjustment(curves) ? null : curves
  }
}
