/*
 * Describes the effects of a drawing as plain data, with one optional record for each kind. Angles
 * are in 60000ths of a degree and percentages in 1000ths of a percent, so 5400000 is 90 degrees
 * and 50000 is one half.
 */
import type { Emu, OoxmlAngle, OoxmlPercent, SourceColor } from "../../../office-files/index.ts"
import type { RectangleAlignment } from "./RectangleAlignment.ts"

/** An empty list says "no effects"; without a list the style's effects apply. */
export interface EffectList {
  readonly outerShadow?: OuterShadow
  readonly innerShadow?: InnerShadow
  readonly glow?: Glow
  readonly softEdge?: SoftEdge
  readonly reflection?: Reflection
}

export interface InnerShadow {
  readonly blurRadius: Emu
  readonly distance: Emu
  readonly direction: OoxmlAngle
  readonly color: SourceColor
}

export interface OuterShadow extends InnerShadow {
  readonly alignment: RectangleAlignment
  readonly rotateWithShape: boolean
  /**
   * Scales and skews stay absent when the source doesn't give them, so whoever uses a shadow must
   * treat absence as unchanged. A reflection has the same four as required fields.
   */
  readonly scaleX?: OoxmlPercent
  readonly scaleY?: OoxmlPercent
  readonly skewX?: OoxmlAngle
  readonly skewY?: OoxmlAngle
}

export interface Glow {
  readonly radius: Emu
  readonly color: SourceColor
}

export interface SoftEdge {
  readonly radius: Emu
}

export interface Reflection {
  readonly blurRadius: Emu
  readonly startAlpha: OoxmlPercent
  readonly startPosition: OoxmlPercent
  readonly endAlpha: OoxmlPercent
  readonly endPosition: OoxmlPercent
  readonly distance: Emu
  readonly direction: OoxmlAngle
  readonly fadeDirection: OoxmlAngle
  readonly scaleX: OoxmlPercent
  readonly scaleY: OoxmlPercent
  readonly skewX: OoxmlAngle
  readonly skewY: OoxmlAngle
  readonly alignment: RectangleAlignment
  readonly rotateWithShape: boolean
}
