/*
 * Paints each combination of coat, accessory, theme and expression once onto a canvas and keeps
 * the result as a data URL. Columns follow AVATAR_SHAPES; rows follow THEME_ORDER and, within a
 * theme, FACE_EXPRESSIONS. composeKivetAvatar reckons with the same lists, so a change of the
 * order here without one there would show wrong faces.
 */
import { AVATAR_SHAPES, FACE_EXPRESSIONS, KIVET_AVATAR_VIEWBOX } from "./composeKivetAvatar.ts"
import type { Accessory, Coat } from "./looks.ts"
import { ACCESSORIES, COATS, EXPRESSIONS, FACE_TOP } from "./pixels.ts"
import { AVATAR_THEMES, THEME_ORDER, type AvatarTheme } from "./themes.ts"

const TILE = KIVET_AVATAR_VIEWBOX

/** In tiles: a column for each shape, a row for each theme and expression. */
export const ATLAS_COLUMNS = AVATAR_SHAPES.length
export const ATLAS_ROWS = THEME_ORDER.length * FACE_EXPRESSIONS.length

/**
 * Kept as long as the module lives, so the canvas is drawn once.
 */
let address: string | undefined

/** All bots there can be, as one small picture. It is drawn when the first one is shown. */
export const avatarAtlas = (): string => (address ??= drawAtlas())

function drawAtlas(): string {
  const canvas = document.createElement("canvas")
  canvas.width = ATLAS_COLUMNS * TILE
  canvas.height = ATLAS_ROWS * TILE
  const context = canvas.getContext("2d")!
  for (const [column, shape] of AVATAR_SHAPES.entries()) {
    const [coat, accessory] = shape.split(" ") as [Coat, Accessory]
    for (const [place, way] of THEME_ORDER.entries()) {
      const theme = AVATAR_THEMES[way]
      for (const [face, expression] of FACE_EXPRESSIONS.entries()) {
        const left = column * TILE
        // With eight expressions, the second theme and the second face give (1 * 8 + 1) * 16 =
        // 144.
        const top = (place * FACE_EXPRESSIONS.length + face) * TILE
        const paint = (rows: readonly string[], from = 0) =>
          paintRows(context, rows, left, top + from, theme)
        // The order matters: face and accessory are painted over the coat.
        paint(COATS[coat])
        paint(EXPRESSIONS[expression], FACE_TOP)
        paint(ACCESSORIES[accessory])
      }
    }
  }
  return canvas.toDataURL()
}

function paintRows(
  context: CanvasRenderingContext2D,
  rows: readonly string[],
  left: number,
  top: number,
  theme: AvatarTheme
): void {
  for (const [y, row] of rows.entries()) {
    // Each run of one letter becomes one rectangle, so oofo takes three; other characters leave
    // the canvas transparent.
    for (const { 0: run, index } of row.matchAll(/o+|f+|d+|l+|e+|w+/g)) {
      context.fillStyle = colourOf(run[0]!, theme)
      context.fillRect(left + index, top + y, run.length, 1)
    }
  }
}

/** By the letters of the rows. */
export function colourOf(letter: string, { fill, outline, depth, light }: AvatarTheme): string {
  // Letters not listed here, such as o and e, take the outline.
  const colours: Readonly<Record<string, string>> = { f: fill, d: depth, l: light, w: "#ffffff" }
  return colours[letter] ?? outline
}
