/*
 * Makes a copy of drawn markdown in which every marked element below the root gives way to its
 * title and the HTML kept in its attribute.
 */
import DOMPurify from "dompurify"
import {
  RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME,
  RICH_TABLE_TITLE_ATTRIBUTE_NAME
} from "./richTableMarks.ts"

/** A copy in which each rich table is plain: its title, then the table without its controls. */
export function formatRichTableHTMLElementsForCopy<Root extends Element>(root: Root): Root {
  // The changes go into the clone, so the page itself stays as it is.
  const copy = root.cloneNode(true) as Root
  // This list is static: replacing elements inside the loop skips none.
  for (const element of copy.querySelectorAll(`[${RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME}]`)) {
    const title = element.getAttribute(RICH_TABLE_TITLE_ATTRIBUTE_NAME)
    const html = element.getAttribute(RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME) ?? ""
    const plain = document.createDocumentFragment()
    if (title?.trim()) {
      const heading = document.createElement("span")
      heading.textContent = title
      plain.append(heading)
    }
    const table = document.createElement("div")
    table.innerHTML = DOMPurify.sanitize(html)
    plain.append(table)
    element.replaceWith(plain)
  }
  return copy
}
