/**
 * Rebuilds nested lists in place from the paragraphs that Word writes. The paragraphs are visited
 * in document order with a stack of open lists, whose levels rise towards the end, and each one
 * moves into a new item of the last list. Its marker is taken out first and decides the kind and
 * start of a new list.
 */
interface OpenList {
  readonly level: number
  readonly element: HTMLElement
}

/**
 * Word writes the items of lists as paragraphs with the marker as text:
 * `<p style="mso-list:l0 level2 lfo1"><span style="mso-list:Ignore">1.</span>Item</p>`
 */
export function restoreWordLists(dom: HTMLElement): void {
  let open: OpenList[] = []
  for (const paragraph of dom.querySelectorAll<HTMLElement>("p")) {
    const style = paragraph.getAttribute("style") ?? ""
    const level = Number(/mso-list:\s*l\d+ level(\d+)/i.exec(style)?.[1] ?? 0)
    if (level === 0) {
      open = []
      continue
    }
    const marker = takeMarker(paragraph)
    // Levels 1, 2, 1: the third item closes the inner list and continues the first.
    open = open.filter((list) => list.level <= level)
    if (open.at(-1)?.level !== level) {
      const element = createList(dom.ownerDocument, marker)
      const outer = open.at(-1)?.element.lastElementChild
      if (outer) outer.append(element)
      else paragraph.before(element)
      open.push({ level, element })
    }
    const item = dom.ownerDocument.createElement("li")
    open.at(-1)?.element.append(item)
    item.append(paragraph)
  }
}

function takeMarker(paragraph: HTMLElement): string {
  const marker = paragraph.querySelector(
    '[style*="mso-list:Ignore" i], [style*="mso-list: Ignore" i]'
  )
  marker?.remove()
  return marker?.textContent.trim() ?? ""
}

function createList(document: Document, marker: string): HTMLElement {
  // "2." and "(a)" are ordered, a bare "o" is not. "a." parses to NaN, which is not above 1, so no
  // start is set.
  const isOrdered = /^\(?(?:\d+|[a-z]{1,4})[.)]/i.test(marker)
  const list = document.createElement(isOrdered ? "ol" : "ul")
  const first = Number.parseInt(marker, 10)
  if (first > 1) list.setAttribute("start", String(first))
  return list
}
