import { walkOutline, type GlyphOutline } from "../GlyphOutline.ts"

// One pixel is 65,536 raster units. Rows and columns lie at whole multiples, through the pixels' centres.
export const PREC = 1 << 16
const PREC_HALF = PREC / 2
const UNITS_OF_64TH = PREC / 64
/** Curves are cut into pieces no higher than this. */
const PREC_STEP = PREC / 16
const FINE_STEP = PREC / 128

export const FLAG = { flowUp: 8, overshootTop: 16, overshootBottom: 32 } as const

type Direction = "unknown" | "ascending" | "descending"

/** A run of a contour that only goes up or only down, with the places where it crosses the rows. */
export interface Profile {
  /** Its first row, as the run goes. */
  start: number
  readonly xs: number[]
  height: number
  /** The crossing that is looked at. */
  offset: number
  /** The profile that follows on the same contour, around to the first. */
  next: Profile | null
  flags: number
}

/** Cuts an outline into profiles, for the rows or, flipped, for the columns of its pixels. */
export class Raster {
  readonly dropOutControl: number
  readonly #step: number
  /** Whether a centre on the very edge belongs to one side only, so that neighbours never share it. */
  directedTies = false
  flipped = false
  minY = 0
  maxY = 0
  profiles: Profile[] = []
  cProfile: Profile = emptyProfile()
  gProfile: Profile | null = null
  state: Direction = "unknown"
  /** The profile has no crossing yet. */
  fresh = false
  /** The last crossing lies at the very end of the last piece, where the next one starts. */
  joint = false
  lastX = 0
  lastY = 0
  readonly #arcX: number[] = []
  readonly #arcY: number[] = []

  constructor(dropOutControl: number, fineArcs = false) {
    this.dropOutControl = dropOutControl
    this.#step = fineArcs ? FINE_STEP : PREC_STEP
  }

  /** From the row at `minY` to the one at `maxY`, in raster units. False when there is nothing to draw. */
  convert(outline: GlyphOutline, flipped: boolean, minY: number, maxY: number): boolean {
    this.flipped = flipped
    this.minY = minY
    this.maxY = maxY
    this.profiles = []
    this.cProfile = emptyProfile()
    const across = (x: number, y: number) => toRaster(flipped ? y : x)
    const up = (x: number, y: number) => toRaster(flipped ? x : y)
    walkOutline(outline, {
      moveTo: (x, y) => {
        this.state = "unknown"
        this.gProfile = null
        this.lastX = across(x, y)
        this.lastY = up(x, y)
      },
      lineTo: (x, y) => this.lineTo(across(x, y), up(x, y)),
      conicTo: (bx, by, x, y) => this.#conicTo(across(bx, by), up(bx, by), across(x, y), up(x, y)),
      endContour: () => this.#endContour()
    })
    return this.profiles.length > 0
  }

  lineTo(x: number, y: number): void {
    const { lastX, lastY } = this
    if (y > lastY && this.state !== "ascending") {
      if (this.state === "descending") this.endProfile(isBottomOvershoot(lastY))
      this.newProfileState("ascending", isBottomOvershoot(lastY))
    } else if (y < lastY && this.state !== "descending") {
      if (this.state === "ascending") this.endProfile(isTopOvershoot(lastY))
      this.newProfileState("descending", isTopOvershoot(lastY))
    }
    if (y > lastY) this.#cross(lastX, lastY, x, y, 1)
    else if (y < lastY) this.#cross(lastX, -lastY, x, -y, -1)
    this.lastX = x
    this.lastY = y
  }

  newProfileState(state: "ascending" | "descending", overshoot: boolean): void {
    const isUp = state === "ascending"
    const edge = isUp ? FLAG.overshootBottom : FLAG.overshootTop
    this.cProfile.xs.length = 0
    this.cProfile.flags = this.dropOutControl | (isUp ? FLAG.flowUp : 0) | (overshoot ? edge : 0)
    this.gProfile ??= this.cProfile
    this.state = state
    this.fresh = true
    this.joint = false
  }

  endProfile(overshoot: boolean): void {
    const profile = this.cProfile
    this.joint = false
    if (profile.xs.length === 0) return
    if (overshoot) {
      profile.flags |= profile.flags & FLAG.flowUp ? FLAG.overshootTop : FLAG.overshootBottom
    }
    profile.height = profile.xs.length
    this.profiles.push(profile)
    this.cProfile = emptyProfile()
    profile.next = this.cProfile
  }

  /** Whether the centre that the profile crosses at its offset stays out, though the edge touches it. */
  tieExcluded({ xs, offset, flags }: Profile): boolean {
    const x = xs[offset]!
    if (!this.directedTies || x % PREC !== 0) return false
    const isUp = (flags & FLAG.flowUp) !== 0
    if (!this.flipped) return isUp
    // The columns' profiles run along x; whether they rise tells the direction that rows would see.
    const slope = offset + 1 < xs.length ? xs[offset + 1]! - x : x - (xs[offset - 1] ?? x)
    return isUp ? slope > 0 : slope < 0
  }

  /** Takes pieces off the curve until each is low enough to count as a line. */
  #conicTo(bx: number, by: number, x: number, y: number): void {
    const arcX = this.#arcX
    const arcY = this.#arcY
    arcX.splice(0, 3, x, bx, this.lastX)
    arcY.splice(0, 3, y, by, this.lastY)
    for (let top = 0; top >= 0;) {
      const [end, middle, start] = [arcY[top]!, arcY[top + 1]!, arcY[top + 2]!]
      const low = Math.min(end, middle, start)
      const high = Math.max(end, middle, start)
      const turns = middle < Math.min(end, start) || middle > Math.max(end, start)
      const crossesNone = !turns && Math.ceil(low / PREC) > Math.floor(high / PREC)
      if (crossesNone || high - low < this.#step) {
        this.lineTo(arcX[top]!, arcY[top]!)
        top -= 2
      } else {
        splitConic(arcX, top)
        splitConic(arcY, top)
        top += 2
      }
    }
  }

  /** Records where a piece crosses the rows. Pieces that go down come upside down, with `way` -1. */
  #cross(x1: number, y1: number, x2: number, y2: number, way: 1 | -1): void {
    const [low, high] = way === 1 ? [this.minY, this.maxY] : [-this.maxY, -this.minY]
    const first = Math.ceil(Math.max(y1, low) / PREC)
    const last = Math.floor(Math.min(y2, high) / PREC)
    const { xs } = this.cProfile
    if (first > last) return
    // The piece before ended on this row and has its crossing already.
    if (this.joint && first * PREC === y1) xs.pop()
    this.joint = last * PREC === y2
    if (this.fresh) {
      this.cProfile.start = first * way
      this.fresh = false
    }
    const slope = (x2 - x1) / (y2 - y1)
    for (let row = first; row <= last; row++) {
      xs.push(Math.round(x1 + (row * PREC - y1) * slope))
    }
  }

  #endContour(): void {
    const { cProfile, gProfile, lastY, state } = this
    if (
      gProfile &&
      gProfile !== cProfile &&
      lastY % PREC === 0 &&
      lastY >= this.minY &&
      lastY <= this.maxY &&
      (gProfile.flags & FLAG.flowUp) === (cProfile.flags & FLAG.flowUp)
    ) {
      // The first profile starts where this one ends, and holds that row.
      cProfile.xs.pop()
    }
    const isUp = cProfile.xs.length > 0 && state === "ascending"
    this.endProfile(isUp ? isTopOvershoot(lastY) : isBottomOvershoot(lastY))
    const last = this.profiles.at(-1)
    if (gProfile && last && gProfile.height > 0) last.next = gProfile
  }
}

function toRaster(place: number): number {
  return Math.round(place * UNITS_OF_64TH) - PREC_HALF
}

function emptyProfile(): Profile {
  return { start: 0, xs: [], height: 0, offset: 0, next: null, flags: 0 }
}

/** Halves the quadratic arc at `base`, one coordinate at a time; the halves share its middle. */
export function splitConic(arc: number[], base: number): void {
  const p0 = arc[base]!
  const p1 = arc[base + 1]!
  const p2 = arc[base + 2]!
  arc[base + 4] = p2
  arc[base + 3] = (p1 + p2) >> 1
  arc[base + 2] = (p0 + 2 * p1 + p2) >> 2
  arc[base + 1] = (p0 + p1) >> 1
}

/** The outline passes the last row by less than half a pixel. */
function isTopOvershoot(y: number): boolean {
  return Math.ceil(y / PREC) * PREC - y >= PREC_HALF
}

function isBottomOvershoot(y: number): boolean {
  return y - Math.floor(y / PREC) * PREC >= PREC_HALF
}
