import { ONE } from "./fixedPoint.ts"

export const ROUND = {
  toHalfGrid: 0,
  toGrid: 1,
  toDoubleGrid: 2,
  downToGrid: 3,
  upToGrid: 4,
  off: 5,
  super: 6
} as const

/** What instructions set for those after them. */
export interface GraphicsState {
  rp0: number
  rp1: number
  rp2: number
  /** Distances are measured along the projection vector. */
  pvx: number
  pvy: number
  /** Points move along the freedom vector. */
  fvx: number
  fvy: number
  /** Distances of the original outline are measured along the dual vector. */
  dvx: number
  dvy: number
  fvIsPv: boolean
  loop: number
  minDist: number
  roundState: number
  autoFlip: boolean
  cvtCutIn: number
  swCutIn: number
  swValue: number
  deltaBase: number
  deltaShift: number
  instructControl: number
  scanControl: boolean
  scanSet: boolean
  scanType: number
  /** Zones: 0 the twilight zone, 1 the glyph. */
  gep0: number
  gep1: number
  gep2: number
  period: number
  phase: number
  threshold: number
}

export function defaultGS(): GraphicsState {
  return {
    rp0: 0,
    rp1: 0,
    rp2: 0,
    pvx: ONE,
    pvy: 0,
    fvx: ONE,
    fvy: 0,
    dvx: ONE,
    dvy: 0,
    fvIsPv: true,
    loop: 1,
    minDist: 64,
    roundState: ROUND.toGrid,
    autoFlip: true,
    cvtCutIn: 68,
    swCutIn: 0,
    swValue: 0,
    deltaBase: 9,
    deltaShift: 3,
    instructControl: 0,
    scanControl: false,
    scanSet: false,
    scanType: 0,
    gep0: 1,
    gep1: 1,
    gep2: 1,
    period: 64,
    phase: 0,
    threshold: 32
  }
}

/** What the vectors, reference points and zones of every glyph program are at its start. */
export function resetForGlyphs(gs: GraphicsState): void {
  const { rp0, rp1, rp2, pvx, pvy, fvx, fvy, dvx, dvy, fvIsPv, loop, gep0, gep1, gep2 } =
    defaultGS()
  Object.assign(gs, { rp0, rp1, rp2, pvx, pvy, fvx, fvy, dvx, dvy, fvIsPv, loop, gep0, gep1, gep2 })
}

/** A distance by the rounding in force. It never changes its sign. */
export function roundDistance(gs: GraphicsState, distance: number): number {
  return distance >= 0 ? roundUpward(gs, distance) : -roundUpward(gs, -distance)
}

function roundUpward(gs: GraphicsState, distance: number): number {
  switch (gs.roundState) {
    case ROUND.toHalfGrid:
      return (distance & ~63) + 32
    case ROUND.toGrid:
      return (distance + 32) & ~63
    case ROUND.toDoubleGrid:
      return (distance + 16) & ~31
    case ROUND.downToGrid:
      return distance & ~63
    case ROUND.upToGrid:
      return (distance + 63) & ~63
    case ROUND.super: {
      const { period, phase, threshold } = gs
      const rounded = Math.floor((distance - phase + threshold) / period) * period + phase
      return rounded < 0 ? phase : rounded
    }
    default:
      return distance
  }
}

/** `gridPeriod` in 2.14 pixels; the selector packs period, phase and threshold. */
export function setSuperRound(gs: GraphicsState, gridPeriod: number, selector: number): void {
  const periods = [Math.trunc(gridPeriod / 2), gridPeriod, gridPeriod * 2, gridPeriod]
  const period = periods[(selector & 0xc0) >> 6]!
  const phase = Math.trunc((((selector & 0x30) >> 4) * period) / 4)
  const step = selector & 0x0f
  const threshold = step === 0 ? period - 1 : Math.trunc(((step - 4) * period) / 8)
  gs.roundState = ROUND.super
  gs.period = period >> 8 || 1
  gs.phase = phase >> 8
  gs.threshold = threshold >> 8
}
