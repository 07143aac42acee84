export interface CutText {
  /** The way to the element that has the fault, by the numbers of children. */
  readonly place: string
  readonly text: string
  readonly fault: "is cut" | "breaks within a word" | "lies over another text"
  /** It ends in "…", and enough is left of it to know a name by. */
  readonly isShortened?: boolean
}

interface Box {
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
}

/** What somebody sees on this page, who has gone through all of it. */
export function findCutTexts(): readonly CutText[] {
  showFarTexts()
  const found: CutText[] = []
  /** Texts with the seen parts of their lines. */
  const texts: { element: Element; text: string; boxes: readonly Box[] }[] = []
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const element = node.parentElement
    const text = node.nodeValue?.trim() ?? ""
    const isSeen = element?.checkVisibility({ opacityProperty: true, visibilityProperty: true })
    if (!element || !isSeen || text === "") continue
    const range = document.createRange()
    range.selectNodeContents(node)
    const boxes = [...range.getClientRects()].filter(({ width, height }) => width > 1 && height > 1)
    const hider = findHider(element, boxes)
    // Whichever word of a line is the last one: a language with another order cuts another word.
    if (hider) {
      const { textOverflow, fontSize } = getComputedStyle(hider)
      const seenEms =
        textOverflow === "ellipsis" ? hider.clientWidth / Number.parseFloat(fontSize) : 0
      const isShortened = seenEms > 8
      // The pointer brings up the whole text.
      const isTold = seenEms > 4 && element.closest<HTMLElement>("[title]")?.title.includes(text)
      if (!isTold) found.push({ place: placeOf(hider), text, fault: "is cut", isShortened })
    }
    if (boxes.length > 1 && breaksInWord(node, range)) {
      found.push({ place: placeOf(element), text, fault: "breaks within a word" })
    }
    const seen = seenParts(element, boxes)
    if (seen.length > 0) texts.push({ element, text, boxes: seen })
  }
  for (const [index, { element, text, boxes }] of texts.entries()) {
    const bar = findBar(element)
    // Texts that lie over each other stand near each other in the page. What is inert lies behind the others.
    const isOver = texts.slice(index + 1, index + 12).some(
      (other) =>
        !element.closest("[inert]") &&
        !other.element.closest("[inert]") &&
        other.boxes.some((one) =>
          boxes.some((own) => {
            const { left, right, top, bottom } = overlap(own, one)
            return right - left > 3 && bottom - top > 5 && findBar(other.element) === bar
          })
        )
    )
    if (isOver) found.push({ place: placeOf(element), text, fault: "lies over another text" })
  }
  for (const field of document.querySelectorAll<HTMLInputElement>("input:placeholder-shown")) {
    if (field.checkVisibility() && isPlaceholderCut(field)) {
      found.push({ place: placeOf(field), text: field.placeholder, fault: "is cut" })
    }
  }
  return found
}

/** What nobody has come near yet takes a height that is guessed, and its texts lie over what follows. */
function showFarTexts(): void {
  for (const element of document.querySelectorAll<HTMLElement>("body *")) {
    const { contentVisibility } = getComputedStyle(element)
    if (contentVisibility === "auto") element.style.contentVisibility = "visible"
  }
}

/** Korean may break anywhere, and longer words than these are names that the gallery tries out. */
const word = /(?<!\S)[\p{L}--\p{Script=Hangul}]{3,30}(?=\p{P}?(?:\s|$))/gv

function breaksInWord(node: Node, range: Range): boolean {
  return [...(node.nodeValue ?? "").matchAll(word)].some((found) => {
    range.setStart(node, found.index)
    range.setEnd(node, found.index + found[0].length)
    const tops = [...range.getClientRects()].map(({ top }) => top)
    return Math.max(...tops) - Math.min(...tops) > 5
  })
}

/** No box of the page tells of it. */
function isPlaceholderCut(field: HTMLInputElement): boolean {
  const { fontWeight, fontSize, fontFamily, paddingLeft, paddingRight } = getComputedStyle(field)
  const context = document.createElement("canvas").getContext("2d")
  if (!context) return false
  context.font = `${fontWeight} ${fontSize} ${fontFamily}`
  const room = field.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
  return room > 1 && context.measureText(field.placeholder).width > room + 1
}

function placeOf(element: Element): string {
  const steps: number[] = []
  for (let at: Element | null = element; at?.parentElement; at = at.parentElement) {
    steps.unshift([...at.parentElement.children].indexOf(at))
  }
  return steps.join(".")
}

/** What cuts a text at its side, where nobody can scroll to the rest. */
function findHider(element: Element, boxes: readonly Box[]): Element | null {
  for (let at: Element | null = element; at; at = at.parentElement) {
    const { overflowX, position } = getComputedStyle(at)
    if (overflowX === "hidden" || overflowX === "clip") {
      const { left, right, width } = at.getBoundingClientRect()
      // Only for screen readers.
      if (width <= 1) return null
      return boxes.some((box) => box.left < left - 1 || box.right > right + 1) ? at : null
    }
    if (overflowX === "auto" || overflowX === "scroll" || position === "fixed") return null
  }
  return null
}

/** What stays in sight while other texts scroll away behind it. */
function findBar(element: Element): Element | null {
  let at: Element | null = element
  while (at && getComputedStyle(at).position !== "sticky") at = at.parentElement
  return at
}

/** Without what is hidden or scrolled away. */
function seenParts(element: Element, boxes: readonly Box[]): readonly Box[] {
  let seen = boxes
  for (let at: Element | null = element; at; at = at.parentElement) {
    const { overflowX, position } = getComputedStyle(at)
    if (overflowX !== "visible") {
      const frame = at.getBoundingClientRect()
      seen = seen.map((box) => overlap(box, frame))
    }
    if (position === "fixed") break
  }
  return seen.filter((box) => box.right - box.left > 1 && box.bottom - box.top > 1)
}

function overlap(one: Box, other: Box): Box {
  return {
    left: Math.max(one.left, other.left),
    right: Math.min(one.right, other.right),
    top: Math.max(one.top, other.top),
    bottom: Math.min(one.bottom, other.bottom)
  }
}
