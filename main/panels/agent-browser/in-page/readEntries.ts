import { describeElement, type PageEntry } from "./describeElement.ts"
import { composedChildren, tagOf } from "./dom.ts"
import { EntryLines } from "./EntryLines.ts"
import type { SnapshotPayload } from "./messages.ts"
import type { PageSight } from "./PageSight.ts"
import { isListBox } from "./roleOf.ts"

type Wanted = Pick<SnapshotPayload, "interactiveOnly" | "viewportOnly" | "includeUrls" | "maxNodes">

/** An element whose parts are being read. */
interface Level {
  readonly nodes: Iterator<Node>
  /** Of the entries in it. */
  readonly depth: number
  /** Its text was told with an entry around it, or is not wanted. */
  readonly isTold: boolean
  readonly isInView: boolean
  /** Text does not flow through its borders. */
  readonly isBlock: boolean
}

/**
 * Goes through a page in its order and hands on an entry for each element that has something to say, and
 * for the text between them. It ends when `take` takes no more; false when it has not told all.
 */
export function readEntries(
  roots: readonly Element[],
  wanted: Wanted,
  sight: PageSight,
  take: (entry: PageEntry) => boolean
): boolean {
  const lines = new EntryLines(take)
  const isTold = wanted.interactiveOnly
  const levels: Level[] = [
    { nodes: roots.values(), depth: 0, isTold, isInView: true, isBlock: true }
  ]
  for (let visited = 0; levels.length > 0 && lines.areTaken;) {
    const level = levels.at(-1)!
    const { done, value: node } = level.nodes.next()
    if (done || ++visited > wanted.maxNodes) {
      levels.pop()
      if (level.isBlock) lines.breakText(level.depth)
      lines.end(levels.at(-1)?.depth ?? 0)
    } else if (node instanceof Text) {
      if (!level.isTold && level.isInView) lines.addText(node.data)
    } else if (node instanceof Element && !sight.isSkipped(node)) {
      // A dialog that came first comes no second time.
      if (levels.length === 1 || !roots.includes(node)) levels.push(enter(node, level))
    }
    if (visited > wanted.maxNodes && levels.length === 0) return false
  }
  return lines.areTaken

  function enter(element: Element, around: Level): Level {
    const isInView = !wanted.viewportOnly || isSeen(element, around)
    const description = isInView ? describeElement(element, sight, wanted) : null
    const isShown = description !== null && (description.isActionable || !wanted.interactiveOnly)
    const isBlock = isShown || !sight.isInline(element)
    if (isBlock) lines.breakText(around.depth)
    if (isShown) lines.begin({ ...description, depth: around.depth })
    if (tagOf(element) === "br") lines.addText(" ")
    return {
      nodes: hasOwnLines(element) ? composedChildren(element)[Symbol.iterator]() : [].values(),
      depth: around.depth + (isShown ? 1 : 0),
      isTold: around.isTold || (isShown && description.saysAll) || isFieldName(element),
      isInView,
      isBlock
    }
  }

  /** An element that only holds others together has no place of its own. */
  function isSeen(element: Element, around: Level): boolean {
    const hasBox = sight.styleOf(element).display !== "contents"
    return hasBox ? sight.isInViewport(element) : around.isInView
  }
}

/** Stands on the line of its field. */
const isFieldName = (element: Element): boolean =>
  element instanceof HTMLLabelElement && element.control !== null

/** Not what stands in a field, is shown only by old browsers, or is part of a closed list. */
function hasOwnLines(element: Element): boolean {
  if (element instanceof HTMLSelectElement) return isListBox(element) || element.matches(":open")
  return !["audio", "iframe", "input", "textarea", "video"].includes(tagOf(element))
}
