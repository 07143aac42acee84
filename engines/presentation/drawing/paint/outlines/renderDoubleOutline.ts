/*
 * Draws a double outline by stroking the shape once at full width and masking out a thinner stroke
 * along the same path. The caller gets the mask and the stroked markup, which belong together
 * through the mask's id.
 */
import { createId } from "../../markup/createId.ts"
import { PRESENTATION_OUTLINE_ATTRIBUTE } from "../../markup/editorAttributes.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import { spliceAttributes } from "../../markup/spliceAttributes.ts"
import type { RendererOutline } from "../../model/RendererPaint.ts"
import { MARKER_ATTRS } from "./renderMarkers.ts"

/**
 * Two lines in place of one: the whole stroke behind a mask that takes its middle third away. Undefined for
 * every outline that is one stroke.
 */
export function renderDoubleOutline(
  markup: string,
  outline: RendererOutline | null,
  outlineAttributes: string,
  width: number,
  height: number
): { readonly markup: string; readonly definition: string } | undefined {
  if (outline?.compound !== "dbl" || !outline.fill || markup === "") return undefined
  const strokeWidth = emuToPixels(outline.width)
  if (!(strokeWidth > 0)) return undefined
  // Heads are taken off both copies, or the mask would draw them as well.
  const bare = markup.replaceAll(MARKER_ATTRS, "")
  const id = createId("outline-gap")
  // The mask hides whatever lies outside its region, so that reaches far beyond the box. A box of
  // 100 by 50 with a stroke of 6 gets 306 on each side.
  const pad = 2 * (width + height) + strokeWidth
  const region = `x="${-pad}" y="${-pad}" width="${width + 2 * pad}" height="${height + 2 * pad}"`
  // Black hides: a stroke of 6 loses 2 in the middle and leaves two lines of 2.
  const gap = [
    `fill="none" stroke="black" stroke-width="${strokeWidth / 3}"`,
    outline.lineCap && `stroke-linecap="${outline.lineCap}"`,
    `stroke-linejoin="${outline.lineJoin ?? "round"}"`
  ]
  return {
    definition:
      `<mask id="${id}" maskUnits="userSpaceOnUse" ${region}><rect ${region} fill="white"/>` +
      `${spliceAttributes(bare, gap.filter(Boolean).join(" "))}</mask>`,
    markup: spliceAttributes(
      bare,
      `${PRESENTATION_OUTLINE_ATTRIBUTE}="" ${outlineAttributes} fill="none" mask="url(#${id})"`
    )
  }
}
