import type { Matrix, Point } from "../geometry/Matrix.ts"

export interface PlusBrush {
  readonly kind: "plus-brush"
  /** The colour of a solid brush; else what paints where nothing closer to the brush can be made. */
  readonly color: string
  readonly gradient?: PlusGradient
  readonly texture?: PlusTexture
  readonly hatch?: PlusHatch
}

export type WrapMode = "tile" | "tile-flip-x" | "tile-flip-y" | "tile-flip-xy" | "clamp"

export interface PlusGradient {
  readonly type: "linear" | "radial"
  readonly stops: readonly PlusGradientStop[]
  /** The brush rectangle of a linear gradient. */
  readonly rect?: { readonly x: number; readonly y: number; readonly w: number; readonly h: number }
  readonly transform: Matrix | null
  readonly wrapMode: WrapMode
  readonly ramp?: LinearRamp
  readonly shape?: PathGradientShape
}

export interface PlusGradientStop {
  readonly offset: number
  readonly color: string
  readonly argb?: number
}

/** What a linear gradient says about the colours along its axis. */
export interface LinearRamp {
  readonly startArgb: number
  readonly endArgb: number
  readonly preset: PresetColors | null
  readonly blend: BlendFactors | null
  readonly gammaCorrected: boolean
}

export interface PathGradientShape {
  /** At least three points. */
  readonly boundary: readonly Point[]
  readonly center: Point
  readonly centerArgb: number
  /** One colour a boundary point, or fewer. */
  readonly boundaryArgb: readonly number[]
  readonly preset: PresetColors | null
  readonly blend: BlendFactors | null
  readonly transform: Matrix | null
  readonly focusScales?: Point
}

export interface PresetColors {
  readonly positions: readonly number[]
  readonly argb: readonly number[]
}

export interface BlendFactors {
  readonly positions: readonly number[]
  readonly factors: readonly number[]
}

export interface PlusTexture {
  readonly width: number
  readonly height: number
  /** Straight alpha, top row first. */
  readonly rgba: Uint8Array | Uint8ClampedArray
  readonly wrapMode: WrapMode
  readonly transform: Matrix | null
}

export interface PlusHatch {
  readonly style: number
  readonly fore: number
  readonly back: number
}

/** Colours along an axis: `intervals` + 1 knots of four premultiplied bytes. */
export interface RampTable {
  readonly intervals: number
  readonly knots: Uint8Array
}
