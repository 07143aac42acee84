import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import { INTERNAL_REPORT_LIMITS } from "#shared/service/internalReport.ts"
import { TYPED_TEXT_SELECTOR } from "../typedText.ts"

/** They are called what stands in them. */
const rolesNamedByContent = new Set([
  "button",
  "cell",
  "checkbox",
  "columnheader",
  "heading",
  "link",
  "menuitem",
  "menuitemcheckbox",
  "menuitemradio",
  "option",
  "radio",
  "row",
  "switch",
  "tab",
  "treeitem"
])

/** What a screen reader would call the element; empty when it has no name. */
export function readAccessibleName(element: Element, role: string | undefined): string {
  const limit = INTERNAL_REPORT_LIMITS.name
  const textsOf = (elements: Iterable<Element | null>): string =>
    [...elements].map((one) => (one ? readText(one, limit) : "")).join(" ")
  const ids = element.getAttribute("aria-labelledby")?.split(/\s+/) ?? []
  const labels = "labels" in element ? ((element.labels as NodeListOf<Element> | null) ?? []) : []
  const names = [
    () => element.getAttribute("aria-label"),
    () => textsOf(ids.map((id) => document.getElementById(id))),
    () => textsOf(labels),
    // A picture without words in its place has been left without a name on purpose.
    () => element.getAttribute("alt") ?? element.getAttribute("title"),
    () => (role && rolesNamedByContent.has(role) ? readText(element, limit) : "")
  ]
  for (const read of names) {
    const name = toOneLine(read() ?? "").slice(0, limit)
    if (name) return name
  }
  return ""
}

/** The text of an element without what anybody has typed. */
export function readText(element: Element, limit: number): string {
  if (element.closest(TYPED_TEXT_SELECTOR)) return ""
  const nodes = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const texts: string[] = []
  let length = 0
  while (length <= limit && nodes.nextNode()) {
    const { data, parentElement } = nodes.currentNode as Text
    if (parentElement?.closest(`${TYPED_TEXT_SELECTOR},style,script`)) continue
    texts.push(data)
    length += data.length
  }
  return toOneLine(texts.join(" ")).slice(0, limit)
}
