/** Characters of a name, without the one at `end`. */
export interface NameRange {
  readonly start: number
  readonly end: number
}

/**
 * The places of a part of a name. A long name stands in two segments, and each of them a second time, for when
 * there is too little room.
 */
export function rowNameRanges(content: Element, { start, end }: NameRange): Range[] {
  const ranges: Range[] = []
  let offset = 0
  for (const segment of content.querySelectorAll("[data-truncate-content=visible]")) {
    const { length } = segment.textContent
    const clippedStart = Math.max(start - offset, 0)
    const clippedEnd = Math.min(end - offset, length)
    offset += length
    if (clippedStart >= clippedEnd) continue
    for (const copy of [segment, segment.nextElementSibling]) {
      const text = copy && findText(copy)
      if (text?.length !== length) continue
      const range = new Range()
      range.setStart(text, clippedStart)
      range.setEnd(text, clippedEnd)
      ranges.push(range)
    }
  }
  return ranges
}

const findText = (element: Element): Text | null =>
  document.createTreeWalker(element, NodeFilter.SHOW_TEXT).nextNode() as Text | null
