import { parseStyle } from "./parseStyle.ts"

export interface MarkedText {
  readonly count: number
  /** Of the first place that is not above what is seen, in the page's main part if that has any. */
  readonly firstInView: number
}

/** What stays in the document from one search to the next. */
interface Found {
  /** Marks one place more than the others, and scrolls to it. */
  readonly showFound: (index: number | null) => void
}

const marks = "desktop-shell-found"
const currentMark = "desktop-shell-found-current"
const look = `
  ::highlight(${marks}) { background-color: #ffe27a; color: #000 }
  ::highlight(${currentMark}) { background-color: #ff9a3d; color: #000 }`

/** Nobody steps through more. */
const mostPlaces = 10_000
const unread = new Set(["script", "style", "noscript", "template", "textarea", "select", "svg"])
/** What a page says of its own search is not part of what is searched. */
const unsearched = "data-desktop-shell-unsearched"

/** Marks each place with the text, without changing the document. An empty text takes the marks away. */
export default function markText(text: string): MarkedText {
  const found = globalThis as unknown as Partial<Found>
  if (!found.showFound) document.adoptedStyleSheets.push(parseStyle(look))
  const places = text === "" ? [] : findPlaces(text)
  Object.assign(found, { showFound: (index: number | null) => showFound(places, index) })
  const all = new Highlight()
  for (const place of places) all.add(place)
  CSS.highlights.set(marks, all)
  CSS.highlights.delete(currentMark)
  return { count: places.length, firstInView: findFirstInView(places) }
}

function showFound(places: readonly StaticRange[], index: number | null): void {
  CSS.highlights.delete(currentMark)
  const place = index === null ? undefined : places[index]
  if (!place) return
  const current = new Highlight(place)
  current.priority = 1
  CSS.highlights.set(currentMark, current)
  reveal(toRange(place))
}

/** Scrolls all that the place lies in: a long paragraph can be in sight without it. */
function reveal(range: Range): void {
  const parent = range.startContainer.parentElement
  parent?.scrollIntoView({ block: "nearest", inline: "nearest", behavior: "instant" })
  for (let box = parent; box; box = parentOf(box)) {
    const isPage = box === document.scrollingElement
    if (!isPage && box.scrollHeight <= box.clientHeight) continue
    const area = isPage ? { top: 0, bottom: innerHeight } : box.getBoundingClientRect()
    const { top, bottom } = range.getBoundingClientRect()
    const isSeen = top >= area.top && bottom <= area.bottom
    if (!isSeen) box.scrollBy({ top: top - (area.top + area.bottom) / 2, behavior: "instant" })
  }
}

function parentOf(element: Element): HTMLElement | null {
  const root = element.getRootNode()
  const host = root instanceof ShadowRoot ? root.host : null
  return element.parentElement ?? (host as HTMLElement | null)
}

function findFirstInView(places: readonly StaticRange[]): number {
  const main = document.querySelector("main, [role=main]")
  const isInMain = ({ startContainer }: StaticRange) => main?.contains(startContainer) === true
  const first = places.findIndex(isInMain)
  // What is searched for is rarely in the lists beside it.
  const [start, end] = first < 0 ? [0, places.length] : [first, places.findLastIndex(isInMain) + 1]
  const top = first < 0 ? 0 : main!.getBoundingClientRect().top
  let [low, high] = [start, end]
  while (low < high) {
    const middle = (low + high) >> 1
    if (toRange(places[middle]!).getBoundingClientRect().bottom < top) low = middle + 1
    else high = middle
  }
  return low === end ? start : low
}

function toRange({ startContainer, startOffset, endContainer, endOffset }: StaticRange): Range {
  const range = document.createRange()
  range.setStart(startContainer, startOffset)
  range.setEnd(endContainer, endOffset)
  return range
}

function findPlaces(text: string): readonly StaticRange[] {
  const paragraph = new Paragraph(toPattern(text))
  // Null is the end of a block.
  const waiting: (Node | null)[] = [document.body]
  while (waiting.length > 0 && paragraph.places.length < mostPlaces) {
    const node = waiting.pop()
    if (node instanceof Text) paragraph.add(node)
    else if (node instanceof Element) enter(node, paragraph, waiting)
    else paragraph.end()
  }
  paragraph.end()
  return paragraph.places
}

/** Puts what people see of an element on top of what waits, the first of it last. */
function enter(element: Element, paragraph: Paragraph, waiting: (Node | null)[]): void {
  if (unread.has(element.localName) || element.hasAttribute(unsearched)) return
  const { display, visibility } = getComputedStyle(element)
  if (display === "none") return
  const isInLine = display === "inline" || display === "contents"
  if (!isInLine || element.localName === "br") {
    paragraph.end()
    waiting.push(null)
  }
  const isSeen = visibility === "visible"
  for (const child of childrenOf(element).toReversed()) {
    // What is inside a hidden element can be seen again.
    if (isSeen || child instanceof Element) waiting.push(child)
  }
}

function childrenOf(element: Element): Node[] {
  const assigned = element instanceof HTMLSlotElement ? element.assignedNodes() : []
  return assigned.length > 0 ? assigned : Array.from((element.shadowRoot ?? element).childNodes)
}

/** Case does not count, and neither does how many spaces there are. */
function toPattern(text: string): RegExp {
  if (text.trim() === "") return /\s/gu
  const words = text.trim().split(/\s+/)
  const inner = words.map((word) => word.replaceAll(/[\\^$.*+?()[\]{}|/]/g, String.raw`\$&`))
  // One space is enough at the ends: more of them would make long gaps slow.
  const [before, after] = [/^\s/, /\s$/].map((end) => (end.test(text) ? String.raw`\s` : ""))
  return new RegExp(`${before}${inner.join(String.raw`\s+`)}${after}`, "giu")
}

/** Text that people read as one, whatever elements it stands in. */
class Paragraph {
  readonly places: StaticRange[] = []
  readonly #pattern: RegExp
  #text = ""
  #nodes: { readonly node: Text; readonly start: number }[] = []

  constructor(pattern: RegExp) {
    this.#pattern = pattern
  }

  add(node: Text): void {
    this.#nodes.push({ node, start: this.#text.length })
    this.#text += node.data
  }

  end(): void {
    let current = 0
    /** Places come in their order, so this goes through the nodes once. */
    const locate = (offset: number, isEnd: boolean) => {
      const isBefore = (start: number | undefined) =>
        start !== undefined && (isEnd ? start < offset : start <= offset)
      while (isBefore(this.#nodes[current + 1]?.start)) current++
      const { node, start } = this.#nodes[current]!
      return [node, offset - start] as const
    }
    for (const match of this.#text.matchAll(this.#pattern)) {
      if (this.places.length === mostPlaces) break
      const [startContainer, startOffset] = locate(match.index, false)
      const [endContainer, endOffset] = locate(match.index + match[0].length, true)
      this.places.push(new StaticRange({ startContainer, startOffset, endContainer, endOffset }))
    }
    this.#text = ""
    this.#nodes = []
  }
}
