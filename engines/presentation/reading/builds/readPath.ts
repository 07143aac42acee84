import { getAttr } from "../../../office-files/index.ts"
import type { MotionCommand, MotionPath } from "./SlideBuild.ts"
import type { Behaviour } from "./timeNodes.ts"

export function readPath(behaviours: readonly Behaviour[]): MotionPath | undefined {
  for (const { name, element } of behaviours) {
    const commands = name === "animMotion" ? parsePath(getAttr(element, "path") ?? "") : undefined
    if (!commands) continue
    return {
      commands,
      editMode: getAttr(element, "pathEditMode") === "fixed" ? "fixed" : "relative"
    }
  }
  return undefined
}

/** How many numbers a command takes. */
const NUMBERS: Readonly<Record<string, number>> = { M: 2, L: 2, C: 6 }

/**
 * "M 0 0 L 0.25 -4.1E-6 E", where the last letter is the end. As in the paths of SVG, small letters count
 * from the last point, and more numbers repeat the command. Nothing when anything else stands in it.
 */
function parsePath(path: string): MotionCommand[] | undefined {
  const written = path.trim().replace(/e$/i, "")
  if (!/^m/i.test(written)) return undefined
  const commands: MotionCommand[] = []
  let start: Point = [0, 0]
  let last: Point = [0, 0]
  for (const [, letter, rest] of written.matchAll(/([mlcz])([^mlcz]*)/gi)) {
    const kind = letter!.toUpperCase()
    const numbers = rest!.match(/[^\s,]+/g)?.map(Number) ?? []
    if (kind === "Z") {
      if (numbers.length > 0) return undefined
      commands.push({ kind: "close" })
      last = start
      continue
    }
    const size = NUMBERS[kind]!
    if (numbers.length === 0 || numbers.length % size !== 0) return undefined
    for (let index = 0; index < numbers.length; index += size) {
      const [originX, originY] = letter === kind ? [0, 0] : last
      const points = numbers
        .slice(index, index + size)
        .map((number, place) => number + (place % 2 === 0 ? originX : originY))
      if (!points.every(Number.isFinite)) return undefined
      last = points.slice(-2) as Point
      // More points after a move are lines.
      const isMove = kind === "M" && index === 0
      if (isMove) start = last
      commands.push(kind === "C" ? curve(points) : pointTo(isMove ? "move" : "line", last))
    }
  }
  return commands
}

type Point = [x: number, y: number]

function pointTo(kind: "move" | "line", [x, y]: Point): MotionCommand {
  return { kind, x, y }
}

function curve(points: readonly number[]): MotionCommand {
  const [x1, y1, x2, y2, x, y] = points as [number, number, number, number, number, number]
  return { kind: "curve", x1, y1, x2, y2, x, y }
}
