/*
 * Keeps path calls as plain data and plays them back later, onto a full path target or onto one
 * that takes lines and curves alone. `PathRecorder` fills a list of commands, and
 * `replayGdiPathCmds` makes the same calls again in the same order. For the simpler target,
 * `replayAsFigures` first lets a `PathBuilder` break up rectangles and arcs, then sends the
 * segments through a wrapper that maps their points.
 */
import { mapPoint, type Matrix, type Point } from "./Matrix.ts"
import { PathBuilder, replaySegments } from "./PathBuilder.ts"
import type { FigureTarget, PathTarget } from "./PathTarget.ts"

/** One call on a path target, kept for later. */
export type PathCommand =
  | { readonly op: "moveTo" | "lineTo"; readonly x: number; readonly y: number }
  | {
      readonly op: "rect"
      readonly x: number
      readonly y: number
      readonly w: number
      readonly h: number
    }
  | {
      readonly op: "bezierCurveTo"
      readonly cp1x: number
      readonly cp1y: number
      readonly cp2x: number
      readonly cp2y: number
      readonly x: number
      readonly y: number
    }
  | {
      readonly op: "arcTo"
      readonly x1: number
      readonly y1: number
      readonly x2: number
      readonly y2: number
      readonly radius: number
    }
  | {
      readonly op: "ellipse"
      readonly cx: number
      readonly cy: number
      readonly rx: number
      readonly ry: number
      readonly rotation: number
      readonly startAngle: number
      readonly endAngle: number
      readonly ccw: boolean
    }
  | { readonly op: "closePath" }

/**
 * Commands hold no transform, so a target that applies one uses whatever it has set at the time of
 * replay, not of recording.
 */
export function replayGdiPathCmds(target: PathTarget, cmds: readonly PathCommand[]): void {
  for (const cmd of cmds) {
    if (cmd.op === "moveTo") target.moveTo(cmd.x, cmd.y)
    else if (cmd.op === "lineTo") target.lineTo(cmd.x, cmd.y)
    else if (cmd.op === "bezierCurveTo") {
      target.bezierCurveTo(cmd.cp1x, cmd.cp1y, cmd.cp2x, cmd.cp2y, cmd.x, cmd.y)
    } else if (cmd.op === "closePath") target.closePath()
    else if (cmd.op === "rect") target.rect(cmd.x, cmd.y, cmd.w, cmd.h)
    else if (cmd.op === "arcTo") target.arcTo(cmd.x1, cmd.y1, cmd.x2, cmd.y2, cmd.radius)
    else if (cmd.op === "ellipse") {
      const { cx, cy, rx, ry, rotation, startAngle, endAngle, ccw } = cmd
      target.ellipse(cx, cy, rx, ry, rotation, startAngle, endAngle, ccw)
    }
  }
}

/** The same for a target of lines and curves alone, with each point mapped. */
export function replayAsFigures(
  target: FigureTarget,
  cmds: readonly PathCommand[],
  map: (x: number, y: number) => Point
): void {
  // A new builder has the identity as its transform, so its segments keep the coordinates of the
  // commands and `map` is applied just once, afterwards. It also has no current point: a list that
  // begins with a line reaches the target as a move, even if the target already has a path under
  // way.
  const path = new PathBuilder()
  replayGdiPathCmds(path, cmds)
  replaySegments(mappedTarget(target, map), path.segs)
}

/** Keeps the calls of a path as commands. */
export class PathRecorder implements PathTarget {
  readonly cmds: PathCommand[]

  /**
   * A list passed in is not copied: new commands are appended to the caller's own array, behind
   * what it already holds.
   */
  constructor(cmds: PathCommand[] = []) {
    this.cmds = cmds
  }

  moveTo(x: number, y: number): void {
    // Numbers are stored unchecked here and in the other methods; a `PathBuilder` drops calls with
    // NaN or infinite ones on replay.
    this.cmds.push({ op: "moveTo", x, y })
  }
  lineTo(x: number, y: number): void {
    this.cmds.push({ op: "lineTo", x, y })
  }
  bezierCurveTo(
    cp1x: number,
    cp1y: number,
    cp2x: number,
    cp2y: number,
    x: number,
    y: number
  ): void {
    this.cmds.push({ op: "bezierCurveTo", cp1x, cp1y, cp2x, cp2y, x, y })
  }
  arcTo(x1: number, y1: number, x2: number, y2: number, radius: number): void {
    this.cmds.push({ op: "arcTo", x1, y1, x2, y2, radius })
  }
  ellipse(
    cx: number,
    cy: number,
    rx: number,
    ry: number,
    rotation: number,
    startAngle: number,
    endAngle: number,
    ccw = false
  ): void {
    // `ccw` is written even when the caller leaves it out, so a replay passes a definite
    // direction.
    this.cmds.push({ op: "ellipse", cx, cy, rx, ry, rotation, startAngle, endAngle, ccw })
  }
  rect(x: number, y: number, w: number, h: number): void {
    this.cmds.push({ op: "rect", x, y, w, h })
  }
  closePath(): void {
    this.cmds.push({ op: "closePath" })
  }
}

/** Hands figures on with each point mapped. */
export function transformedTarget(target: FigureTarget, matrix: Matrix): FigureTarget {
  // The matrix is read at each call, not when the wrapper is made.
  return mappedTarget(target, (x, y) => mapPoint(matrix, x, y))
}

function mappedTarget(target: FigureTarget, map: (x: number, y: number) => Point): FigureTarget {
  return {
    moveTo: (x, y) => {
      const to = map(x, y)
      target.moveTo(to.x, to.y)
    },
    lineTo: (x, y) => {
      const to = map(x, y)
      target.lineTo(to.x, to.y)
    },
    // Mapping the control points maps the whole curve exactly as long as `map` is affine; under
    // any other map the result only comes near it.
    bezierCurveTo: (ax, ay, bx, by, x, y) => {
      const one = map(ax, ay)
      const two = map(bx, by)
      const to = map(x, y)
      target.bezierCurveTo(one.x, one.y, two.x, two.y, to.x, to.y)
    },
    closePath: () => target.closePath()
  }
}
