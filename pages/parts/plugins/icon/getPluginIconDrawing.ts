/*
 * Turns icon records into paths and colour classes, and reads such records from stored data.
 * Parsing checks the form of a record but not whether its variant or glyph is known; that shows
 * when it is drawn, as null. The tables of variants and glyphs are built once, when the module
 * loads.
 */
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { checkPixels } from "./checkPixels.ts"
import { getPluginIconPaths, type PluginIconPaths } from "./getPluginIconPaths.ts"
import type { PluginIconLayer, PluginIconRecord } from "./PluginIconRecord.ts"

export interface PluginIconDrawing {
  readonly layers: PluginIconPaths
  /** The class that colours each layer. */
  readonly colors: Readonly<Record<PluginIconLayer, string>>
}

/** Null for a colour or a glyph that this version does not know. */
export function getPluginIconDrawing(icon: PluginIconRecord): PluginIconDrawing | null {
  // Looks at own keys only, so a variant called "toString" finds nothing instead of the method
  // that objects inherit.
  const colors = getOwn(VARIANTS_BY_NAME, icon.variant)
  const layers =
    "pixels" in icon ? getPluginIconPaths(icon.pixels) : getOwn(GLYPHS_BY_NAME, icon.glyph)
  return colors && layers ? { layers, colors } : null
}

/** Reads an icon from its stored form. Throws for one that breaks the rules. */
export function parsePluginIcon(stored: unknown): PluginIconRecord {
  // Null and undefined become an empty object, so they fail at the variant check with its message
  // rather than while destructuring.
  const { variant, pixels, glyph } = (stored ?? {}) as Record<string, unknown>
  if (typeof variant !== "string") throw new TypeError("A plugin icon names its variant")
  // A glyph wins where both are given, and the pixels are then neither checked nor kept.
  return typeof glyph === "string" ? { variant, glyph } : { variant, pixels: checkPixels(pixels) }
}

/**
 * Variants differ in their fill alone. The outline takes the text colour around the icon, and the
 * paper that of a card.
 */
const inkOn = (fill: string) => ({ paper: "fill-(--bg-card)", fill, outline: "fill-current" })

const VARIANTS_BY_NAME: Readonly<Record<string, PluginIconDrawing["colors"]>> = {
  grey: inkOn("fill-(--text-subtle)"),
  brand: inkOn("fill-(--text-brand)"),
  success: inkOn("fill-(--text-success)"),
  warning: inkOn("fill-(--text-warning)"),
  danger: inkOn("fill-(--text-danger)")
}

const GLYPHS_BY_NAME: Readonly<Record<string, PluginIconPaths>> = {
  plugin: getPluginIconPaths([
    "................",
    "......OOO.......",
    ".....OFFFO......",
    ".OOOOOFFFOOOO...",
    ".OFFFFFFFFFFO...",
    ".OFFFFFFFFFFO...",
    ".OFFFFFFFFFFOO..",
    ".OFFFFFFFFFFFFO.",
    ".OFFFFFFFFFFFFO.",
    ".OFFFFFFFFFFFFO.",
    ".OFFFFFFFFFFOO..",
    ".OFFFFFFFFFFO...",
    ".OFFFFFFFFFFO...",
    ".OFFFFFFFFFFO...",
    ".OOOOOOOOOOOO...",
    "................"
  ])
}
