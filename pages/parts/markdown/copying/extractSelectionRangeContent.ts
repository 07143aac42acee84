/*
 * Turns one range into a detached element that can be pasted. A range that covers one whole table
 * yields that table alone. Otherwise its contents are cloned, whole tables in them are replaced,
 * page controls are removed, and the lists, tables or code around the range are restored. The live
 * page is only read.
 */
import DOMPurify from "dompurify"
import { RICH_TABLE_CLASSNAME } from "../tables/richTableMarks.ts"
import {
  CARD_SELECTOR,
  PROGRAM_SELECTOR,
  removeCardButtons,
  stripNonSelectableChrome
} from "./nonCopyable.ts"
import { replaceUnpasteable } from "./replaceUnpasteable.ts"
import {
  findInheritedRichTableContext,
  findRichTableTitleBarElement,
  isFullRichTableSelection,
  isRichTableTitleBarIncludedInRange
} from "./richTableSelection.ts"

/** What one range of a selection holds, as it can be pasted: the children of the element. */
export function extractSelectionRangeContent(selected: Range): Element {
  const range = includeWholeFormulas(selected)
  const { commonAncestorContainer: ancestor } = range
  const element = ancestor instanceof Element ? ancestor : ancestor.parentElement
  const content = document.createElement("div")
  const table = element && extractFullTable(range, element)
  if (table) {
    content.append(table)
    return content
  }
  content.append(range.cloneContents())
  const tables = (element?.querySelectorAll(`.${RICH_TABLE_CLASSNAME}`) ?? []).values()
  // Clones and originals are paired by position, so tables that the range doesn't touch must not
  // count. Whether a table is full can be judged only by the original, as the range lies in the
  // page.
  const selectedTables = [...tables].filter((original) => range.intersectsNode(original))
  content.querySelectorAll(`.${RICH_TABLE_CLASSNAME}`).forEach((copy, index) => {
    const original = selectedTables[index]
    const full = original && extractFullTable(range, original)
    if (full) copy.replaceWith(full)
  })
  const isInCard = element?.closest(`${CARD_SELECTOR}, ${PROGRAM_SELECTOR}`)
  // Inside a card the clone lacks the card's own element, so the usual selector would find
  // nothing. An empty one makes all of the content count as card.
  removeCardButtons(content, isInCard ? "" : undefined)
  replaceUnpasteable(content)
  // Comes after the choices are written out: a label that can't be selected would otherwise take
  // its words along.
  stripNonSelectableChrome(content)
  return element ? wrapLikeOriginal(content, element) : content
}

/** A formula has no parts that mean anything. */
function includeWholeFormulas(selected: Range): Range {
  // A clone, because moving the ends of the original could change what the user has selected.
  const range = selected.cloneRange()
  const start = findFormula(range.startContainer)
  const end = findFormula(range.endContainer)
  if (start) range.setStartBefore(start)
  if (end) range.setEndAfter(end)
  return range
}

function findFormula(node: Node): Element | null | undefined {
  return (node instanceof Element ? node : node.parentElement)?.closest("[data-formula]")
}

/** A table that is selected as a whole, without its controls. */
function extractFullTable(range: Range, element: Element): DocumentFragment | null {
  const context = findInheritedRichTableContext(element)
  if (!context || !isFullRichTableSelection(range, element, context)) return null
  const table = DOMPurify.sanitize(context.html, { RETURN_DOM_FRAGMENT: true })
  // The title bar is not part of the table's HTML, so its words go in front as a paragraph.
  if (isRichTableTitleBarIncludedInRange(range, element)) {
    const title = document.createElement("p")
    title.textContent = findRichTableTitleBarElement(element)?.textContent ?? ""
    table?.prepend(title)
  }
  return table
}

/** Rows are no rows without a table, and code on several lines is none outside `pre`. */
function wrapLikeOriginal(content: Element, element: Element): Element {
  const code = element.closest(".markdown-fenced-code-root")
  if (code) {
    // A piece of one line can be pasted into a sentence, so it gets no block.
    if (!content.textContent.includes("\n")) return content
    const block = document.createElement("pre")
    block.textContent = content.textContent
    content.replaceChildren(block)
    return content
  }
  // Climbs from the inside out and stops at the first other element: cells of one row get `tr`,
  // `tbody` and `table`, while words within a single cell get nothing.
  let wrapped = content
  for (
    let parent: Element | null = element;
    parent?.matches("ul, ol, tr, tbody, thead, table");
    parent = parent.parentElement
  ) {
    // A shallow clone: it keeps attributes such as the start of a list, but not the siblings that
    // weren't selected.
    const copy = parent.cloneNode() as Element
    copy.append(...wrapped.childNodes)
    wrapped = document.createElement("div")
    wrapped.append(copy)
  }
  return wrapped
}
