/*
 * Handles the opcodes that measure, place and mark points. Handlers pop their arguments, check
 * them against the zones that zp0, zp1 and zp2 select, and mostly move a point by the difference
 * between its wanted and its present place. The reference points rp0 to rp2 in gs link
 * instructions: one leaves a point there and a later one measures from it. insIUP finally lets the
 * untouched points of the glyph follow, so it depends on the touched tags set before it.
 */
import type { InstructionTable } from "./execute.ts"
import { mulDiv, mulFix14 } from "./fixedPoint.ts"
import { roundDistance } from "./GraphicsState.ts"
import type { HintedSize } from "./HintedSize.ts"
import { interpolateUntouched } from "./iupInterpolate.ts"
import { TAG, type Zone } from "./Zone.ts"

/**
 * The low five bits carry options, so MDRP and MIRP fill 32 opcodes each: 0xec is 0xe0 plus 4 and
 * 8, which rounds and keeps the minimum.
 */
const MDRP = 0xc0
const MIRP = 0xe0
/** Bits of the two instructions that place a point by its distance from another. */
const MOVE = { rounds: 4, keepsMinimum: 8, setsRp0: 16 } as const

/** Instructions that measure points and put them in their places. */
export const pointInstructions: InstructionTable = {
  0x0f: intersect,
  0x27: alignPoints,
  0x29: untouch,
  0x2e: insMDAP,
  0x2f: insMDAP,
  0x30: insIUP,
  0x31: insIUP,
  0x39: insIP,
  0x3a: insMSIRP,
  0x3b: insMSIRP,
  0x3c: insALIGNRP,
  0x3e: insMIAP,
  0x3f: insMIAP,
  0x46: (size) => {
    const point = size.pop()
    // A missing point still yields a 0, so that the program finds the stack as deep as it expects.
    size.push(size.zp2.has(point) ? size.place(size.zp2, point) : 0)
  },
  0x47: (size) => {
    const { zp2 } = size
    const point = size.pop()
    size.push(zp2.has(point) ? size.dualProject(zp2.orgX[point]!, zp2.orgY[point]!) : 0)
  },
  0x48: setCoordinate,
  0x49: measure,
  0x4a: measure,
  0x80: (size) =>
    forLoop(size, (point) => {
      if (size.pts.has(point)) size.pts.tags[point]! ^= TAG.onCurve
    }),
  0x81: (size) => setRange(size, true),
  0x82: (size) => setRange(size, false),
  ...Object.fromEntries(Array.from({ length: 32 }, (_, bits) => [MDRP + bits, insMDRP])),
  ...Object.fromEntries(Array.from({ length: 32 }, (_, bits) => [MIRP + bits, insMIRP]))
}

/** Takes as many points as the loop counter says, which then is 1 again. */
export function forLoop(size: HintedSize, act: (point: number) => void): void {
  // The topmost point comes first. A counter larger than the stack stops at the empty stack
  // without failing.
  for (let left = size.gs.loop; left > 0 && size.stack.length > 0; left--) act(size.pop())
  size.gs.loop = 1
}

function intersect(size: HintedSize): void {
  const { zp0, zp1, zp2 } = size
  const b1 = size.pop()
  const b0 = size.pop()
  const a1 = size.pop()
  const a0 = size.pop()
  const point = size.pop()
  // Checked only after all five values are popped, so bad points leave the stack in step. The
  // first line lies in zp1, the second in zp0.
  if (![a0, a1].every((p) => zp1.has(p)) || ![b0, b1].every((p) => zp0.has(p))) return
  if (!zp2.has(point)) return
  const ax = zp1.curX[a1]! - zp1.curX[a0]!
  const ay = zp1.curY[a1]! - zp1.curY[a0]!
  const bx = zp0.curX[b1]! - zp0.curX[b0]!
  const by = zp0.curY[b1]! - zp0.curY[b0]!
  const cross = ax * by - ay * bx
  const dot = ax * bx + ay * by
  // Lines within three degrees of each other meet anywhere; the middle of their ends serves.
  if (19 * Math.abs(cross) > Math.abs(dot)) {
    // part / cross is the fraction of the first line at which they meet. For (0, 0) to (100, 0)
    // and (50, -50) to (50, 50) it is 5000 / 10000, which gives (50, 0).
    const dx = zp0.curX[b0]! - zp1.curX[a0]!
    const dy = zp0.curY[b0]! - zp1.curY[a0]!
    const part = dx * by - dy * bx
    zp2.curX[point] = zp1.curX[a0]! + mulDiv(part, ax, cross)
    zp2.curY[point] = zp1.curY[a0]! + mulDiv(part, ay, cross)
  } else {
    // Storing in an Int32Array drops the fraction: a sum of 10 gives 2.
    zp2.curX[point] = (zp1.curX[a0]! + zp1.curX[a1]! + zp0.curX[b0]! + zp0.curX[b1]!) / 4
    zp2.curY[point] = (zp1.curY[a0]! + zp1.curY[a1]! + zp0.curY[b0]! + zp0.curY[b1]!) / 4
  }
  // The point was written directly and not through size.move, so both axes are marked here.
  zp2.tags[point]! |= TAG.touchedX | TAG.touchedY
}

function alignPoints(size: HintedSize): void {
  const { zp0, zp1 } = size
  const p1 = size.pop()
  const p2 = size.pop()
  if (!zp1.has(p1) || !zp0.has(p2)) return
  // Each point goes half of the way: places 10 and 25 differ by 15, so they move by 7 and -7 to 17
  // and 18. An odd difference leaves them one unit apart.
  const half = Math.trunc((size.place(zp0, p2) - size.place(zp1, p1)) / 2)
  size.move(zp1, p1, half)
  size.move(zp0, p2, -half)
}

function untouch(size: HintedSize): void {
  const { zp0, gs } = size
  const point = size.pop()
  if (!zp0.has(point)) return
  // Only axes along which the freedom vector points lose their mark, so a point may stay touched
  // in the other.
  if (gs.fvx !== 0) zp0.tags[point]! &= ~TAG.touchedX
  if (gs.fvy !== 0) zp0.tags[point]! &= ~TAG.touchedY
}

function insMDAP(size: HintedSize, opcode: number): void {
  const { zp0, gs } = size
  const point = size.pop()
  // Set before the check, so even a point outside the zone becomes the reference, and later
  // instructions test it again.
  gs.rp0 = point
  gs.rp1 = point
  if (!zp0.has(point)) return
  const place = size.place(zp0, point)
  // Odd opcodes round: with rounding to the grid a point at 100 moves by 28 to 128.
  size.move(zp0, point, opcode & 1 ? roundDistance(gs, place) - place : 0)
}

function insIUP(size: HintedSize, opcode: number): void {
  const alongX = (opcode & 1) !== 0
  // Under ctCompat nothing is interpolated any more once both axes had their turn. The iupy flag
  // also ends point deltas.
  if (size.ctCompat && size.iupx && size.iupy) return
  if (alongX) size.iupx = true
  else size.iupy = true
  interpolateUntouched(size.pts, alongX, size.gdiMath)
}

/** Keeps points where they were between two others. */
function insIP(size: HintedSize): void {
  const { gs, zp0, zp1, zp2 } = size
  const { rp1, rp2 } = gs
  if (!zp0.has(rp1) || !zp1.has(rp2)) {
    // Without references the points still have to leave the stack and the loop counter has to
    // return to 1.
    forLoop(size, () => {})
    return
  }
  // Both ranges are taken before the loop, so every point is measured against the same references
  // even if one of them is moved in it.
  const oldRange = size.originalDistance(zp0, rp1, zp1, rp2)
  const base = size.place(zp0, rp1)
  const newRange = size.place(zp1, rp2) - base
  forLoop(size, (point) => {
    if (!zp2.has(point)) return
    const old = size.originalDistance(zp0, rp1, zp2, point)
    // A point 30 into an old range of 90 goes to 40 in a new range of 120. An old range of 0 has
    // no proportion, so the point is shifted by the new range.
    const wanted = oldRange === 0 ? old + newRange : mulDiv(old, newRange, oldRange)
    size.move(zp2, point, wanted - (size.place(zp2, point) - base))
  })
}

function insMSIRP(size: HintedSize, opcode: number): void {
  const { gs, zp0, zp1 } = size
  const distance = size.pop()
  const point = size.pop()
  if (!zp1.has(point) || !zp0.has(gs.rp0)) return
  if (gs.gep1 === 0) {
    placeOriginal(size, zp1, point, zp0.orgX[gs.rp0]!, zp0.orgY[gs.rp0]!, distance)
  }
  // Moves by what is missing: a point 90 from the reference with a wanted distance of 64 moves by
  // -26.
  size.move(zp1, point, distance - (size.place(zp1, point) - size.place(zp0, gs.rp0)))
  // rp1 has to take the old rp0 before an odd opcode replaces it.
  gs.rp1 = gs.rp0
  gs.rp2 = point
  if (opcode & 1) gs.rp0 = point
}

function insALIGNRP(size: HintedSize): void {
  const { gs, zp0, zp1 } = size
  // Without a reference the loop still runs, so that its points are popped.
  const hasReference = zp0.has(gs.rp0)
  forLoop(size, (point) => {
    if (!hasReference || !zp1.has(point)) return
    size.move(zp1, point, size.place(zp0, gs.rp0) - size.place(zp1, point))
  })
}

/** Puts a point where a control value says, if that is near enough. */
function insMIAP(size: HintedSize, opcode: number): void {
  const { gs, zp0 } = size
  const index = size.pop()
  const point = size.pop()
  gs.rp0 = point
  gs.rp1 = point
  // An index outside the control values moves nothing, though rp0 and rp1 have changed by then.
  if (!zp0.has(point) || index < 0 || index >= size.cvt.length) return
  let distance = size.readCvt(index)
  if (gs.gep0 === 0) placeOriginal(size, zp0, point, 0, 0, distance)
  const original = size.place(zp0, point)
  if (opcode & 1) {
    // With a cut-in of 68, a control value of 300 for a point at 90 is 210 off, so 90 is rounded
    // instead. Even opcodes take the control value as it is.
    if (Math.abs(distance - original) > gs.cvtCutIn) distance = original
    distance = roundDistance(gs, distance)
  }
  size.move(zp0, point, distance - original)
}

/** Points of the twilight zone have no place until an instruction gives them one. */
function placeOriginal(
  { gs }: HintedSize,
  zone: Zone,
  point: number,
  fromX: number,
  fromY: number,
  distance: number
): void {
  // Splits the distance along the freedom vector: for (16384, 0) a distance of 70 adds 70 to x and
  // nothing to y. The original place is set as well, because later instructions measure from it.
  zone.orgX[point] = fromX + mulFix14(distance, gs.fvx)
  zone.orgY[point] = fromY + mulFix14(distance, gs.fvy)
  zone.curX[point] = zone.orgX[point]!
  zone.curY[point] = zone.orgY[point]!
}

function setCoordinate(size: HintedSize): void {
  const { gs, zp2 } = size
  const value = size.pop()
  const point = size.pop()
  if (!zp2.has(point)) return
  size.move(zp2, point, value - size.place(zp2, point))
  if (gs.gep2 === 0) {
    // A twilight point takes its new place as its original one too, so later measurements of
    // original distances start there.
    zp2.orgX[point] = zp2.curX[point]!
    zp2.orgY[point] = zp2.curY[point]!
  }
}

function measure(size: HintedSize, opcode: number): void {
  const { zp0, zp1 } = size
  const p1 = size.pop()
  const p2 = size.pop()
  if (!zp1.has(p1) || !zp0.has(p2)) size.push(0)
  else if (opcode & 1) size.push(size.place(zp0, p2) - size.place(zp1, p1))
  else size.push(size.originalDistance(zp1, p1, zp0, p2))
}

function setRange(size: HintedSize, isOn: boolean): void {
  const { pts } = size
  const high = size.pop()
  const low = size.pop()
  // The upper end is popped first; if low lies above high, the loop changes nothing.
  if (!pts.has(high) || !pts.has(low)) return
  for (let point = low; point <= high; point++) {
    if (isOn) pts.tags[point]! |= TAG.onCurve
    else pts.tags[point]! &= ~TAG.onCurve
  }
}

/** Places a point at its original distance from the reference point. */
function insMDRP(size: HintedSize, opcode: number): void {
  const { gs, zp0, zp1 } = size
  const point = size.pop()
  if (zp1.has(point) && zp0.has(gs.rp0)) {
    const original = nearSingleWidth(size, size.originalDistance(zp0, gs.rp0, zp1, point))
    const rounded = opcode & MOVE.rounds ? roundDistance(gs, original) : original
    // The minimum comes after rounding, which may shrink a stem to nothing: with a minimum of 64,
    // an original 20 rounds to 0 and becomes 64.
    const distance = opcode & MOVE.keepsMinimum ? atLeast(gs.minDist, rounded, original) : rounded
    size.move(zp1, point, distance - (size.place(zp1, point) - size.place(zp0, gs.rp0)))
  }
  // Runs even if the point could not be placed, so the reference points change in either case.
  followPoint(size, point, opcode)
}

/** The same by a control value, unless the outline is too far from it. */
function insMIRP(size: HintedSize, opcode: number): void {
  const { gs, zp0, zp1 } = size
  const index = size.pop()
  const point = size.pop()
  // Index -1 is accepted and stands for a distance of 0.
  if (zp1.has(point) && zp0.has(gs.rp0) && index >= -1 && index < size.cvt.length) {
    let value = nearSingleWidth(size, index === -1 ? 0 : size.readCvt(index))
    // Must precede the measurement below, which reads the original place that this writes.
    if (gs.gep1 === 0) {
      placeOriginal(size, zp1, point, zp0.orgX[gs.rp0]!, zp0.orgY[gs.rp0]!, value)
    }
    const original = size.dualProject(
      zp1.orgX[point]! - zp0.orgX[gs.rp0]!,
      zp1.orgY[point]! - zp0.orgY[gs.rp0]!
    )
    // The outline decides the direction: for an original of -90 a value of 70 becomes -70.
    if (gs.autoFlip && original < 0 !== value < 0) value = -value
    if (opcode & MOVE.rounds) {
      // The cut-in counts only if both points are in the same zone; otherwise the control value
      // holds however far off it is.
      if (gs.gep0 === gs.gep1 && Math.abs(value - original) > gs.cvtCutIn) value = original
      value = roundDistance(gs, value)
    }
    if (opcode & MOVE.keepsMinimum) value = atLeast(gs.minDist, value, original)
    size.move(zp1, point, value - (size.place(zp1, point) - size.place(zp0, gs.rp0)))
  }
  followPoint(size, point, opcode)
}

function followPoint({ gs }: HintedSize, point: number, opcode: number): void {
  gs.rp1 = gs.rp0
  gs.rp2 = point
  if (opcode & MOVE.setsRp0) gs.rp0 = point
}

function nearSingleWidth({ gs }: HintedSize, distance: number): number {
  // With a single width of 64 and a cut-in of 10, a distance of -70 is 6 off and becomes -64. A
  // cut-in of 0 leaves all distances alone.
  if (Math.abs(Math.abs(distance) - gs.swValue) >= gs.swCutIn) return distance
  return distance >= 0 ? gs.swValue : -gs.swValue
}

function atLeast(minimum: number, distance: number, original: number): number {
  // The sign comes from the original, since the rounded distance may be 0: an original of -20 with
  // a minimum of 64 gives -64.
  return original >= 0 ? Math.max(distance, minimum) : Math.min(distance, -minimum)
}
