import { EMOJI_FAMILIES } from "#engines/presentation/index.ts"
import type { DrawEmoji } from "./withEmojiPictures.ts"

/** As many as the slide's own picture has, unless it is a poster's: fonts hold no larger pictures anyway. */
const PIXEL_RATIO = 2
const MOST_PIXELS = 1024
const FAMILIES = [...EMOJI_FAMILIES.map((family) => `"${family}"`), "sans-serif"].join(", ")

/** As a page does it: without a font in colour the system gives what else it has. */
export const drawEmoji: DrawEmoji = async ({ text, fontSize, isItalic, color, opacity }) => {
  const canvas = new OffscreenCanvas(1, 1)
  const context = canvas.getContext("2d")
  if (!context) return null
  const scale = Math.min(PIXEL_RATIO, MOST_PIXELS / fontSize)
  const font = `${isItalic ? "italic " : ""}${fontSize * scale}px ${FAMILIES}`
  context.font = font
  const bounds = context.measureText(text)
  // A pixel more on each side, for soft edges.
  const left = Math.ceil(bounds.actualBoundingBoxLeft) + 1
  const top = Math.ceil(bounds.actualBoundingBoxAscent) + 1
  const width = left + Math.ceil(bounds.actualBoundingBoxRight) + 1
  const height = top + Math.ceil(bounds.actualBoundingBoxDescent) + 1
  if (width <= 2 || height <= 2) return null
  // Another size takes back all that was set.
  canvas.width = width
  canvas.height = height
  context.font = font
  context.fillStyle = color
  context.globalAlpha = opacity
  context.fillText(text, left, top)
  const file = await canvas.convertToBlob()
  return {
    png: new Uint8Array(await file.arrayBuffer()),
    x: -left / scale,
    y: -top / scale,
    width: width / scale,
    height: height / scale
  }
}
