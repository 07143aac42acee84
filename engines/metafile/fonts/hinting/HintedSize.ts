import type { FacePrograms, TrueTypeFace } from "../files/parseTrueTypeFace.ts"
import type { GlyphOutline } from "../GlyphOutline.ts"
import { execute, HintingFailure } from "./execute.ts"
import { mulDiv, mulDivGdi, mulFix, ONE, SCALE_ONE } from "./fixedPoint.ts"
import { defaultGS, resetForGlyphs, type GraphicsState } from "./GraphicsState.ts"
import { loadGlyph } from "./loadGlyph.ts"
import { TAG, Zone } from "./Zone.ts"

export interface HintingOptions {
  /** What the programs are told of the one that runs them. */
  readonly version: number
  /** The edges of letters may be gray. */
  readonly grayscale: boolean
  readonly rotated?: boolean
  /** Computes as GDI does, to the last bit. */
  readonly gdiArithmetic: boolean
}

export interface HintedGlyph extends GlyphOutline {
  readonly scanControl: boolean
  readonly scanSet: boolean
  readonly scanType: number
}

/** A part of a program that others call. */
export interface FunctionDefinition {
  readonly code: Uint8Array
  readonly start: number
}

export interface CallFrame {
  readonly definition: FunctionDefinition
  readonly returnTo: { readonly code: Uint8Array; readonly ip: number }
  times: number
}

/** From this version on, programs are told of smoothing between the parts of a pixel. */
const FIRST_CLEARTYPE = 37
const IGNORE_GLYPH_PROGRAMS = 1
const DEFAULT_STATE = 2
const NATIVE_CLEARTYPE = 4

/**
 * A face at one size, with its outlines fitted to the pixels by the face's own programs. The programs share
 * one machine: a stack, a table of control values, a storage area and the points of two zones.
 */
export class HintedSize {
  readonly face: TrueTypeFace
  readonly programs: FacePrograms
  readonly options: HintingOptions
  readonly gdiMath: boolean
  readonly ppemX: number
  readonly ppemY: number
  /** The two sizes differ; control values then depend on the direction. */
  readonly stretched: boolean
  readonly xRatio: number
  readonly yRatio: number
  /** Font units to 64ths of a pixel. */
  readonly xScale: number
  readonly yScale: number

  readonly functions = new Map<number, FunctionDefinition>()
  readonly instructions = new Map<number, FunctionDefinition>()
  readonly stack: number[] = []
  frames: CallFrame[] = []
  code: Uint8Array = new Uint8Array()
  ip = 0

  gs: GraphicsState = defaultGS()
  gs0: GraphicsState = defaultGS()
  cvt: Int32Array
  cvt0: Int32Array
  storage: Int32Array
  storage0: Int32Array
  twilight: Zone
  twilight0: Zone
  pts = new Zone(0)
  zp0: Zone = this.pts
  zp1: Zone = this.pts
  zp2: Zone = this.pts
  fDotP = ONE
  /** Units of the glyph being fitted: those of the font or, in a glyph made of glyphs, 64ths of a pixel. */
  unitScaleX = SCALE_ONE
  unitScaleY = SCALE_ONE

  prepOk = true
  inPrep = false
  isComposite = false
  iupx = false
  iupy = false

  constructor(face: TrueTypeFace, ppemX: number, ppemY: number, options: HintingOptions) {
    const { programs, unitsPerEm } = face
    this.face = face
    this.programs = programs
    this.options = options
    this.gdiMath = options.gdiArithmetic
    this.ppemX = ppemX
    this.ppemY = ppemY
    this.stretched = ppemX !== ppemY
    const larger = Math.max(ppemX, ppemY)
    this.xRatio = Math.round((ppemX / larger) * SCALE_ONE)
    this.yRatio = Math.round((ppemY / larger) * SCALE_ONE)
    this.xScale = Math.round((ppemX * 64 * SCALE_ONE) / unitsPerEm)
    this.yScale = Math.round((ppemY * 64 * SCALE_ONE) / unitsPerEm)
    this.cvt0 = Int32Array.from(programs.cvt, (value) => mulFix(value, this.cvtScale))
    this.storage0 = new Int32Array(programs.maxStorage)
    this.twilight0 = new Zone(programs.maxTwilightPoints + 4)
    this.cvt = this.cvt0
    this.storage = this.storage0
    this.twilight = this.twilight0
    this.runSetup()
  }

  /** Runs what the font prepares for all glyphs, and for this size. */
  runSetup(): void {
    const { fpgm, prep } = this.programs
    this.#usePoints(new Zone(0))
    this.gs = defaultGS()
    this.prepOk = this.#run(fpgm)
    this.gs = defaultGS()
    this.inPrep = true
    this.#run(prep)
    this.inPrep = false
    resetForGlyphs(this.gs)
    this.gs0 = { ...this.gs }
  }

  /** Never fails: a glyph whose program does stays as far as it got. */
  hintGlyph(glyph: number): HintedGlyph {
    const { zone, advance, gs } = loadGlyph(this, glyph)
    const outline = zone.n - 4
    const left = zone.curX[outline]!
    return {
      xs: zone.curX.subarray(0, outline).map((x) => x - left),
      ys: zone.curY.slice(0, outline),
      onCurve: zone.tags.subarray(0, outline).map((tag) => tag & TAG.onCurve),
      endPts: zone.endPts,
      advance: zone.curX[outline + 1]! - left,
      linearAdvance: mulFix(advance, this.xScale),
      scanControl: gs.scanControl,
      scanSet: gs.scanSet,
      scanType: gs.scanType
    }
  }

  /** Fits the points of one glyph, from the state that the font prepared. */
  runGlyphProgram(zone: Zone, program: Uint8Array, isComposite: boolean): void {
    const { gs0 } = this
    const scan = {
      scanControl: gs0.scanControl,
      scanSet: gs0.scanSet,
      scanType: gs0.scanType
    }
    this.gs =
      gs0.instructControl & DEFAULT_STATE
        ? { ...defaultGS(), ...scan, instructControl: gs0.instructControl }
        : { ...gs0 }
    if (!this.prepOk || program.length === 0 || gs0.instructControl & IGNORE_GLYPH_PROGRAMS) return
    const { cvt0, storage0, twilight0 } = this
    this.cvt = cvt0.slice()
    this.storage = storage0.slice()
    this.twilight = twilight0.clone()
    this.isComposite = isComposite
    this.unitScaleX = isComposite ? SCALE_ONE : this.xScale
    this.unitScaleY = isComposite ? SCALE_ONE : this.yScale
    this.iupx = false
    this.iupy = false
    this.#usePoints(zone)
    this.#run(program)
  }

  /**
   * Most fonts were fitted for black and white. Smoothing needs no help along x, where their programs would
   * spoil the letters' shapes, so it ignores what they do there.
   */
  get ctCompat(): boolean {
    const { version, grayscale } = this.options
    return version >= FIRST_CLEARTYPE && !grayscale && !(this.gs.instructControl & NATIVE_CLEARTYPE)
  }

  get cvtScale(): number {
    return Math.max(this.xScale, this.yScale)
  }

  #usePoints(zone: Zone): void {
    this.pts = zone
    this.zp0 = zone
    this.zp1 = zone
    this.zp2 = zone
  }

  #run(program: Uint8Array): boolean {
    this.stack.length = 0
    this.frames = []
    this.code = program
    this.ip = 0
    this.computeFuncs()
    try {
      execute(this)
      return true
    } catch (error) {
      if (error instanceof HintingFailure) return false
      throw error
    }
  }

  /** An empty stack gives 0, as programs of old fonts expect. */
  pop(): number {
    return this.stack.pop() ?? 0
  }

  push(value: number): void {
    this.stack.push(value | 0)
  }

  zoneOf(number: number): Zone {
    return number === 0 ? this.twilight : this.pts
  }

  /** After every change of a vector. */
  computeFuncs(): void {
    const { pvx, pvy, fvx, fvy } = this.gs
    const dot = pvx * fvx + pvy * fvy
    if (this.gdiMath) this.fDotP = Math.floor(dot / ONE + 0.5)
    else if (fvx === ONE) this.fDotP = pvx
    else if (fvy === ONE) this.fDotP = pvy
    else this.fDotP = Math.floor(dot / ONE)
    // Nearly at right angles, a small distance would move a point out of the picture.
    if (Math.abs(this.fDotP) < ONE / 16) this.fDotP = this.gdiMath && this.fDotP < 0 ? -ONE : ONE
  }

  project(x: number, y: number): number {
    return along(x, y, this.gs.pvx, this.gs.pvy)
  }

  dualProject(x: number, y: number): number {
    return along(x, y, this.gs.dvx, this.gs.dvy)
  }

  /** Where a point stands along the projection vector. */
  place(zone: Zone, point: number): number {
    return this.project(zone.curX[point]!, zone.curY[point]!)
  }

  /** How far two points of the original outline are apart, b seen from a. */
  originalDistance(zoneA: Zone, a: number, zoneB: Zone, b: number): number {
    if (zoneA === this.twilight || zoneB === this.twilight) {
      return this.dualProject(zoneB.orgX[b]! - zoneA.orgX[a]!, zoneB.orgY[b]! - zoneA.orgY[a]!)
    }
    // Font units are finer than the scaled places, so they are measured first.
    const x = zoneB.orusX[b]! - zoneA.orusX[a]!
    const y = zoneB.orusY[b]! - zoneA.orusY[a]!
    const { unitScaleX, unitScaleY } = this
    return unitScaleX === unitScaleY
      ? mulFix(this.dualProject(x, y), unitScaleX)
      : this.dualProject(mulFix(x, unitScaleX), mulFix(y, unitScaleY))
  }

  /** Moves a point along the freedom vector until it stands `distance` further along the projection. */
  move(zone: Zone, point: number, distance: number): void {
    const { fvx, fvy } = this.gs
    if (fvx !== 0) {
      this.shiftX(zone, point, this.moveAmt(distance, fvx, true))
      zone.tags[point]! |= TAG.touchedX
    }
    if (fvy !== 0) {
      this.shiftY(zone, point, this.moveAmt(distance, fvy, false))
      zone.tags[point]! |= TAG.touchedY
    }
  }

  shiftX(zone: Zone, point: number, by: number): void {
    if (!this.ctCompat || zone === this.twilight) zone.curX[point]! += by
  }

  shiftY(zone: Zone, point: number, by: number): void {
    const isDone = this.ctCompat && this.iupx && this.iupy && zone !== this.twilight
    if (!isDone) zone.curY[point]! += by
  }

  moveAmt(distance: number, f: number, alongX: boolean): number {
    const { gdiMath, fDotP } = this
    if (!gdiMath) return mulDiv(distance, f, fDotP)
    if (this.gs.fvIsPv || fDotP === ONE) return mulDiv(distance, f, ONE)
    if (!alongX) return mulDiv(distance, f, fDotP)
    return f === fDotP ? distance : mulDivGdi(distance, f, fDotP)
  }

  /** What a pixel of the larger size is along the projection vector. */
  currentRatio(): number {
    if (!this.stretched) return SCALE_ONE
    const { pvx, pvy } = this.gs
    if (pvy === 0) return this.xRatio
    if (pvx === 0) return this.yRatio
    return Math.round(Math.hypot(mulDiv(pvx, this.xRatio, ONE), mulDiv(pvy, this.yRatio, ONE)))
  }

  currentPpem(): number {
    return mulFix(Math.max(this.ppemX, this.ppemY), this.currentRatio())
  }

  readCvt(index: number): number {
    return mulFix(this.cvt[index] ?? 0, this.currentRatio())
  }

  writeCvt(index: number, value: number): void {
    if (index >= 0 && index < this.cvt.length) {
      this.cvt[index] = mulDiv(value, SCALE_ONE, this.currentRatio() || SCALE_ONE)
    }
  }
}

function along(x: number, y: number, unitX: number, unitY: number): number {
  if (unitX === ONE) return x
  if (unitY === ONE) return y
  return Math.floor((x * unitX + y * unitY) / ONE + 0.5)
}
