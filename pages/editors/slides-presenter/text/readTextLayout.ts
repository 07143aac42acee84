// The engine marks what it draws (`drawing/markup/editorAttributes.ts`).
const PARAGRAPH_ATTRIBUTE = "data-paragraph"
const LINE_ATTRIBUTE = "data-line"
const RUN_ATTRIBUTE = "data-run"
const RUN_OFFSET_ATTRIBUTE = "data-run-offset"
const FILLER_ATTRIBUTE = "data-filler"

/** What one text has become on the slide: where each of its paragraphs begins in it, and their runs. */
export interface DrawnParagraph {
  /** In its element. */
  readonly index: number
  readonly start: number
  /** From the paragraph's start on. */
  readonly runStarts: readonly number[]
}

export interface CharBox {
  /** Of the first and behind the last unit of one character in the text. */
  readonly start: number
  readonly end: number
  readonly x: number
  readonly width: number
  /** Its beginning is at its right side. */
  readonly isRightToLeft: boolean
}

/** Lengths are those of the drawn text. Letters are measured when somebody asks. */
export interface TextLine {
  readonly start: number
  /** Behind its last character; where the text wraps, the next line begins there. */
  readonly end: number
  /** How far it reaches up and down. */
  readonly y: number
  readonly height: number
  /** In the order of the text. */
  readonly chars: () => readonly CharBox[]
  /** Where a caret stands in it while it is empty. */
  readonly emptyX: number
}

export interface TextLayout {
  /** What drawings over the text stand in, to have its place and its turn. */
  readonly host: SVGGraphicsElement
  readonly textLength: number
  readonly lines: readonly TextLine[]
}

interface Piece {
  readonly span: SVGTSpanElement
  readonly start: number
  readonly end: number
}

/**
 * Reads where the letters of a text stand. `owner` holds the drawn text of one shape or cell. Null when its
 * paragraphs aren't drawn.
 */
export function readTextLayout(
  owner: Element,
  paragraphs: readonly DrawnParagraph[],
  textLength: number
): TextLayout | null {
  const lines: TextLine[] = []
  let host: SVGGraphicsElement | null = null
  for (const paragraph of paragraphs) {
    const groups = owner.querySelectorAll<SVGGElement>(
      `[${PARAGRAPH_ATTRIBUTE}="${paragraph.index}"]`
    )
    if (groups.length === 0) return null
    host ??= groups[0]!.parentElement as unknown as SVGGraphicsElement
    const texts = Array.from(groups, (group) => [
      ...group.querySelectorAll<SVGTextElement>(`text[${LINE_ATTRIBUTE}]`)
    ]).flat()
    const byLine = Map.groupBy(texts, (text) => text.getAttribute(LINE_ATTRIBUTE)!)
    let next = paragraph.start
    for (const drawn of byLine.values()) {
      const line = readLine(host, drawn, paragraph, next)
      if (!line) continue
      lines.push(line)
      // An empty line is the place between two breaks.
      next = line.end + 1
    }
  }
  return host && lines.length > 0 ? { host, textLength, lines } : null
}

function readLine(
  host: SVGGraphicsElement,
  texts: readonly SVGTextElement[],
  paragraph: DrawnParagraph,
  emptyAt: number
): TextLine | null {
  const spans = texts.flatMap((text) => [...text.querySelectorAll("tspan")])
  const pieces = spans.flatMap((span): Piece[] => {
    const start = provenanceOffset(span, paragraph.runStarts)
    if (start === null) return []
    const from = paragraph.start + start
    return [{ span, start: from, end: from + span.textContent.length }]
  })
  const first = pieces[0]?.span ?? spans.find((span) => span.hasAttribute(FILLER_ATTRIBUTE))
  const box = first && measureChar(host, first, 0, 1)
  if (!box) return null
  let chars: readonly CharBox[] | undefined
  return {
    start: pieces.length > 0 ? Math.min(...pieces.map(({ start }) => start)) : emptyAt,
    end: pieces.length > 0 ? Math.max(...pieces.map(({ end }) => end)) : emptyAt,
    y: box.y,
    height: box.height,
    emptyX: box.isRightToLeft ? box.x + box.width : box.x,
    chars: () => (chars ??= measurePieces(host, pieces))
  }
}

/** Where a drawn piece begins in its paragraph. Null for what is no text of the paragraph's own. */
export function provenanceOffset(span: Element, runStarts: readonly number[]): number | null {
  const [run, offset] = [RUN_ATTRIBUTE, RUN_OFFSET_ATTRIBUTE].map((name) => span.getAttribute(name))
  const start = run === null || run === undefined ? undefined : runStarts[Number(run)]
  return start === undefined || !offset ? null : start + Number(offset)
}

const characters = new Intl.Segmenter(undefined, { granularity: "grapheme" })

const measurePieces = (host: SVGGraphicsElement, pieces: readonly Piece[]): readonly CharBox[] =>
  pieces
    .flatMap(({ span, start }) =>
      Array.from(characters.segment(span.textContent), ({ segment, index }) => {
        const box = measureChar(host, span, index, segment.length)
        return box ? [{ ...box, start: start + index, end: start + index + segment.length }] : []
      }).flat()
    )
    .toSorted((one, other) => one.start - other.start)

/** Null for what the browser doesn't draw. */
function measureChar(
  host: SVGGraphicsElement,
  span: SVGTextContentElement,
  index: number,
  length: number
) {
  const last = Math.min(index + length, span.getNumberOfChars()) - 1
  if (last < index) return null
  const from = span.getStartPositionOfChar(index)
  const to = span.getEndPositionOfChar(last)
  const { y, height } = span.getExtentOfChar(index)
  // Joined letters are squeezed by a transform of their own text.
  const { a = 1, e = 0 } = squeezeOf(span, host) ?? {}
  const [start, end] = [a * from.x + e, a * to.x + e]
  return {
    x: Math.min(start, end),
    width: Math.abs(end - start),
    y,
    height,
    isRightToLeft: end < start
  }
}

function squeezeOf(span: Element, host: Element): DOMMatrix | null {
  const text = span.closest("text")
  if (!text || text === host || !text.hasAttribute("transform")) return null
  return text.transform.baseVal.consolidate()?.matrix ?? null
}
