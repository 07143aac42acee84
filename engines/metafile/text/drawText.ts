import { type Point, scaleAlongX, scaleAlongY } from "../geometry/Matrix.ts"
import { applyFont, fontSizePx } from "../pens/applyState.ts"
import { applyTextJustification } from "../pens/applyTextJustification.ts"
import { gdiDeviceMatrix, gmapPoint, hasWorldRotation } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { faceMetrics } from "../surface/faceMetrics.ts"
import {
  drawGdiTextCall,
  isTurnedRun,
  textFont,
  type FontRun,
  type RunPlace
} from "./drawGdiTextCall.ts"
import { paintRun, type RunAlign } from "./paintRun.ts"
import { symbolCharacters } from "./symbolCharacters.ts"

export const ETO = {
  opaque: 0x02,
  clipped: 0x04,
  glyphIndex: 0x10,
  noRect: 0x100,
  smallChars: 0x200,
  pdy: 0x2000
} as const

/** What a letter costs in a run, and one with a place of its own, in pixels. */
const LETTER_COST = 40
const PLACED_LETTER_COST = 350

const TA = { updateCp: 1, right: 2, center: 6, bottom: 8, baseline: 24 } as const

export interface LogicalRect {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/** Everything in logical units. */
export interface TextCall {
  readonly x: number
  readonly y: number
  readonly characters: readonly string[]
  /** Numbers in the font itself, of records that have them in place of characters. */
  readonly glyphs?: readonly number[]
  readonly options: number
  readonly rect: LogicalRect | null
  /** One advance a character, or null for those of the font. */
  readonly dx: readonly number[] | null
  readonly dy: readonly number[] | null
}

/** Draws a run of text with its background box, by the alignment and escapement of the device context. */
export function drawText(rCtx: ReplayContext, call: TextCall): void {
  const { ctx, state } = rCtx
  const { options, rect } = call
  const hasBox = rect !== null && rect.right !== rect.left && rect.bottom !== rect.top
  if (hasBox && options & ETO.opaque) {
    ctx.fillStyle = state.bkColor
    addRect(rCtx, rect)
    ctx.fill()
  }
  const letters = call.characters.length
  const cost = letters * (call.dx ? PLACED_LETTER_COST : LETTER_COST)
  if (letters === 0 || !rCtx.budget.takePixels(cost)) return
  const isClipped = hasBox && (options & ETO.clipped) !== 0
  if (isClipped) {
    ctx.save()
    addRect(rCtx, rect)
    ctx.clip()
  }
  drawRun(rCtx, call)
  if (isClipped) ctx.restore()
}

function drawRun(rCtx: ReplayContext, call: TextCall): void {
  const { state } = rCtx
  const m = gdiDeviceMatrix(rCtx)
  const kx = scaleAlongX(m)
  const ky = scaleAlongY(m)
  const usesCurrent = (state.textAlign & TA.updateCp) !== 0
  const at = usesCurrent ? { x: state.curX, y: state.curY } : call
  const turned = hasWorldRotation(rCtx) ? Math.atan2(m[1], m[0]) : 0
  const angle = turned - (state.fontEscapementTenthDeg * Math.PI) / 1800
  const cos = Math.cos(angle)
  const sin = Math.sin(angle)
  const place = { reference: gmapPoint(rCtx, at.x, at.y), cos, sin, kx, ky }
  const width = drawWithFonts(rCtx, call, place) ?? drawSurfaceRun(rCtx, call, place)
  if (usesCurrent) {
    state.curX += (width() * cos) / (kx || 1)
    state.curY += (width() * sin) / (ky || 1)
  }
}

/** Draws with the caller's font files; null where there are none, or the text shall stay text. */
function drawWithFonts(
  rCtx: ReplayContext,
  call: TextCall,
  place: RunPlace
): (() => number) | null {
  const { ctx, state } = rCtx
  const font = ctx.keepsText ? null : textFont(rCtx, place)
  if (!font) return null
  const run: FontRun = {
    characters: font.isSymbol ? call.characters : shownCharacters(rCtx, call.characters),
    glyphs: call.glyphs ?? null,
    dx: call.dx?.map((advance) => advance * place.kx) ?? null,
    dy: call.dy?.map((advance) => advance * place.ky) ?? null,
    align: alignOf(rCtx),
    vertical: verticalOf(state.textAlign)
  }
  const width = drawGdiTextCall(rCtx, font, run, place)
  return width === null ? null : () => width
}

function drawSurfaceRun(rCtx: ReplayContext, call: TextCall, place: RunPlace): () => number {
  const { ctx, state } = rCtx
  const { reference, cos, sin, kx, ky } = place
  const isTurned = isTurnedRun(cos, sin)
  // Unturned text keeps its place in numbers that stay readable.
  const origin: Point = isTurned ? { x: 0, y: 0 } : reference
  if (isTurned) ctx.setTransform(cos, sin, -sin, cos, reference.x, reference.y)
  applyFont(ctx, state, ky)
  const width = paintRun(
    ctx,
    state,
    shownCharacters(rCtx, charactersOf(rCtx, call, place)),
    deviceAdvances(rCtx, call, kx),
    origin.x,
    origin.y + baselineOffset(rCtx, ky),
    alignOf(rCtx),
    ky,
    call.dy?.map((advance) => advance * ky) ?? null
  )
  if (isTurned) ctx.setTransform(1, 0, 0, 1, 0, 0)
  return width
}

/** Glyphs become text by the font that they were meant for, or else by the order that most fonts share. */
function charactersOf(
  rCtx: ReplayContext,
  { characters, glyphs }: TextCall,
  place: RunPlace
): readonly string[] {
  const font = glyphs ? textFont(rCtx, place) : null
  return glyphs && font ? glyphs.map((glyph) => font.charForGlyph(glyph)) : characters
}

function deviceAdvances(
  { ctx, state }: ReplayContext,
  { dx, characters }: TextCall,
  kx: number
): readonly number[] | null {
  const justified = state.textJustification
  if (!justified) return dx?.map((advance) => advance * kx) ?? null
  const advances =
    dx?.map((advance) => advance * kx) ??
    characters.map((character) => ctx.measureText(character).width)
  const codes = characters.map((character) => character.charCodeAt(0))
  return applyTextJustification(advances, codes, justified.extra * kx, justified.count)
}

function shownCharacters(
  { state }: ReplayContext,
  characters: readonly string[]
): readonly string[] {
  return (
    symbolCharacters(state.fontFamily, characters) ??
    // Half a pair has nothing to show.
    characters.map((character) => (/^\p{Cs}$/u.test(character) ? " " : character))
  )
}

/** From the reference point down to the baseline, in surface pixels. */
function baselineOffset({ state }: ReplayContext, scale: number): number {
  const size = fontSizePx(state, scale)
  const { ascent, descent } = faceMetrics(state.fontFamily)
  const vertical = verticalOf(state.textAlign)
  if (vertical === "baseline") return 0
  return vertical === "bottom" ? -descent * size : ascent * size
}

function verticalOf(textAlign: number): FontRun["vertical"] {
  const vertical = textAlign & TA.baseline
  if (vertical === TA.baseline) return "baseline"
  return vertical === TA.bottom ? "bottom" : "top"
}

/** In a mirrored drawing the letters are not, but they stand on the other side of their point. */
function alignOf({ state, wmfLayoutRtl }: ReplayContext): RunAlign {
  const horizontal = state.textAlign & TA.center
  if (horizontal === TA.center) return "center"
  return (horizontal === TA.right) === wmfLayoutRtl ? "left" : "right"
}

function addRect(rCtx: ReplayContext, { left, top, right, bottom }: LogicalRect): void {
  const { ctx } = rCtx
  ctx.beginPath()
  for (const [index, [x, y]] of (
    [
      [left, top],
      [right, top],
      [right, bottom],
      [left, bottom]
    ] as const
  ).entries()) {
    const corner = gmapPoint(rCtx, x, y)
    if (index === 0) ctx.moveTo(corner.x, corner.y)
    else ctx.lineTo(corner.x, corner.y)
  }
  ctx.closePath()
}
