import {
  DEFAULT_LINE_HEIGHT_PX,
  ESTIMATED_CHARACTERS_PER_LINE,
  estimateLineHeight,
  getHeightOfUnwrappedLine
} from "./estimateLineHeight.ts"
import { getBoundedLineEnd, readLine } from "./markdownLines.ts"
import { updateOpenFence, type OpenFence } from "./updateOpenFence.ts"

/** The begin of a text, as far as a card shows it. */
export interface Excerpt {
  readonly text: string
  /** Estimated, for the room that it will take. */
  readonly heightPx: number
  /** The text goes on. */
  readonly isCut: boolean
}

const MAXIMUM_HEIGHT_PX = 400
/** Rows and lines of code may be endless without taking any more height. */
const MAXIMUM_CHARACTERS = 20_000

interface Place {
  readonly offset: number
  readonly heightPx: number
  readonly openFence: OpenFence | null
}

const start: Place = { offset: 0, heightPx: 0, openFence: null }

/**
 * Reads excerpts of one text that is being written. Each goes on where the last one ended, and once the
 * card is full nothing more is read.
 */
export function createExcerptReader(): (content: string) => Excerpt {
  let known = ""
  /** Behind the last line that no later text changes. */
  let settled = start
  let excerpt: Excerpt | null = null

  const read = (source: string, hasMore: boolean): Excerpt => {
    let place = settled
    let lastLineOffset = place.offset
    while (place.offset < source.length) {
      const { text: line, nextOffset } = readLine(source, place.offset)
      const heightPx = place.heightPx + estimateLineHeight(line, place.openFence)
      if (heightPx > MAXIMUM_HEIGHT_PX) return cutInLine(source, place, line)
      lastLineOffset = place.offset
      place = { offset: nextOffset, heightPx, openFence: updateOpenFence(place.openFence, line) }
      // A carriage return at the very end may be the first half of an ending.
      if (nextOffset < source.length || source.endsWith("\n")) settled = place
    }
    return hasMore
      ? cutAt(source, getBoundedLineEnd(source, lastLineOffset, source.length), place)
      : { text: source, heightPx: place.heightPx, isCut: false }
  }

  return (content) => {
    if (excerpt?.isCut && content.startsWith(known)) return excerpt
    const source = content.slice(0, MAXIMUM_CHARACTERS)
    if (!source.startsWith(known)) settled = start
    known = source
    excerpt = read(source, content.length > source.length)
    return excerpt
  }
}

/** A text may be shown in part, anything else only as a whole. */
function cutInLine(source: string, place: Place, line: string): Excerpt {
  const { offset, heightPx, openFence } = place
  const lines = Math.floor((MAXIMUM_HEIGHT_PX - heightPx) / DEFAULT_LINE_HEIGHT_PX)
  if (lines === 0 || getHeightOfUnwrappedLine(line, openFence) !== null) {
    return cutAt(source, offset, place)
  }
  const end = getBoundedLineEnd(source, offset, offset + lines * ESTIMATED_CHARACTERS_PER_LINE)
  return cutAt(source, end, { ...place, heightPx: heightPx + lines * DEFAULT_LINE_HEIGHT_PX })
}

/** What is open there is closed: else the rest of the card would belong to it. */
function cutAt(source: string, end: number, { heightPx, openFence }: Place): Excerpt {
  const text = source.slice(0, end).trimEnd()
  return { text: openFence ? `${text}\n${openFence.closingLine}` : text, heightPx, isCut: true }
}
