/**
 * Word writes the items of lists as paragraphs with the marker as text:
 * `<p style='mso-list:l0 level2 lfo1'><span style='mso-list:Ignore'>1.</span>Item</p>`
 * Browsers drop such styles as soon as they touch the element, so they are marked before.
 */
export function markWordLists(html: string): string {
  return html.replace(
    /style=(?:'[^']*?|"[^"]*?)mso-list:\s*(?:Ignore|l\d+ level(\d+))/gi,
    (style, level = "marker") => `data-word-list="${level}" ${style}`
  )
}

interface OpenList {
  readonly level: number
  readonly element: HTMLElement
}

export function restoreWordLists(dom: HTMLElement): void {
  let open: OpenList[] = []
  for (const paragraph of dom.querySelectorAll("p")) {
    const level = Number(paragraph.dataset.wordList ?? 0)
    // A paragraph between two items ends the list.
    open = open.filter((list) => list.level <= level)
    if (level === 0) continue
    const marker = takeMarker(paragraph)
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
  const marker = paragraph.querySelector("[data-word-list=marker]")
  marker?.remove()
  return marker?.textContent.trim() ?? ""
}

function createList(document: Document, marker: string): HTMLElement {
  const isOrdered = /^\(?(?:\d+|[a-z]{1,4})[.)]/i.test(marker)
  const list = document.createElement(isOrdered ? "ol" : "ul")
  const first = Number.parseInt(marker, 10)
  if (first > 1) list.setAttribute("start", String(first))
  return list
}
