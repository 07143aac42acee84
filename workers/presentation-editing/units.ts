/*
 * Converts between the pixels and degrees of the page and the whole units of the file. Towards the
 * file values are rounded, and back they are only divided, so a file's whole number survives the
 * way there and back.
 */
import type { SourceTransform } from "#engines/presentation/index.ts"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"

/**
 * An inch has 914,400 EMU and 96 pixels, which makes 9525.
 */
const EMU_PER_PIXEL = 9525
/**
 * The same inch has 72 points, which makes 12,700.
 */
export const EMU_PER_POINT = 12_700
const ANGLES_PER_DEGREE = 60_000

/** Of decks that don't say theirs, in EMU. */
export const USUAL_SLIDE_SIZE = { width: 9_144_000, height: 6_858_000 }

// Commands count in whole units of the file.

export const presentationPixelsToEmu = (pixels: number): number =>
  Math.round(pixels * EMU_PER_PIXEL)
export const presentationEmuToPixels = (emu: number): number => emu / EMU_PER_PIXEL
export const presentationDegreesToAngle = (degrees: number): number =>
  Math.round(degrees * ANGLES_PER_DEGREE)
export const presentationAngleToDegrees = (angle: number): number => angle / ANGLES_PER_DEGREE

export const boundsOf = ({ offsetX, offsetY, width, height }: SourceTransform): SlideBounds => ({
  x: presentationEmuToPixels(offsetX),
  y: presentationEmuToPixels(offsetY),
  width: presentationEmuToPixels(width),
  height: presentationEmuToPixels(height)
})

/**
 * An x of 10 becomes 95,250; boundsOf turns that back into 10.
 */
export const frameOf = ({ x, y, width, height }: SlideBounds) => ({
  offsetX: presentationPixelsToEmu(x),
  offsetY: presentationPixelsToEmu(y),
  width: presentationPixelsToEmu(width),
  height: presentationPixelsToEmu(height)
})
