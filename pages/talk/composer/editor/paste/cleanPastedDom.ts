import { readSheetCells } from "./readSheetCells.ts"
import { restoreWordLists } from "./restoreWordLists.ts"

/** What other programs put into their HTML besides what the user saw and copied. */
const UNSEEN = [
  "[hidden]",
  '[style*="display:none" i]',
  '[style*="display: none" i]',
  '[style*="mso-hide:all" i]',
  '[style*="mso-element:comment" i]',
  ".MsoCommentReference"
].join(",")

const CELL_BLOCKS = "li, div, h1, h2, h3, h4, h5, h6, blockquote, pre"

/** Brings the HTML of word processors, spreadsheets and browsers to what the composer can hold. */
export function cleanPastedDom(dom: HTMLElement): void {
  for (const element of dom.querySelectorAll(UNSEEN)) element.remove()
  restoreWordLists(dom)
  readSheetCells(dom)
  for (const cell of dom.querySelectorAll("td, th")) flattenCell(cell)
  for (const table of dom.querySelectorAll("table")) replaceSingleCell(table)
  for (const link of dom.querySelectorAll("a[href]")) removeUnderline(link)
}

/** The composer's cells hold one line, which is made of paragraphs. */
function flattenCell(cell: Element): void {
  for (const list of cell.querySelectorAll("ul, ol")) list.replaceWith(...list.childNodes)
  for (const block of cell.querySelectorAll(CELL_BLOCKS)) {
    if (block.querySelector("p")) {
      block.replaceWith(...block.childNodes)
      continue
    }
    const paragraph = cell.ownerDocument.createElement("p")
    paragraph.append(...block.childNodes)
    block.replaceWith(paragraph)
  }
}

/** Who copies one cell wants its text. */
function replaceSingleCell(table: Element): void {
  const cells = table.querySelectorAll("td, th")
  const [cell] = cells
  if (cells.length !== 1 || !cell) return
  const text = table.ownerDocument.createElement("span")
  text.append(...cell.childNodes)
  table.replaceWith(text)
}

/** Links are underlined by their look, not by their text. */
function removeUnderline(link: Element): void {
  for (const element of link.querySelectorAll("u")) element.replaceWith(...element.childNodes)
  for (const element of [link, link.parentElement, ...link.querySelectorAll("[style]")]) {
    if (element instanceof HTMLElement) element.style.removeProperty("text-decoration")
  }
  const { parentElement: outer } = link
  if (outer?.localName === "u" && outer.childNodes.length === 1) outer.replaceWith(link)
}
