/*
 * Turns a range on the page into trimmed text with up to twelve words on either side, and finds
 * such a passage again in a text or on the page. Both ways read the page through
 * buildRenderedText, so an offset means the same in each. The helpers at the end walk over blanks
 * and words in either direction. The search passes the blanks beside a passage just as the cutting
 * did, which lets the stored context match.
 */
import type { TextPassage } from "../../composer/index.ts"
import { buildRenderedText, getTextPoint, REVIEW_COMMENT_BLOCK_SELECTOR } from "./renderedText.ts"

/** A passage, with what stands around it: so it is found again wherever the page is drawn anew. */
export type ReviewCommentSelection = TextPassage

const MAX_CONTEXT_WORDS = 12

/** Null where there is nothing to comment on. */
export function getReviewCommentSelection(
  range: Range,
  root: Element
): ReviewCommentSelection | null {
  // A range that reaches out of the root is refused here and not cut, so callers cut it first, as
  // cutToRoot does.
  if (!root.contains(range.startContainer) || !root.contains(range.endContainer)) return null
  const { text, textNodes, nodeStarts } = buildRenderedText(root)
  const start = getTextPoint(range.startContainer, range.startOffset, "start", textNodes)
  const end = getTextPoint(range.endContainer, range.endOffset, "end", textNodes)
  if (!start || !end) return null
  // Offsets count in the joined text: a node that begins at 12, with the border 3 into it, gives
  // 15.
  const from = nodeStarts.get(start.node)! + start.offset
  const until = nodeStarts.get(end.node)! + end.offset
  // The borders move inwards over ignored text, so a range that holds nothing else ends at or
  // before its own start.
  if (from >= until) return null
  return createReviewCommentSelection({
    selectedText: text.slice(from, until),
    textBefore: text.slice(0, from),
    textAfter: text.slice(until)
  })
}

export function createReviewCommentSelection({
  selectedText,
  textBefore,
  textAfter
}: TextPassage): ReviewCommentSelection | null {
  const trimmed = selectedText.trim()
  return trimmed === ""
    ? null
    : {
        selectedText: trimmed,
        textBefore: takeLastWords(textBefore, MAX_CONTEXT_WORDS),
        textAfter: takeFirstWords(textAfter, MAX_CONTEXT_WORDS)
      }
}

/** Null for a passage that is gone, and for one that could be either of two. */
export function findReviewCommentAnchorIndex(text: string, anchor: TextPassage): number | null {
  const { selectedText, textBefore, textAfter } = anchor
  if (selectedText === "") return null
  let found: number | null = null
  let place = text.indexOf(selectedText)
  while (place >= 0) {
    const end = place + selectedText.length
    // With b wanted before the a at 4 in "a b a c", the blank leads back to 3, and 3 - 1 = 2 is
    // where b must stand. A negative result has to be ruled out below, because startsWith would
    // take it for 0.
    const before = skipBlanks(text, place, -1) - textBefore.length
    const isHere =
      (textBefore === "" || (before >= 0 && text.startsWith(textBefore, before))) &&
      (textAfter === "" || text.startsWith(textAfter, skipBlanks(text, end, 1)))
    if (isHere && found !== null) return null
    if (isHere) found = place
    place = text.indexOf(selectedText, end)
  }
  return found
}

/** The block of the page that holds the passage. */
export function findReviewCommentAnchorElement(anchor: TextPassage, root: Element): Element | null {
  const { text, textNodes, nodeStarts } = buildRenderedText(root)
  const place = findReviewCommentAnchorIndex(text, anchor)
  if (place === null) return null
  const node = textNodes.find((candidate) => {
    const start = nodeStarts.get(candidate)!
    // The end is excluded: where one node ends and the next begins, the place belongs to the next.
    return start <= place && place < start + candidate.length
  })
  const parent = node?.parentElement ?? null
  return parent?.closest(REVIEW_COMMENT_BLOCK_SELECTOR) ?? parent
}

export function takeLastWords(value: string, count: number): string {
  const end = skipBlanks(value, value.length, -1)
  let start = end
  for (let taken = 0; taken < count; taken += 1) {
    // The start only moves once another word is known to be there, so blanks before the first word
    // taken stay out.
    const word = skipBlanks(value, start, -1)
    if (word === 0) break
    start = skipWord(value, word, -1)
  }
  return value.slice(start, end)
}

export function takeFirstWords(value: string, count: number): string {
  const start = skipBlanks(value, 0, 1)
  let end = start
  for (let taken = 0; taken < count; taken += 1) {
    const word = skipBlanks(value, end, 1)
    if (word === value.length) break
    end = skipWord(value, word, 1)
  }
  return value.slice(start, end)
}

type Direction = 1 | -1

/** The next place that no blank stands at, seen from a place between two characters. */
const skipBlanks = (text: string, place: number, direction: Direction): number =>
  skipWhile(text, place, direction, (character) => /\s/.test(character))
const skipWord = (text: string, place: number, direction: Direction): number =>
  skipWhile(text, place, direction, (character) => /\S/.test(character))

function skipWhile(
  text: string,
  place: number,
  direction: Direction,
  passes: (character: string) => boolean
): number {
  let now = place
  // Going back reads the character before the place. Beyond either end of the text it is
  // undefined, which ends the walk.
  const next = () => text[direction === 1 ? now : now - 1]
  for (let character = next(); character !== undefined && passes(character); character = next()) {
    now += direction
  }
  return now
}
