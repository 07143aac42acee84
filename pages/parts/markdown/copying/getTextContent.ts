const LINE_BREAK_TAGS = new Set([
  "article",
  "h1",
  "h2",
  "h3",
  "h4",
  "h5",
  "h6",
  "li",
  "p",
  "pre",
  "tr"
])

/** The plain text of a copied fragment. */
export function getTextContent(element: Node): string {
  let text = ""
  for (const child of element.childNodes) {
    if (child instanceof Text) {
      // Between two blocks it only ends the line that has ended already.
      if (child.data !== "\n" || !text.endsWith("\n")) text += child.data
    } else if (child instanceof Element) {
      const tagName = child.localName
      if (tagName === "br") text += "\n"
      text += getTextContent(child)
      if (LINE_BREAK_TAGS.has(tagName)) text += "\n"
    }
  }
  return text
}
