import {
  IDENTITY,
  inv,
  isIdentity,
  mulMatrix,
  scaleAlongX,
  type Matrix
} from "../geometry/Matrix.ts"
import type { PlusPen } from "../plus-objects/PlusPen.ts"

/** A pen in the space where lines are widened: there its nib is a circle. */
export interface DevicePen {
  /** Of the width. */
  readonly half: number
  readonly join: number
  readonly miterLimit: number
  readonly startCap: number
  readonly endCap: number
  readonly dashCap: number
  /** Lengths of dashes and gaps; null for a solid line. */
  readonly dash: readonly number[] | null
  readonly dashOffset: number
  /** Of a nib that is no circle in the world: lengths along a line are those that its matrix gives. */
  readonly dashMetric: Matrix | null
  /** Pairs of fractions of the width, between which the line is drawn. */
  readonly compound: readonly number[] | null
  readonly inset: boolean
}

/** The space where the nib is a circle. */
export interface PenFrame {
  /** From world units to the frame. */
  readonly record: Matrix
  /** From the frame to device pixels. */
  readonly toDevice: Matrix
  /** Of the frame, for one of the pen's width. */
  readonly unit: number
}

export const CAP = {
  flat: 0,
  square: 1,
  round: 2,
  triangle: 3,
  noAnchor: 16,
  squareAnchor: 17,
  roundAnchor: 18,
  diamondAnchor: 19,
  arrowAnchor: 20,
  custom: 255
} as const
export const JOIN = { miter: 0, bevel: 1, round: 2, miterClipped: 3 } as const

export const CUSTOM_DASH = 5
const INSET = 1
/** Dashes and gaps in pen widths, by dash style. */
const DASH_PATTERNS: Partial<Record<number, readonly number[]>> = {
  1: [3, 1],
  2: [1, 1],
  3: [3, 1, 1, 1],
  4: [3, 1, 1, 1, 1, 1]
}

/** Dashes and gaps in pen widths, or null for a solid line. */
export function dashesOf({ dashStyle = 0, dashPattern }: PlusPen): readonly number[] | null {
  const pattern = dashStyle === CUSTOM_DASH ? dashPattern : DASH_PATTERNS[dashStyle]
  if (!pattern?.every((length) => length >= 0) || !pattern.some((length) => length > 0)) return null
  // An odd number of lengths changes what is a dash from round to round.
  return pattern.length % 2 === 0 ? pattern : [...pattern, ...pattern]
}

/**
 * A pen without its transform. An even one goes into the width, while dashes keep their length; any other
 * leaves the matrix of a nib that is no circle.
 */
export function resolvePenTransform(pen: PlusPen): {
  readonly pen: PlusPen
  readonly nib: Matrix | null
} {
  if (!pen.transform) return { pen, nib: null }
  const { transform, ...rest } = pen
  const plain = { ...rest, width: pen.width || 1 }
  const [a, b, c, d] = transform
  const nib: Matrix = [a, b, c, d, 0, 0]
  const det = a * d - b * c
  const isUsable = pen.width !== 0 && nib.every(Number.isFinite) && Math.abs(det) >= 1e-12
  if (!isUsable || isIdentity(nib)) return { pen: plain, nib: null }
  const sx = Math.hypot(a, b)
  const sy = Math.hypot(c, d)
  const isEven = Math.abs(sx - sy) <= 1e-6 * sx && Math.abs(a * c + b * d) <= 1e-6 * sx * sy
  if (!isEven) return { pen: plain, nib }
  const dashes = dashesOf(pen)
  return {
    pen: {
      ...plain,
      width: plain.width * sx,
      ...(dashes && {
        dashStyle: CUSTOM_DASH,
        dashPattern: dashes.map((length) => length / sx),
        dashOffset: (pen.dashOffset ?? 0) / sx
      })
    },
    nib: null
  }
}

/** The widening space for a matrix from world to device, or null where the nib has none. */
export function penFrame(device: Matrix, nib: Matrix | null): PenFrame | null {
  if (!nib) return { record: device, toDevice: IDENTITY, unit: scaleAlongX(device) }
  const full = mulMatrix(nib, device)
  const unit = largestStretch(full)
  const back = inv(nib)
  if (!back || !(unit > 0) || !Number.isFinite(unit)) return null
  const [a, b, c, d, e, f] = full
  return {
    record: mulMatrix(back, [unit, 0, 0, unit, 0, 0]),
    toDevice: [a / unit, b / unit, c / unit, d / unit, e, f],
    unit
  }
}

/** The greatest length to which a matrix stretches a unit vector. */
function largestStretch([a, b, c, d]: Matrix): number {
  const sum = a * a + b * b + c * c + d * d
  const det = a * d - b * c
  return Math.sqrt((sum + Math.sqrt(Math.max(0, sum * sum - 4 * det * det))) / 2)
}

export function framePen(pen: PlusPen, unit: number, nib: Matrix | null): DevicePen {
  const width = (pen.width || 1) * unit
  const { miterLimit = 10, compound } = pen
  return {
    half: width / 2,
    join: pen.lineJoin ?? JOIN.miter,
    miterLimit: miterLimit >= 1 ? miterLimit : 10,
    startCap: pen.startCap ?? CAP.flat,
    endCap: pen.endCap ?? CAP.flat,
    dashCap: pen.dashCap ?? CAP.flat,
    dash: dashesOf(pen)?.map((length) => length * width) ?? null,
    dashOffset: (pen.dashOffset ?? 0) * width,
    dashMetric: nib,
    compound: compound && compound.length >= 2 ? compound : null,
    inset: pen.alignment === INSET
  }
}
