import type {
  PresetGeometry,
  SourceGeometry,
  SourceTransform
} from "#engines/presentation/index.ts"
import { EMU_PER_POINT } from "./units.ts"

/** A corner is a share of the shorter side: at most half of it, and a sixth where the file says nothing. */
const WHOLE_SIDE = 100_000
const LARGEST = 50_000
const USUAL = 16_667

interface Box {
  readonly geometry?: SourceGeometry
  readonly transform?: SourceTransform
}

/** In points. Undefined for all but rectangles. */
export function cornerRadiusOf({ geometry, transform }: Box): number | undefined {
  if (!transform || !isRectangle(geometry)) return undefined
  const written = geometry.preset === "rect" ? 0 : (geometry.adjustValues?.["adj"] ?? USUAL)
  const share = Math.min(Math.max(written, 0), LARGEST) / WHOLE_SIDE
  return Math.round((share * shorterSide(transform) * 10) / EMU_PER_POINT) / 10
}

/** The rectangle with other corners. Undefined where `cornerRadiusOf` is. */
export function withCornerRadius(
  { geometry, transform }: Box,
  radius: number
): PresetGeometry | undefined {
  if (!transform || !isRectangle(geometry)) return undefined
  const side = shorterSide(transform)
  const share = side === 0 ? 0 : (radius * EMU_PER_POINT) / side
  const adj = Math.round(Math.min(share * WHOLE_SIDE, LARGEST))
  return adj === 0 ? { preset: "rect" } : { preset: "roundRect", adjustValues: { adj } }
}

const isRectangle = (geometry: SourceGeometry | undefined): geometry is PresetGeometry =>
  geometry !== undefined &&
  "preset" in geometry &&
  (geometry.preset === "rect" || geometry.preset === "roundRect")

const shorterSide = ({ width, height }: SourceTransform): number => Math.min(width, height)
