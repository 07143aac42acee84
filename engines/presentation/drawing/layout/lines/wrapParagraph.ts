import { isInsideEmoji } from "../../fonts/emoji.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import type { TextMeasurer } from "../../fonts/TextMeasurer.ts"
import type { RendererParagraph, RendererRunProperties } from "../../model/RendererText.ts"
import { measureRunTextWidth } from "../faces/measureText.ts"
import { cutParagraph, type Piece } from "./cutParagraph.ts"
import { NO_INDENT, nextTabStop, type ParagraphGeometry } from "./paragraphGeometry.ts"
import { mergeSegments, type Segment, splitTrailingSpaces, type Token } from "./segments.ts"

/** In points. */
export const DEFAULT_FONT_SIZE = 18

export interface WrappedLine {
  /** None in an empty line. */
  readonly segments: readonly Segment[]
  /** Blanks at its end, which no one sees. */
  readonly trailing: readonly Segment[]
  /** The paragraph or the author ends it, not the margin. */
  readonly isEnd: boolean
  /** Of the line break at its end, which gives an empty line its height. */
  readonly breakProperties?: RendererRunProperties
}

/** Of sums, in pixels. */
const ROUNDING = 0.01

/** In pixels. Authors put a tab stop at the edge of a box, and type dots up to it; its text ends a little before. */
const HAIR = 20

/**
 * A word alone on its line may be wider than its room by so much. Authors make boxes for their words, and another font
 * is soon a little wider than theirs: better a letter in the margin than one on a line of its own.
 */
const WORD_SLACK = 1.1

export function wrapParagraph(
  paragraph: RendererParagraph,
  availableWidth: number,
  defaultFontSize = DEFAULT_FONT_SIZE,
  fontScale = 1,
  textMeasurer?: TextMeasurer,
  measurementContext?: RendererContext,
  geometry = NO_INDENT
): readonly WrappedLine[] {
  const context = measurementContext ?? createRendererContext()
  const measurer = textMeasurer ?? context.textMeasurer
  const pieces = cutParagraph(paragraph, defaultFontSize, measurer, context)
  const measure: Measure = (text, properties) => {
    const fontSize = properties.fontSize ?? defaultFontSize
    return measureRunTextWidth(measurer, text, properties, fontSize, context)
  }
  return wrapPieces(pieces, availableWidth, fontScale, geometry, measure)
}

/** In pixels, before all text is scaled. */
export type Measure = (text: string, properties: RendererRunProperties) => number

/** The same pieces are laid out again and again until a text fits its frame. */
export function wrapPieces(
  pieces: readonly Piece[],
  availableWidth: number,
  fontScale: number,
  geometry: ParagraphGeometry,
  measure: Measure
): readonly WrappedLine[] {
  const room = Math.max(1, availableWidth) + ROUNDING
  const lines = new LineBuilder(geometry)
  for (let at = 0; at < pieces.length;) {
    const piece = pieces[at]!
    if (piece.kind === "break") {
      lines.close(true, piece.properties)
      at++
    } else if (piece.kind === "tab") {
      const tab = measureTab(lines.x, pieces, at, fontScale, geometry, measure)
      lines.placeTab(piece, tab.end)
      at++
      if (tab.isAligned && tab.stop <= room + HAIR)
        for (; at < tab.textEnd; at++) lines.place(pieces[at]!, pieces[at]!.width * fontScale)
    } else {
      const word = measureWord(pieces, at)
      const width = word.width * fontScale
      const isOver = lines.x + width > room
      const isLeader = isOver && lines.x + width <= room + HAIR && hasOnlyDots(pieces, at, word.end)
      if (isOver && !isLeader && !lines.isEmpty) lines.close(false)
      const isTooWide = !isLeader && lines.x + width > room * WORD_SLACK
      for (const part of pieces.slice(at, word.end)) {
        if (isTooWide && part.kind === "text") placeLongText(part, room, fontScale, lines, measure)
        else lines.place(part, part.width * fontScale)
      }
      at = word.end
    }
  }
  lines.close(true)
  return lines.closed
}

class LineBuilder {
  readonly closed: WrappedLine[] = []
  readonly #geometry: ParagraphGeometry
  #tokens: Token[] = []
  #start: number
  /** Where the next token begins. */
  x: number

  constructor(geometry: ParagraphGeometry) {
    this.#geometry = geometry
    this.x = this.#start = geometry.firstLineStart
  }

  get isEmpty(): boolean {
    return this.#tokens.length === 0
  }

  place(token: Token, width: number): void {
    this.#tokens.push(token)
    this.x += width
  }

  placeTab(token: Token, end: number): void {
    const width = end - this.x
    this.place({ ...token, tabEnd: end - this.#start, width }, width)
  }

  close(isEnd: boolean, breakProperties?: RendererRunProperties): void {
    const { segments, trailing } = splitTrailingSpaces(mergeSegments(this.#tokens))
    this.closed.push({
      segments,
      trailing,
      isEnd,
      ...(breakProperties && { breakProperties })
    })
    this.#tokens = []
    this.x = this.#start = this.#geometry.lineStart
  }
}

/** Cuts a text wherever a line is full. */
function placeLongText(
  text: Token,
  room: number,
  fontScale: number,
  lines: LineBuilder,
  measure: Measure
): void {
  let rest = text
  while (lines.x + rest.width * fontScale > room) {
    const count = countFitting(rest, (room - lines.x) / fontScale, lines.isEmpty, measure)
    if (count === rest.text.length) break
    if (count > 0) {
      const [head, tail] = cutToken(rest, count, measure)
      lines.place(head, head.width * fontScale)
      rest = tail
    }
    lines.close(false)
  }
  lines.place(rest, rest.width * fontScale)
}

/** Such as lead from a chapter to its page. */
const hasOnlyDots = (pieces: readonly Piece[], start: number, end: number): boolean =>
  pieces.slice(start, end).every(({ text }) => /^[.…]+\s*$/.test(text))

/** All pieces up to the next place where a line may begin. */
function measureWord(pieces: readonly Piece[], start: number) {
  let width = 0
  let advance = 0
  let end = start
  do {
    const piece = pieces[end]!
    advance += piece.width
    // Blanks at the end of a line take no room.
    if (piece.kind === "text") width = advance
    end++
  } while (end < pieces.length && !pieces[end]!.canStartLine)
  return { width, end }
}

/** How many of the token's characters fit into the room; at least one where the line is still empty. */
function countFitting(
  { text, width, properties }: Token,
  room: number,
  needsOne: boolean,
  measure: Measure
): number {
  const fits = (count: number) => measure(text.slice(0, count), properties) <= room
  let fitting = 0
  let tooMany = Math.ceil((room / width) * text.length) + 1
  while (tooMany < text.length && fits(tooMany)) {
    fitting = tooMany
    tooMany *= 2
  }
  tooMany = Math.min(Math.max(1, tooMany), text.length + 1)
  while (tooMany - fitting > 1) {
    const middle = (fitting + tooMany) >> 1
    if (fits(middle)) fitting = middle
    else tooMany = middle
  }
  while (fitting > 0 && isInsideCharacter(text, fitting)) fitting--
  if (fitting > 0 || !needsOne) return fitting
  fitting = 1
  while (isInsideCharacter(text, fitting)) fitting++
  return fitting
}

/** Half a pair, an accent on what stands before, or one of a family. */
function isInsideCharacter(text: string, at: number): boolean {
  const char = text[at]
  if (char === undefined) return false
  return /^[\p{M}\u200d\udc00-\udfff]/u.test(char) || (char > "\u200d" && isInsideEmoji(text, at))
}

function cutToken(token: Token, count: number, measure: Measure): readonly [Token, Token] {
  const text = token.text.slice(0, count)
  const width = measure(text, token.properties)
  return [
    { ...token, text, width },
    {
      ...token,
      text: token.text.slice(count),
      sourceStart: token.sourceStart + count,
      width: Math.max(0, token.width - width)
    }
  ]
}

interface MeasuredTab {
  readonly end: number
  readonly stop: number
  /** Whether the text behind it is centred or ends at the stop. It is never wrapped there. */
  readonly isAligned: boolean
  /** The piece at which that text has ended. */
  readonly textEnd: number
}

/** Text that a tab stop centres or ends moves the end of the tab to the left. */
function measureTab(
  x: number,
  pieces: readonly Piece[],
  tab: number,
  fontScale: number,
  geometry: ParagraphGeometry,
  measure: Measure
): MeasuredTab {
  const stop = nextTabStop(x, geometry)
  const align = geometry.tabAligns?.get(stop)
  if (!align) return { end: stop, stop, isAligned: false, textEnd: tab + 1 }
  let width = 0
  let textEnd = tab + 1
  for (; textEnd < pieces.length; textEnd++) {
    const { kind, text, properties, width: pieceWidth } = pieces[textEnd]!
    if (kind === "tab" || kind === "break") break
    const point = align === "decimal" ? text.search(/[.,](?=\d*$)/) : -1
    width += point < 0 ? pieceWidth : measure(text.slice(0, point), properties)
    if (point >= 0) break
  }
  const end = stop - (align === "center" ? width / 2 : width) * fontScale
  const isAligned = end >= x && align !== "decimal"
  return { end: Math.max(x, end), stop, isAligned, textEnd }
}
