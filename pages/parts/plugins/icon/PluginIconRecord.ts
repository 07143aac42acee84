/** The layers of a drawing, in the order in which they are drawn. */
export const PLUGIN_ICON_LAYERS = ["paper", "fill", "outline"] as const
export type PluginIconLayer = (typeof PLUGIN_ICON_LAYERS)[number]

/** A small drawing that a plugin brings along, or the name of one that the app has. */
export type PluginIconRecord =
  | { readonly variant: string; readonly pixels: readonly string[] }
  | { readonly variant: string; readonly glyph: string }

/** Rows and columns of a pixel icon. */
export const PLUGIN_ICON_PIXELS = 16

/** By the characters of a pixel icon. "." paints nothing. */
export const PIXEL_LAYERS: Readonly<Record<string, PluginIconLayer>> = {
  P: "paper",
  F: "fill",
  O: "outline"
}
