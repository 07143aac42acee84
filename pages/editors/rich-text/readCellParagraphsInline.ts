/** A cell holds one line of text: its paragraphs come to stand side by side, a space between them. */
export function readCellParagraphsInline(cell: HTMLElement): HTMLElement {
  if (!cell.querySelector(":scope > p")) return cell
  const line = cell.ownerDocument.createElement("div")
  let previous: Node | undefined
  for (const item of cell.childNodes) {
    const isParagraph = isParagraphElement(item)
    if (isBlankText(item)) {
      line.append(item.cloneNode())
      continue
    }
    if (isParagraph && item.childNodes.length === 0) continue
    if (previous && (isParagraph || isParagraphElement(previous))) line.append(" ")
    line.append(
      ...(isParagraph ? [...item.childNodes] : [item]).map((node) => node.cloneNode(true))
    )
    previous = item
  }
  return line
}

function isParagraphElement(node: Node): boolean {
  return node.nodeName === "P"
}

function isBlankText(node: Node): boolean {
  return node.nodeType === node.TEXT_NODE && !node.textContent?.trim()
}
