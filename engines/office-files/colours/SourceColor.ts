import type { OoxmlPercent } from "../base/units.ts"

/** A colour as a file names it. `resolveColor` makes a `ResolvedColor` of it. */
export type SourceColor =
  | {
      readonly kind: "srgb"
      /** Six hexadecimal digits without "#", as written. */
      readonly hex: string
      readonly transforms?: readonly ColorTransform[]
    }
  | {
      readonly kind: "scheme"
      /** A slot of the theme (accent1), a name of the colour map (tx1), or phClr. */
      readonly scheme: string
      readonly transforms?: readonly ColorTransform[]
    }
  | {
      readonly kind: "system"
      readonly lastColor?: string
      readonly transforms?: readonly ColorTransform[]
    }

export interface ColorTransform {
  readonly kind: ColorTransformKind
  /** As read: neither rounded nor clamped. */
  readonly value: OoxmlPercent
}

export const COLOR_TRANSFORM_KINDS = ["lumMod", "lumOff", "tint", "shade", "alpha"] as const
export type ColorTransformKind = (typeof COLOR_TRANSFORM_KINDS)[number]

/** From the names that colours use (bg1, tx1) to slots of the theme (lt1, dk1). */
export type ColorMap = Readonly<Record<string, string>>
