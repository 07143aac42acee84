/*
 * Handles the TrueType instructions that move points of zp2 either as far as a reference point has
 * travelled or by an amount from the stack. For the first kind, pointDisplacement projects the
 * reference point's movement and turns it into a step along the freedom vector. Both kinds end in
 * moveZp2, which treats each axis on its own. Operands are popped before a check can end an
 * instruction, so that the values below them keep their places.
 */
import type { InstructionTable } from "./execute.ts"
import { mulDiv, mulFix14 } from "./fixedPoint.ts"
import type { HintedSize } from "./HintedSize.ts"
import { forLoop } from "./pointInstructions.ts"
import { TAG, type Zone } from "./Zone.ts"

/** Instructions that move points as far as another one was moved. */
export const shiftInstructions: InstructionTable = {
  0x32: insSHP,
  0x33: insSHP,
  0x34: insSHC,
  0x35: insSHC,
  0x36: insSHZ,
  0x37: insSHZ,
  0x38: insSHPIX
}

interface Displacement {
  readonly dx: number
  readonly dy: number
  readonly zone: Zone
  readonly reference: number
}

function insSHP(size: HintedSize, opcode: number): void {
  const displacement = pointDisplacement(size, opcode)
  // The loop runs even without a displacement and only the move is skipped, so forLoop treats its
  // points alike in both cases.
  forLoop(size, (point) => {
    if (displacement && size.zp2.has(point)) shiftPoint(size, point, displacement, true)
  })
}

function insSHC(size: HintedSize, opcode: number): void {
  const { zp2, gs } = size
  const contour = size.pop()
  const displacement = pointDisplacement(size, opcode)
  // With gep2 at 0 the zone counts as one single contour, so only contour 0 is accepted.
  if (!displacement || contour < 0 || contour >= (gs.gep2 === 0 ? 1 : zp2.endPts.length)) return
  // A contour starts right after the end of the one before: with endPts 3 and 7, contour 1 covers
  // points 4 to 7.
  const first = contour === 0 ? 0 : zp2.endPts[contour - 1]! + 1
  const last = gs.gep2 === 0 ? zp2.n - 1 : zp2.endPts[contour]!
  shiftRange(size, first, last, displacement, true)
}

/** The popped zone is only checked: what moves is the zone of the third pointer. */
function insSHZ(size: HintedSize, opcode: number): void {
  const { zp2, gs } = size
  const zone = size.pop()
  const displacement = pointDisplacement(size, opcode)
  if (!displacement || (zone !== 0 && zone !== 1)) return
  // A zone without contours gives -1, which leaves the range empty.
  const last = gs.gep2 === 0 ? zp2.n - 1 : (zp2.endPts.at(-1) ?? -1)
  shiftRange(size, 0, last, displacement, false)
}

function shiftRange(
  size: HintedSize,
  first: number,
  last: number,
  displacement: Displacement,
  touches: boolean
): void {
  for (let point = first; point <= last; point++) shiftPoint(size, point, displacement, touches)
}

/** The reference point itself has moved already. */
function shiftPoint(
  size: HintedSize,
  point: number,
  displacement: Displacement,
  touches: boolean
): void {
  // The zones are compared too, because the same index in another zone is a different point.
  const isReference = size.zp2 === displacement.zone && point === displacement.reference
  if (!isReference) moveZp2(size, point, displacement, touches)
}

function pointDisplacement(size: HintedSize, opcode: number): Displacement | null {
  const { gs, fDotP } = size
  // An odd opcode takes rp1 in zp0, an even one rp2 in zp1.
  const [zone, reference] = opcode & 1 ? [size.zp0, gs.rp1] : [size.zp1, gs.rp2]
  if (!zone.has(reference)) return null
  const moved = size.project(
    zone.curX[reference]! - zone.orgX[reference]!,
    zone.curY[reference]! - zone.orgY[reference]!
  )
  // The step is measured along the freedom vector but has to cover the projected distance, hence
  // the division by fDotP. If fvx equals fDotP and fvy is 0, dx is the whole distance and dy is 0.
  const dx = mulDiv(moved, gs.fvx, fDotP)
  const dy = mulDiv(moved, gs.fvy, fDotP)
  return { dx, dy, zone, reference }
}

function moveZp2(
  size: HintedSize,
  point: number,
  { dx, dy }: Pick<Displacement, "dx" | "dy">,
  touches: boolean
): void {
  const { gs, zp2 } = size
  // An axis in which the freedom vector has no part is neither moved nor marked as touched.
  if (gs.fvx !== 0) {
    size.shiftX(zp2, point, dx)
    if (touches) zp2.tags[point]! |= TAG.touchedX
  }
  if (gs.fvy !== 0) {
    size.shiftY(zp2, point, dy)
    if (touches) zp2.tags[point]! |= TAG.touchedY
  }
}

/** Moves points by a fixed part of a pixel. */
function insSHPIX(size: HintedSize): void {
  const { gs, zp2 } = size
  // The amount lies above the point numbers, so it has to come off before the loop.
  const amount = size.pop()
  const by = { dx: mulFix14(amount, gs.fvx), dy: mulFix14(amount, gs.fvy) }
  forLoop(size, (point) => {
    if (!zp2.has(point)) return
    // Smoothing takes such corrections only where a font moved the point before.
    const isTaken =
      !size.ctCompat || gs.gep2 === 0 || size.isComposite || (zp2.tags[point]! & TAG.touchedY) !== 0
    if (isTaken) moveZp2(size, point, by, true)
  })
}
