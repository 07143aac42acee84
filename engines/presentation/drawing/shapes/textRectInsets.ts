/*
 * Works out where text may go inside a shape, as insets from the sides of its box. Preset
 * rectangles arrive in pixels, while custom ones are first scaled from their own space. A shape
 * without a usable rectangle gets the whole box.
 */
import type { RendererCustomGeometry, RendererGeometry } from "../model/RendererSlide.ts"
import { presetTextRect, type Sides } from "./presets/presetShape.ts"

const NO_INSETS: Sides = { left: 0, top: 0, right: 0, bottom: 0 }

/** How far the text rectangle lies within each side of the box, in pixels. */
export function getTextRectInsets(
  geometry: RendererGeometry | undefined,
  width: number,
  height: number
): Sides {
  if (!geometry) return NO_INSETS
  if (geometry.type === "custom") return customTextRectInsets(geometry, width, height)
  const rect = presetTextRect(geometry.preset, width, height, geometry.adjustValues)
  // Right and bottom are turned from positions into distances: a right side at 80 in a box 100
  // wide becomes 20.
  return rect
    ? { left: rect.left, top: rect.top, right: width - rect.right, bottom: height - rect.bottom }
    : NO_INSETS
}

export function customTextRectInsets(
  { textRect }: RendererCustomGeometry,
  width: number,
  height: number
): Sides {
  // Written as a negated comparison so that NaN is turned away along with 0 and negative sizes,
  // before anything is divided by them.
  if (!textRect || !(textRect.width > 0) || !(textRect.height > 0)) return NO_INSETS
  const [left, right] = sides(textRect.left, textRect.right, width / textRect.width)
  const [top, bottom] = sides(textRect.top, textRect.bottom, height / textRect.height)
  return { left, top, right: width - right, bottom: height - bottom }
}

/** A rectangle that was drawn from its far corner holds text all the same. */
function sides(one: number, other: number, scale: number): readonly [number, number] {
  return [Math.min(one, other) * scale, Math.max(one, other) * scale]
}

export function hasNoTextLineRoom(
  geometry: RendererGeometry | undefined,
  isVertical: boolean,
  width: number,
  height: number
): boolean {
  // A custom rectangle can stay in its own units here, because its sides are only compared with
  // each other.
  const rect =
    geometry?.type === "preset"
      ? presetTextRect(geometry.preset, width, height, geometry.adjustValues)
      : geometry?.textRect
  if (!rect) return false
  // Lines of vertical text run down the box, so for them the height counts and not the width.
  // Sides that coincide leave no room.
  return isVertical ? rect.bottom <= rect.top : rect.right <= rect.left
}
