import type { Emu } from "../../../office-files/index.ts"

/** One path of a geometry. */
export interface GeometryPath {
  /**
   * SVG path data, with a space between all letters and numbers: in pixels of the box for a preset, in the
   * path's own space for a custom path.
   */
  readonly commands: string
  /** False for a path that is only stroked. */
  readonly filled?: boolean
  /** False for a path that is only filled. */
  readonly stroked?: boolean
  /** Paints the path lighter or darker than the shape's fill. */
  readonly fillModifier?: FillModifier
  /** The size of a custom path's own space; a preset has none. */
  readonly width?: number
  readonly height?: number
}

export type FillModifier = "lighten" | "lightenLess" | "darken" | "darkenLess"

/** Where the text of a custom shape goes: edges within an extent of `width` by `height`. */
export interface CustomTextRect {
  readonly width: Emu
  readonly height: Emu
  readonly left: Emu
  readonly top: Emu
  readonly right: Emu
  readonly bottom: Emu
}
