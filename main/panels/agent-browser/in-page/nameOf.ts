/*
 * Works out the name an element goes by in a snapshot, and whether that name already covers the
 * text inside it. Labels that the page gives come first, then the element's own text where its
 * role is named by content, then title or placeholder as a hint. Label text and own text come from
 * the same bounded walk, which reads nothing inside fields.
 */
import {
  attributeOf,
  composedChildren,
  fieldTags,
  findById,
  isSensitiveField,
  rootOf,
  tagOf
} from "./dom.ts"
import type { PageSight } from "./PageSight.ts"
import { isNamedByContent } from "./roleOf.ts"
import { flow, isFull, toLine } from "./toLine.ts"

/** Also where a hostile page nests links in links. */
const MAX_NAME_NODES = 60
const MAX_LABELS = 5

export interface ElementName {
  /** Empty for an element without one. */
  readonly text: string
  /** Who reads the name need not read the text inside the element. */
  readonly saysAll: boolean
}

export function nameOf(element: Element, role: string, sight: PageSight): ElementName {
  const isByContent = isNamedByContent(role)
  const given = givenName(element, sight)
  // A link with an aria-label has its inner text left untold, while a table named by its caption
  // still has its cells read.
  if (given) return { text: given, saysAll: isByContent }
  if (isByContent) {
    const { text, isWhole } = textWithin(element, sight)
    const line = toLine(text)
    // A walk that stopped early, or a line that ends in "…", leaves saysAll false, so the reader
    // still goes through the text inside.
    if (line) return { text: line, saysAll: isWhole && !line.endsWith("…") }
  }
  const hint = attributeOf(element, "title") || attributeOf(element, "placeholder") || ""
  return { text: toLine(flow(hint)), saysAll: false }
}

function givenName(element: Element, sight: PageSight): string {
  const ids = attributeOf(element, "aria-labelledby")?.trim().split(/\s+/, MAX_LABELS) ?? []
  const labels = ids.map((id) => findById(rootOf(element), id)).filter((label) => label !== null)
  const texts = labels.map((label) => attributeOf(label, "aria-label") ?? textOf(label, sight))
  // Each source counts only when the one before comes out empty: ids that find nothing give way to
  // aria-label.
  return (
    toLine(flow(texts.join(" "))) ||
    toLine(flow(attributeOf(element, "aria-label") ?? "")) ||
    toLine(flow(ownLabel(element, sight)))
  )
}

/** What HTML itself has for it. */
function ownLabel(element: Element, sight: PageSight): string {
  const tag = tagOf(element)
  if (element instanceof HTMLInputElement && /^(?:submit|reset|button)$/.test(element.type)) {
    return isSensitiveField(element) ? "" : element.value || element.type
  }
  if (fieldTags.has(tag)) {
    const label = sight.labelOf(element)
    return (label && textOf(label, sight)) || (attributeOf(element, "alt") ?? "")
  }
  if (tag === "img" || tag === "area") return attributeOf(element, "alt") ?? ""
  const titleTag = TITLE_TAGS[tag]
  const first = titleTag === undefined ? null : firstElementOf(element)
  // Only the first child element counts: an svg with its title after a path gets no name here.
  return first && tagOf(first) === titleTag ? textOf(first, sight) : ""
}

const TITLE_TAGS: Readonly<Partial<Record<string, string>>> = {
  fieldset: "legend",
  svg: "title",
  table: "caption"
}

const firstElementOf = (element: Element): Element | null =>
  Reflect.get(Element.prototype, "firstElementChild", element)

const textOf = (element: Element, sight: PageSight): string => textWithin(element, sight).text

/** Without what stands in fields: that is theirs, and may be a secret. */
function textWithin(
  root: Element,
  sight: PageSight
): { readonly text: string; readonly isWhole: boolean } {
  let text = ""
  let visited = 0
  let isWhole = true
  // The count of visited nodes also ends the recursion.
  const read = (parent: Element): void => {
    if (fieldTags.has(tagOf(parent))) return
    for (const node of composedChildren(parent)) {
      // Text nodes and skipped elements count too. At the 61st node this level returns, and the
      // levels above stop at their next node for the same reason.
      if (++visited > MAX_NAME_NODES || isFull(text)) {
        isWhole = false
        return
      }
      if (node instanceof Text) text += flow(node.data)
      // Entries below an entry of a tree have lines of their own.
      if (!(node instanceof Element) || attributeOf(node, "role") === "group") continue
      if (sight.isSkipped(node)) continue
      // A bold "Sa" followed by "ve" reads "Save", while blocks get a space on both sides. A br is
      // inline, yet parts words.
      const gap = sight.isInline(node) && tagOf(node) !== "br" ? "" : " "
      text += gap
      if (tagOf(node) === "img") text += ` ${flow(attributeOf(node, "alt") ?? "")} `
      read(node)
      text += gap
    }
  }
  read(root)
  return { text, isWhole }
}
