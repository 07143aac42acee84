/*
 * Builds clip shapes out of path commands, recognises those that are upright rectangles, and moves
 * shapes about. Regions are lists of such shapes, and `combineClipRegions` relies on `uprightBox`
 * to fold rectangles into one instead of piling them up. Nothing here changes its input; moved
 * shapes are new objects.
 */
import type { ClipDomain, ClipRegion, ClipShape } from "../geometry/ClipRegion.ts"
import { mapPoint, type Matrix } from "../geometry/Matrix.ts"
import type { PathCommand } from "../geometry/pathCommands.ts"

export function rectClipShape(x: number, y: number, w: number, h: number): ClipShape {
  return { cmds: [{ op: "rect", x, y, w, h }], fillRule: "nonzero", simple: true }
}

export function rectsClipShape(rects: readonly ClipDomain[]): ClipShape {
  // A shape marked `simple` may be cut out of a domain by the even-odd rule. Where two rectangles
  // overlap, that rule would let the overlap through again, so only a single one gets the mark.
  return {
    cmds: rects.map(({ x, y, w, h }) => ({ op: "rect", x, y, w, h })),
    fillRule: "nonzero",
    simple: rects.length === 1
  }
}

/** Covers nothing, so that nothing shows through it. */
export function emptyClipShape(): ClipShape {
  return { cmds: [], fillRule: "nonzero", simple: false }
}

/** The four corners of a rectangle through a matrix, as a closed figure. */
export function transformedRectShape(
  x: number,
  y: number,
  w: number,
  h: number,
  matrix: Matrix
): ClipShape {
  // The corners go round the outline; `uprightBox` depends on this order.
  const corners = [
    mapPoint(matrix, x, y),
    mapPoint(matrix, x + w, y),
    mapPoint(matrix, x + w, y + h),
    mapPoint(matrix, x, y + h)
  ]
  return {
    cmds: [
      ...corners.map(({ x, y }, index): PathCommand => ({
        op: index === 0 ? "moveTo" : "lineTo",
        x,
        y
      })),
      { op: "closePath" }
    ],
    fillRule: "nonzero",
    simple: true
  }
}

/** The rectangle that a shape is, or null for any other. */
export function uprightBox({ cmds, simple }: ClipShape): ClipDomain | null {
  const [first, second, third, fourth] = cmds
  if (cmds.length === 1 && first?.op === "rect")
    return boxBetween(first.x, first.y, first.x + first.w, first.y + first.h)
  // As `transformedRectShape` writes it.
  const isFigure = simple && cmds.length === 5 && first?.op === "moveTo" && second?.op === "lineTo"
  if (!isFigure || third?.op !== "lineTo" || fourth?.op !== "lineTo") return null
  // The comparison is exact, so the slightest skew keeps the shape a path. A mirrored rectangle
  // passes, since `boxBetween` sorts the corners.
  const isUpright =
    first.y === second.y && second.x === third.x && third.y === fourth.y && fourth.x === first.x
  return isUpright ? boxBetween(first.x, first.y, third.x, third.y) : null
}

/**
 * Takes opposite corners in any order: (8, 5) and (2, 9) give x 2, y 5, w 6, h 4.
 */
function boxBetween(ax: number, ay: number, bx: number, by: number): ClipDomain {
  return { x: Math.min(ax, bx), y: Math.min(ay, by), w: Math.abs(bx - ax), h: Math.abs(by - ay) }
}

export function translateClipRegion(region: ClipRegion, dx: number, dy: number): ClipRegion {
  return region.map((shape) => translateClipShape(shape, dx, dy))
}

export function translateClipShape(shape: ClipShape, dx: number, dy: number): ClipShape {
  return { ...shape, cmds: shape.cmds.map((cmd) => translated(cmd, dx, dy)) }
}

function translated(cmd: PathCommand, dx: number, dy: number): PathCommand {
  switch (cmd.op) {
    case "closePath":
      return cmd
    case "ellipse":
      // Only the centre moves; sizes and angles don't depend on the position.
      return { ...cmd, cx: cmd.cx + dx, cy: cmd.cy + dy }
    case "arcTo":
      return { ...cmd, x1: cmd.x1 + dx, y1: cmd.y1 + dy, x2: cmd.x2 + dx, y2: cmd.y2 + dy }
    case "bezierCurveTo":
      return {
        ...cmd,
        cp1x: cmd.cp1x + dx,
        cp1y: cmd.cp1y + dy,
        cp2x: cmd.cp2x + dx,
        cp2y: cmd.cp2y + dy,
        x: cmd.x + dx,
        y: cmd.y + dy
      }
    // Fits commands whose only position is `x` and `y`, such as `rect`, whose size stays. A
    // command with other coordinates needs a case of its own.
    default:
      return { ...cmd, x: cmd.x + dx, y: cmd.y + dy }
  }
}
