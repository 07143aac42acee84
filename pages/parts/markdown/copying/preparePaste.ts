/** Removes the colours of the app's theme: elsewhere the paper has another one. */
export function cleanTextStyles(element: Element): void {
  for (const styled of [element, ...element.querySelectorAll("[style]")]) {
    if (!(styled instanceof HTMLElement)) continue
    for (const property of ["color", "background", "background-color"]) {
      styled.style.removeProperty(property)
    }
  }
}

/** Where a long word may break. Elsewhere such a place only gets in the way. */
export function removeSoftBreakElements(element: Element): void {
  for (const soft of element.querySelectorAll("wbr")) soft.remove()
  element.normalize()
}

export function convertNewlinesToBreaks(element: Element): void {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  for (const text of texts) {
    if (!text.data.includes("\n") || !text.data.trim() || isInsidePreformatted(text)) continue
    const [first = "", ...others] = text.data.split("\n")
    text.replaceWith(first, ...others.flatMap((line) => [document.createElement("br"), line]))
  }
}

function isInsidePreformatted(text: Text): boolean {
  return text.parentElement?.closest("pre") !== null
}

/** What stands on lines of its own. */
const BLOCKS = "div, article, p, h1, h2, h3, h4, h5, h6, pre, table, ul, ol"

/** Writes down what plain text would lose: marks of lists, ticks of tasks, columns of tables, numbers of notes, lines. */
export function writeOutLayout(element: Element): void {
  separateBoxes(element)
  for (const parent of element.querySelectorAll("table, thead, tbody, tr, ul, ol")) {
    for (const child of parent.childNodes) if (child instanceof Text) child.data = ""
  }
  for (const cell of element.querySelectorAll("td, th")) {
    if (cell.nextElementSibling) cell.append("\t")
  }
  for (const tick of element.querySelectorAll<HTMLInputElement>("li input[type=checkbox]")) {
    tick.replaceWith(tick.checked ? "[x]" : "[ ]")
  }
  for (const item of element.querySelectorAll("li")) item.prepend(getMark(item))
  for (const number of element.querySelectorAll("sup")) {
    const isBeforeNote = number.parentElement?.matches(".markdown-footnote")
    number.textContent = `[${number.textContent}]${isBeforeNote ? " " : ""}`
  }
  // From the innermost list out: its items follow the one that they stood in.
  for (const list of Array.from(element.querySelectorAll("li :is(ul, ol)")).toReversed()) {
    list.closest("li")?.after(...list.children)
    list.remove()
  }
  for (const block of element.querySelectorAll("p, h1, h2, h3, h4, h5, h6, pre, table, ul, ol")) {
    const isInside = block.parentElement?.closest("li, td, th")
    if (isFollowed(block) && !isInside) block.after(document.createElement("br"))
  }
}

/** More of the same message stands below it. */
const isFollowed = ({ nextElementSibling, parentElement }: Element): boolean =>
  nextElementSibling !== null || (parentElement?.localName === "div" && isFollowed(parentElement))

/** What the app shows around a text, such as the steps of an answer, is made of boxes. */
function separateBoxes(element: Element): void {
  // What is in lists gets its lines with their marks, and notes follow their numbers.
  for (const block of element.querySelectorAll(`:is(${BLOCKS}):not(li *, sup + *)`)) {
    const { previousSibling, lastChild } = block
    if (previousSibling && isInline(previousSibling)) block.before(document.createElement("br"))
    if (block.localName === "div" && lastChild && isInline(lastChild)) {
      block.append(document.createElement("br"))
    }
  }
}

const isInline = (node: Node): boolean =>
  !(node instanceof Element && node.matches(BLOCKS)) && node.textContent?.trim() !== ""

function getMark(item: HTMLLIElement): string {
  const list = item.parentElement
  const indent = "  ".repeat(countParents(item, "li"))
  if (!(list instanceof HTMLOListElement)) return `${indent}- `
  const number = item.value || list.start + Array.prototype.indexOf.call(list.children, item)
  return `${indent}${number}. `
}

function countParents(element: Element, selector: string): number {
  const parent = element.parentElement?.closest(selector)
  return parent ? 1 + countParents(parent, selector) : 0
}
