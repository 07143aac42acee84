import { trimLiteralAutolinkSuffix } from "../inline/literalAutolinks.ts"
import { createText } from "../inline/PhrasingBuilder.ts"
import type { Link, PhrasingNode, Text } from "../MarkdownNode.ts"

export interface PlainUri {
  readonly start: number
  readonly end: number
  readonly url: string
}

/** The absolute URIs that stand in a text as words of their own, whatever their scheme. */
export function findPlainAbsoluteUris(text: string): PlainUri[] {
  const uris: PlainUri[] = []
  const candidate = /(?<![a-z\d])(?:[a-z][a-z\d+.-]{1,31}:\/\/|mailto:)/gi
  for (let match = candidate.exec(text); match; match = candidate.exec(text)) {
    const start = match.index
    let end = start
    while (!isWhitespaceOrLessThan(text, end) && text.charAt(end) !== ">") end++
    const url = trimLiteralAutolinkSuffix(text.slice(start, end))
    if (url.length > match[0].length) uris.push({ start, end: start + url.length, url })
    candidate.lastIndex = end
  }
  return uris
}

/** What ends a URI in plain text. The end of the text does too. */
function isWhitespaceOrLessThan(text: string, index: number): boolean {
  return index >= text.length || /[<\s]/.test(text.charAt(index))
}

/** The text with its plain URIs as links; nothing when it has none. */
export function uriLinksFromText(node: Text): PhrasingNode[] | null {
  const uris = findPlainAbsoluteUris(node.value)
  if (uris.length === 0) return null
  const nodes: PhrasingNode[] = []
  let index = 0
  const addText = (end: number) => {
    if (end > index) nodes.push(createText(node.value.slice(index, end)))
  }
  for (const { start, end, url } of uris) {
    addText(start)
    nodes.push({ type: "link", url, children: [createText(url)] } satisfies Link)
    index = end
  }
  addText(node.value.length)
  return nodes
}
