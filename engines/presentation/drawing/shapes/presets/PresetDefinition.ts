import { presetDefinitions } from "./presetDefinitions.ts"

/** One preset shape in terms of its width and height, written as short texts. */
export interface PresetDefinition {
  /** Adjust values and their defaults in turn: `adj1 25000 adj2 50000`. */
  readonly av?: string
  /** Guides, each a name and its formula: `x1 +- r 0 dx;x2 max x1 hc`. */
  readonly gd?: string
  /**
   * Paths, parted by `|`. A path may begin with the size of its own coordinate space (`6x6`), how it is
   * filled (`none`, `lighten`, `lightenLess`, `darken`, `darkenLess`) and `unstroked`. Its commands are those
   * of SVG in absolute coordinates, but for `A`: two radii, the angle it starts at and how far it turns.
   */
  readonly path: string
  /** Left, top, right and bottom of the text rectangle; the whole box without. */
  readonly rect?: string
  /** Where lines can be glued to it, each as x and y, in the order that files number them by. */
  readonly sites?: string
}

/** Whether a file may name such a shape. */
export const isPresetShape = (preset: string): boolean => Object.hasOwn(presetDefinitions, preset)

export const definitionOf = (preset: string): PresetDefinition | undefined =>
  isPresetShape(preset) ? presetDefinitions[preset] : undefined
