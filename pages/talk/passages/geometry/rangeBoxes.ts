/*
 * Measures where a range is drawn, in window coordinates and cut to what can be seen. There are
 * two paths, both built on the text nodes of the range. `measureSelection` serves the marking: it
 * leaves out ignored content, adds pictures and notes the block of each piece, by which `toBands`
 * joins pieces into lines. `getClippedRangeBoxes` serves the placing of popovers: it keeps ignored
 * content and also offers boxes pushed to the edge, for when nothing is in sight.
 */
import { isIgnoredSelectionContent, rangeIntersectsIgnoredContent } from "../text/ignoredContent.ts"
import { clampBox, intersectBoxes, unionBoxes, type Box } from "./boxes.ts"
import {
  createBlockContainerResolver,
  createSpaceWidthMeasurer,
  createVisibleBoxResolver
} from "./resolvers.ts"

/** One piece of what is selected. */
export interface MeasuredBox extends Box {
  readonly blockContainer: Element | null
  /** How far its line is marked when the selection goes on in the next one. */
  readonly lineBreakRight: number
  /** Null for a picture. */
  readonly textNode: Text | null
}

export function getTextNodes(range: Range): readonly Text[] {
  const { commonAncestorContainer: ancestor } = range
  // A tree walker never returns its own root, so a range inside a single text node would otherwise
  // give nothing.
  if (ancestor instanceof Text) return [ancestor]
  const nodes: Text[] = []
  const walker = document.createTreeWalker(ancestor, NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    // This is also true of a node that the range touches only at its end, so some nodes in the
    // list may have nothing selected.
    if (range.intersectsNode(node)) nodes.push(node as Text)
  }
  return nodes
}

export function getSelectedImageBoxes(
  range: Range,
  getBlockContainer: (element: Element | null) => Element | null,
  getVisibleBox: (element: Element | null) => Box | null
): readonly MeasuredBox[] {
  const { commonAncestorContainer: ancestor } = range
  if (!(ancestor instanceof Element)) return []
  return [...ancestor.querySelectorAll("img")].flatMap((image) => {
    const around = range.intersectsNode(image) ? getVisibleBox(image) : null
    const box = around && intersectBoxes(image.getBoundingClientRect(), around)
    if (!box) return []
    // Starts at the parent, because a picture displayed as a block would be its own container and
    // never share a line with the text around it.
    const blockContainer = getBlockContainer(image.parentElement)
    // The spread needs the plain object from `intersectBoxes`, since a DOMRect has its edges as
    // getters on the prototype and they would be lost. No blank follows a picture, so its line
    // break ends at its own edge.
    return [{ ...box, blockContainer, lineBreakRight: box.right, textNode: null }]
  })
}

/** The parts of a selection that may be marked. */
export function getSelectableHighlightRanges(
  range: Range,
  selectionRoot: Element
): readonly Range[] {
  if (!rangeIntersectsIgnoredContent(range, selectionRoot)) return [range]
  if (range.commonAncestorContainer instanceof Text) return []
  return getTextNodes(range).flatMap((node) => {
    if (isIgnoredSelectionContent(node.parentElement, selectionRoot)) return []
    const part = toPartOf(range, node)
    // Drops the nodes that the range only touches.
    return part.collapsed ? [] : [part]
  })
}

/**
 * The offsets of the range count only in the text node where it starts or ends. A range from
 * offset 4 of one node to offset 2 of the third gives 4 to the end, the whole second node, and 0
 * to 2.
 */
function toPartOf(range: Range, node: Text): Range {
  const part = document.createRange()
  part.setStart(node, node === range.startContainer ? range.startOffset : 0)
  part.setEnd(node, node === range.endContainer ? range.endOffset : node.length)
  return part
}

/** All that is selected and in sight, in the order of the page. */
export function measureSelection(range: Range, selectionRoot: Element): readonly MeasuredBox[] {
  // Made anew for each call, because they remember styles and boxes that a scroll or resize makes
  // stale. All parts of one call share them.
  const getBlockContainer = createBlockContainerResolver()
  const getVisibleBox = createVisibleBoxResolver(selectionRoot)
  const measureSpace = createSpaceWidthMeasurer()
  const measureText = (textNode: Text, part: Range): readonly MeasuredBox[] => {
    const parent = textNode.parentElement
    const around = getVisibleBox(parent)
    if (!parent || !around) return []
    const blockContainer = getBlockContainer(parent)
    const space = measureSpace(getComputedStyle(parent))
    // Text that wraps gives one rectangle for each of its lines.
    return [...toPartOf(part, textNode).getClientRects()].flatMap((line) => {
      const box = intersectBoxes(line, around)
      if (!box) return []
      // The blank must not reach past what can be seen: with a right edge of 190, a blank of 10
      // and a limit of 195, the mark ends at 195.
      const lineBreakRight = Math.min(box.right + space, around.right)
      return [{ ...box, blockContainer, lineBreakRight, textNode }]
    })
  }
  return getSelectableHighlightRanges(range, selectionRoot).flatMap((part) =>
    getTextNodes(part)
      .flatMap((textNode) => measureText(textNode, part))
      .concat(getSelectedImageBoxes(part, getBlockContainer, getVisibleBox))
  )
}

interface ClippedRangeBoxes {
  readonly clipped: readonly Box[]
  /** At the edge of what is in sight. */
  readonly clamped: readonly Box[]
  /**
   * False where no text has a layout, as when only a picture is selected. The callers then ask the
   * range itself.
   */
  readonly hasMeasuredRects: boolean
}

function getClippedRangeBoxes(range: Range, selectionRoot: Element): ClippedRangeBoxes {
  const getVisibleBox = createVisibleBoxResolver(selectionRoot)
  // Null when the root itself is out of sight, and then there is no edge to push the lines to.
  const bounds = getVisibleBox(selectionRoot)
  const lines = getTextNodes(range).flatMap((node) =>
    [...toPartOf(range, node).getClientRects()].map((line) => ({
      line,
      parent: node.parentElement
    }))
  )
  return {
    clipped: lines.flatMap(({ line, parent }) => {
      const around = getVisibleBox(parent)
      return (around && intersectBoxes(line, around)) ?? []
    }),
    clamped: bounds ? lines.map(({ line }) => clampBox(line, bounds)) : [],
    hasMeasuredRects: lines.length > 0
  }
}

export function getVisibleRangeClientRects(range: Range, selectionRoot: Element): readonly Box[] {
  const { clipped, clamped, hasMeasuredRects } = getClippedRangeBoxes(range, selectionRoot)
  if (clipped.length > 0) return clipped
  return hasMeasuredRects && clamped.length > 0 ? clamped : [...range.getClientRects()]
}

/** Of a selection that is out of sight, the edge behind which it lies. */
export function getVisibleRangeBoundingRect(range: Range, selectionRoot: Element): Box {
  const { clipped, clamped, hasMeasuredRects } = getClippedRangeBoxes(range, selectionRoot)
  return (
    unionBoxes(clipped) ??
    (hasMeasuredRects ? unionBoxes(clamped) : null) ??
    range.getBoundingClientRect()
  )
}

/** The element that scrolls with the selection. */
export function getRangeContextElement(range: Range, selectionRoot: Element): Element {
  const { commonAncestorContainer: ancestor } = range
  const element = ancestor instanceof Element ? ancestor : ancestor.parentElement
  // A selection that reaches beyond the root has its common ancestor outside, so the root stands
  // in.
  return element && selectionRoot.contains(element) ? element : selectionRoot
}
