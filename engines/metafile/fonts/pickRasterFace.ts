import type { BitmapFace } from "./files/parseRasterFonts.ts"

interface PickedRasterFace {
  readonly face: BitmapFace
  /** Whole numbers by which its pixels grow, up and across. */
  readonly scale: number
  readonly scaleX: number
}

type Measures = Pick<BitmapFace, "pixHeight" | "internalLeading" | "weight" | "avgWidth" | "points">

const LARGEST_SCALE = 8
const USUAL_POINTS = 10
/** Letters that are too tall disturb more than those that are too low, and growing makes them coarse. */
const COST = { tooTall: 4, growing: 0.5, weight: 1 / 1000 } as const

/** The face of one family that serves a request; null without any. */
export function pickRaster(
  faces: readonly BitmapFace[],
  height: number,
  weight: number,
  width: number
): PickedRasterFace | null {
  if (faces.length === 0) return null
  if (height === 0) {
    const sorted = faces.toSorted((a, b) => a.pixHeight - b.pixHeight)
    const face = sorted.find(({ points }) => points >= USUAL_POINTS) ?? sorted[0]!
    return { face, scale: 1, scaleX: 1 }
  }
  const { index, ...scales } = pickRasterFace(faces, height, weight, width)
  return { face: faces[index]!, ...scales }
}

function pickRasterFace(
  faces: readonly Measures[],
  height: number,
  weight: number,
  width: number
): { readonly index: number; readonly scale: number; readonly scaleX: number } {
  const wanted = Math.round(Math.abs(height))
  const rated = faces.map((face, index) => {
    const own = Math.max(1, face.pixHeight - (height < 0 ? face.internalLeading : 0))
    const scale = Math.min(LARGEST_SCALE, Math.max(1, Math.floor(wanted / own)))
    const missing = wanted - own * scale
    const misfit = missing >= 0 ? missing : -missing * COST.tooTall
    const cost = misfit + (scale - 1) * COST.growing + Math.abs(face.weight - weight) * COST.weight
    const across = width > 0 && face.avgWidth > 0 ? Math.round(width / face.avgWidth) : scale
    return { index, scale, scaleX: Math.min(LARGEST_SCALE, Math.max(1, across)), cost }
  })
  return rated.reduce((best, face) => (face.cost < best.cost ? face : best))
}
