import type { Point } from "../geometry/Matrix.ts"
import { drawVertex, isSmallPen, penPolygon, type PenPolygon } from "./penPolygon.ts"

/** How a path is widened. Sizes are sixteenths of a pixel. */
export interface WidenOptions {
  readonly width: number
  /** Of a pen that is wider than high, or the other way round. */
  readonly height?: number
  readonly cap: "round" | "square" | "flat"
  readonly join: "round" | "bevel" | "miter"
  readonly miterLimit: number
  /** Lengths of dashes and gaps, for lines that are not solid. */
  readonly dash?: readonly number[] | null
}

/** A piece of a line, with its direction and the offsets of its two sides. */
interface Segment {
  readonly dx: number
  readonly dy: number
  readonly L: Point
  readonly R: Point
}

const FIXED = 16
/** More than this no picture needs; a hostile one would ask for millions. */
const MOST_CORNERS = 500_000

/**
 * Draws the outline of a pen that moves along lines, as polygons to be filled by the nonzero rule. All turn
 * from x towards y. The R side of a line is the one from which a turn towards y leads away.
 */
export class Outliner {
  readonly #opts: WidenOptions
  readonly #pen: PenPolygon
  readonly #out: number[][]
  #pts: number[] = []
  /** Of all polygons together. */
  #corners = 0

  constructor(opts: WidenOptions, out: number[][]) {
    this.#opts = opts
    this.#out = out
    this.#pen = penPolygon(opts.width, opts.height)
  }

  /** Points in which none repeats the one before. */
  open(line: readonly Point[]): void {
    const segments = line.slice(1).map((to, i) => this.#segment(line[i]!, to))
    const [first, last] = [segments[0], segments.at(-1)]
    if (!first || !last) return
    this.#cap(line[0]!, first, true)
    for (let i = 1; i < segments.length; i++) this.#right(line[i]!, segments[i - 1]!, segments[i]!)
    this.#cap(line.at(-1)!, last, false)
    for (let i = segments.length - 1; i > 0; i--) {
      this.#left(line[i]!, segments[i - 1]!, segments[i]!)
    }
    this.#flush()
  }

  /** The outer and the inner outline; the last point does not repeat the first. */
  closed(line: readonly Point[]): void {
    const count = line.length
    const segments = line.map((from, i) => this.#segment(from, line[(i + 1) % count]!))
    for (let i = 1; i <= count; i++) {
      this.#right(line[i % count]!, segments[i - 1]!, segments[i % count]!)
    }
    this.#flush()
    for (let i = count; i > 0; i--) {
      this.#left(line[i % count]!, segments[i - 1]!, segments[i % count]!)
    }
    this.#flush()
  }

  /** A line without length, which only a round pen shows. */
  dot({ x, y }: Point): void {
    if (this.#opts.cap !== "round") return
    const { width, height } = this.#opts
    const isWhole = x % FIXED === 0 && y % FIXED === 0
    const half = this.#pen.length / 4
    for (let i = 0; i < 2 * half; i++) {
      const corner = this.#corner(i)
      const stays = isSmallPen(width, height) ? i % half === 0 : corner.x === 0
      // Around the middle of a pixel it would take a row and a column more than a line does.
      this.#push({ x, y }, isWhole && !stays ? drawnIn(corner) : corner)
    }
    this.#flush()
  }

  #segment(from: Point, to: Point): Segment {
    const [dx, dy] = [to.x - from.x, to.y - from.y]
    if (this.#opts.join === "round") {
      const R = this.#corner(drawVertex(this.#pen, dx, dy))
      return { dx, dy, R, L: opposite(R) }
    }
    const R = this.#square(dx, dy)
    return { dx, dy, R, L: opposite(R) }
  }

  #corner(index: number): Point {
    const at = (index * 2) % this.#pen.length
    return { x: this.#pen[at]!, y: this.#pen[at + 1]! }
  }

  /** The offset of the R side straight across the line, as the pen's shape has it. */
  #square(dx: number, dy: number): Point {
    const { width, height = width } = this.#opts
    const [rx, ry] = [width / 2, height / 2]
    const length = Math.hypot(rx * dy, ry * dx) || 1
    return { x: Math.round((rx * rx * dy) / length), y: Math.round((-ry * ry * dx) / length) }
  }

  /** From L to R at the start of a line, from R to L at its end. */
  #cap(p: Point, { dx, dy }: Segment, start: boolean): void {
    const { cap, width, height = width } = this.#opts
    if (cap === "round") {
      const half = this.#pen.length / 4
      const from = drawVertex(this.#pen, dx, dy) + (start ? half : 0)
      for (let i = 0; i <= half; i++) this.#push(p, this.#corner(from + i))
      return
    }
    const side = this.#square(dx, dy)
    const reach = cap === "square" ? 1 / (Math.hypot((2 * dx) / width, (2 * dy) / height) || 1) : 0
    const sign = start ? -1 : 1
    const end = { x: p.x + Math.round(sign * dx * reach), y: p.y + Math.round(sign * dy * reach) }
    this.#push(end, start ? opposite(side) : side)
    this.#push(end, start ? side : opposite(side))
  }

  #right(p: Point, from: Segment, to: Segment): void {
    this.#join(p, from, to, from.R, to.R, turnSign(from.dx, from.dy, to.dx, to.dy), "right")
  }

  /** Backwards, from the segment that leaves the corner to the one that enters it. */
  #left(p: Point, from: Segment, to: Segment): void {
    this.#join(p, to, from, to.L, from.L, -turnSign(from.dx, from.dy, to.dx, to.dy), "left")
  }

  /** `turn` is positive where this side lies on the outside of the corner. */
  #join(
    p: Point,
    from: Segment,
    to: Segment,
    start: Point,
    end: Point,
    turn: number,
    side: "left" | "right"
  ): void {
    this.#push(p, start)
    if (turn === 0) return
    const { join, miterLimit, width, height } = this.#opts
    if (turn < 0) this.#push(p, { x: 0, y: 0 })
    else if (join === "round") this.#walk(p, start, end)
    else if (join === "miter") {
      const tip = miterPoint(start, from, end, to, width, miterLimit, side, height)
      if (tip) this.#push(p, tip)
    }
    this.#push(p, end)
  }

  /** The corners of the pen between two of them. */
  #walk(p: Point, start: Point, end: Point): void {
    const count = this.#pen.length / 2
    let index = 0
    while (index < count && !isSame(this.#corner(index), start)) index++
    for (let step = 1; step < count; step++) {
      const corner = this.#corner(index + step)
      if (isSame(corner, end)) return
      this.#push(p, corner)
    }
  }

  #push({ x, y }: Point, offset: Point): void {
    const at = this.#pts.length
    if (++this.#corners > MOST_CORNERS) return
    const [px, py] = [x + offset.x, y + offset.y]
    if (at === 0 || this.#pts[at - 2] !== px || this.#pts[at - 1] !== py) this.#pts.push(px, py)
  }

  #flush(): void {
    const pts = this.#pts
    while (pts.length > 2 && pts[0] === pts.at(-2) && pts[1] === pts.at(-1)) pts.length -= 2
    if (pts.length >= 6) this.#out.push(pts)
    this.#pts = []
  }
}

function opposite({ x, y }: Point): Point {
  return { x: -x || 0, y: -y || 0 }
}

function drawnIn({ x, y }: Point): Point {
  return { x: x - Math.sign(x), y: y - Math.sign(y) }
}

function isSame(one: Point, other: Point): boolean {
  return one.x === other.x && one.y === other.y
}

/** The turn from direction a to direction b: positive from x towards y. Straight back counts as one, too. */
export function turnSign(ax: number, ay: number, bx: number, by: number): number {
  const turn = ax * by - ay * bx
  if (turn !== 0) return turn
  if (ax * bx + ay * by >= 0) return 0
  const isSteep = Math.abs(ay) > Math.abs(ax) || (Math.abs(ay) === Math.abs(ax) && ay > 0)
  const isFalling = ax < 0 !== ay < 0
  return isFalling === isSteep ? 1 : -1
}

/** The tip of a join, from the corner, or null where it lies further out than the limit allows. */
export function miterPoint(
  sa: Point,
  da: { readonly dx: number; readonly dy: number },
  sb: Point,
  db: { readonly dx: number; readonly dy: number },
  width: number,
  limit: number,
  side: "left" | "right",
  height = width
): Point | null {
  const cross = da.dx * db.dy - da.dy * db.dx
  if (cross === 0) return null
  const t = ((sb.x - sa.x) * db.dy - (sb.y - sa.y) * db.dx) / cross
  const x = awayFromZero(sa.x + t * da.dx)
  const y = awayFromZero(sa.y + t * da.dy)
  const whole = side === "left" ? Math.ceil : Math.floor
  const distance = Math.hypot(whole(x / FIXED), (whole(y / FIXED) * width) / height)
  return distance > (limit * width) / (2 * FIXED) ? null : { x, y }
}

function awayFromZero(value: number): number {
  return Math.sign(value) * Math.round(Math.abs(value))
}
