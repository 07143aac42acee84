/*
 * Finds shapes within a slide, layout or master that share an id and rewrites those ids in the
 * part's text. A quick text scan lets parts without repeats go. For the others `collectShapes`
 * walks the scanned elements, which know their place in the text, beside the parsed tree, which
 * tells the taken branch; `renumber` turns the shapes into changes, and `replaceIds` splices them
 * in. The new text goes back into `entries`, so this has to run before the part is read for the
 * model.
 */
import {
  childrenNamed,
  type ContentTypes,
  type EntryMap,
  findStartTagEnd,
  getChild,
  getChildArray,
  readAttribute,
  resolveContentType,
  scanElements,
  type ScannedAttribute,
  type ScannedElement,
  type XmlElement,
  type XmlNode
} from "../../../../office-files/index.ts"
import type { SourceDiagnostic } from "../../origin/SourceDiagnostic.ts"
import { selectedAlternateContentBranchIndex } from "../../shapes/alternateContent.ts"

const PRESENTATION = "application/vnd.openxmlformats-officedocument.presentationml"
const DRAWING_PART_TYPES: ReadonlySet<string> = new Set([
  `${PRESENTATION}.slide+xml`,
  `${PRESENTATION}.slideLayout+xml`,
  `${PRESENTATION}.slideMaster+xml`
])

/**
 * Gives shapes that share an id within one part ids of their own, or nobody could address them. The first
 * one keeps its id, since connectors and animations name it.
 */
export function repairDrawingPartShapeIds(
  entries: EntryMap,
  { defaults, overrides }: ContentTypes,
  diagnostics: SourceDiagnostic[]
): void {
  for (const partPath of entries.keys()) {
    if (!DRAWING_PART_TYPES.has(resolveContentType(partPath, defaults, overrides))) continue
    const text = entries.textOf(partPath)!
    const ids = writtenIds(text)
    const distinctIds = new Set(ids)
    // Two branches of an alternate content may rightly hold the same id, so a repeat here is only
    // a hint. `renumber` decides, and with nothing to rename the part keeps its bytes.
    if (distinctIds.size === ids.length) continue
    const { changes, renumbered } = renumber(text, entries.parse(partPath)!.plain, distinctIds)
    if (renumbered.length === 0) continue
    entries.set(partPath, encodeUtf8(replaceIds(text, changes)))
    diagnostics.push({
      severity: "warning",
      code: "shape-id-duplicate",
      message: `drawing part '${partPath}' had duplicate shape ids, renumbered ${renumbered.join(", ")}`,
      handle: { partPath }
    })
  }
}

interface IdChange {
  readonly id: ScannedAttribute
  readonly newId: string
}

interface CollectedShape {
  readonly element: ScannedElement
  readonly id: ScannedAttribute
  /** The group around it. */
  readonly parent: ScannedElement | undefined
  /** For each alternate content around it the other branches, which may show the same shape. */
  readonly alternativeBranches: readonly (readonly ScannedElement[])[]
}

function renumber(
  text: string,
  tree: XmlElement,
  usedIds: ReadonlySet<string>
): { readonly changes: IdChange[]; readonly renumbered: string[] } {
  const shapes = collectShapes(text, tree)
  const takeId = idsAfter(usedIds)
  const seenIds = new Set<string>()
  // All branches of one together: thousands of shapes may have thousands of branches beside them.
  const idsInBranches = new Map<readonly ScannedElement[], Map<string, ScannedAttribute[]>>()
  /** By group and old id: what a connector in that group means by the id. */
  const idsInGroups = new Map<ScannedElement | undefined, Map<string, string>>()
  const changes: IdChange[] = []
  const renumbered: string[] = []
  for (const { id, parent, alternativeBranches } of shapes) {
    const isFirst = !seenIds.has(id.value)
    const newId = isFirst ? id.value : takeId()
    seenIds.add(id.value)
    const idsInGroup = getOrMake(idsInGroups, parent, () => new Map<string, string>())
    // First shapes are entered too, as 4 -> 4, so a connector beside an unchanged shape stays
    // unchanged. If a group holds an id twice, its connectors go with the earlier shape.
    if (!idsInGroup.has(id.value)) idsInGroup.set(id.value, newId)
    if (isFirst) continue
    renumbered.push(`'${id.value}' -> '${newId}'`)
    changes.push({ id, newId })
    for (const branches of alternativeBranches) {
      const ids = getOrMake(idsInBranches, branches, () => idsIn(text, branches))
      for (const other of ids.get(id.value) ?? []) changes.push({ id: other, newId })
      // Each place may be changed only once. If two shapes with id 4 in the taken branch became 8
      // and 9, a copy in another branch would otherwise be listed for both, and `replaceIds` would
      // write "89".
      ids.delete(id.value)
    }
  }
  // A second pass, because a connector may stand before the shape it names, whose new id isn't
  // known until all shapes are numbered.
  for (const { element, parent } of shapes) {
    if (element.local !== "cxnSp") continue
    for (const end of elementsIn([element])) {
      const id = /^(st|end)Cxn$/.test(end.local) ? readAttribute(text, end, "id") : undefined
      // Looks only in the connector's own group. An end that names a shape elsewhere keeps its id,
      // which still belongs to the first shape that had it.
      const newId = id && idsInGroups.get(parent)?.get(id.value)
      if (id && newId && newId !== id.value) changes.push({ id, newId })
    }
  }
  return { changes, renumbered }
}

/** In document order. Of an alternate content only the branch that the model takes counts. */
function collectShapes(text: string, tree: XmlElement): CollectedShape[] {
  const shapes: CollectedShape[] = []
  // The parsed tree beside the places in the text tells which branches are taken.
  const waiting: (Omit<CollectedShape, "id"> & { readonly node: XmlNode })[] = []
  const visitLater = (
    container: ScannedElement | undefined,
    node: XmlNode | undefined,
    place: Pick<CollectedShape, "parent" | "alternativeBranches">
  ): void => {
    // Pairs the two trees by name and position: of sp, pic, sp the last is the second `sp` in
    // both. An element without a partner in the parsed tree is left out.
    const counts = new Map<string, number>()
    const children = (container?.children ?? []).flatMap((element) => {
      const count = counts.get(element.name) ?? 0
      counts.set(element.name, count + 1)
      const child = childrenNamed(node, element.name)[count]
      return child === undefined ? [] : [{ element, node: child, ...place }]
    })
    // The stack gives back the last one pushed, so the reversal restores document order, which
    // decides whose id stays.
    for (const child of children.toReversed()) waiting.push(child)
  }
  const [root] = scanElements(text)
  const treeNode = getChild(getChild(getChild(tree, root?.local ?? ""), "cSld"), "spTree")
  // Starts with the children: the tree's own id counts as used but is never changed.
  visitLater(childOf(childOf(root, "cSld"), "spTree"), treeNode, {
    parent: undefined,
    alternativeBranches: []
  })
  for (let next = waiting.pop(); next; next = waiting.pop()) {
    const { element, node, parent, alternativeBranches } = next
    if (element.local === "AlternateContent") {
      // Choices come before fallbacks in both lists, whatever their order in the text, so one
      // index fits both.
      const branches = ["Choice", "Fallback"].flatMap((name) =>
        element.children.filter(({ local }) => local === name)
      )
      const nodes = [...getChildArray(node, "Choice"), ...getChildArray(node, "Fallback")]
      // With no branch selected, -1 finds nothing in either list, and no shape inside is
      // collected.
      const index = selectedAlternateContentBranchIndex(node) ?? -1
      const others = branches.filter((_, place) => place !== index)
      visitLater(branches[index], nodes[index], {
        parent,
        alternativeBranches: [...alternativeBranches, others]
      })
      continue
    }
    const properties = childOf(nonVisualPropertiesOf(element), "cNvPr")
    const id = properties && readAttribute(text, properties, "id")
    if (id) shapes.push({ element, id, parent, alternativeBranches })
    // A group without `cNvPr` doesn't count as one of its own: its children belong to the group
    // around it.
    if (element.local === "grpSp")
      visitLater(element, node, { parent: properties ? element : parent, alternativeBranches })
  }
  return shapes
}

const NON_VISUAL_PROPERTIES: Readonly<Record<string, string>> = {
  sp: "nvSpPr",
  pic: "nvPicPr",
  cxnSp: "nvCxnSpPr",
  grpSp: "nvGrpSpPr",
  graphicFrame: "nvGraphicFramePr"
}

function nonVisualPropertiesOf(shape: ScannedElement): ScannedElement | undefined {
  const name = NON_VISUAL_PROPERTIES[shape.local]
  if (name !== undefined) return childOf(shape, name)
  // Such as the content part of a slide with ink.
  return shape.children.find(({ local }) => /^nv\w*Pr$/.test(local))
}

const childOf = (element: ScannedElement | undefined, name: string): ScannedElement | undefined =>
  element?.children.find(({ local }) => local === name)

function idsIn(text: string, branches: readonly ScannedElement[]): Map<string, ScannedAttribute[]> {
  const ids = new Map<string, ScannedAttribute[]>()
  for (const element of elementsIn(branches)) {
    const id = element.local === "cNvPr" ? readAttribute(text, element, "id") : undefined
    if (id) getOrMake(ids, id.value, () => []).push(id)
  }
  return ids
}

function getOrMake<Key, Value>(map: Map<Key, Value>, key: Key, make: () => Value): Value {
  let value = map.get(key)
  if (value === undefined) map.set(key, (value = make()))
  return value
}

function elementsIn(roots: readonly ScannedElement[]): ScannedElement[] {
  const found = [...roots]
  // The loop runs on over what it appends, so it reaches all depths, level by level. The result is
  // therefore not in document order.
  for (const element of found) for (const child of element.children) found.push(child)
  return found
}

/** Of all shapes, those in other branches too. */
function writtenIds(text: string): string[] {
  const ids: string[] = []
  let start = text.indexOf("cNvPr")
  while (start !== -1) {
    const startTagEnd = findStartTagEnd(text, start)
    if (startTagEnd === -1) break
    const id = firstId(text, start) ?? readAttribute(text, { start, startTagEnd }, "id")?.value
    if (id !== undefined) ids.push(id)
    start = text.indexOf("cNvPr", startTagEnd)
  }
  return ids
}

/** Nearly all programs write the id first, as plain digits. */
function firstId(text: string, start: number): string | undefined {
  const before = `cNvPr id="`
  if (!text.startsWith(before, start)) return undefined
  const from = start + before.length
  let end = from
  // At the end of the text the code is NaN, which is no digit, so the loop stops. A value such as
  // `4a` gives undefined and leaves the work to `readAttribute`.
  while (isDigit(text.charCodeAt(end))) end++
  return text[end] === '"' ? text.slice(from, end) : undefined
}

const isDigit = (code: number): boolean => code >= 48 && code <= 57

/** Ids are numbers that must fit into 31 bits; a file may have used the last ones. */
function idsAfter(usedIds: ReadonlySet<string>): () => string {
  const highest = [...usedIds].reduce((highest, id) => Math.max(highest, Number(id) || 0), 0)
  // Used ids 4 and 7 lead to 8, then 9. If the highest is 2147483647, counting starts low instead:
  // the first candidate is 2, and ids in use are skipped.
  let id = highest < 2 ** 31 - 1 - usedIds.size ? highest : 1
  return () => {
    do id++
    while (usedIds.has(String(id)))
    return String(id)
  }
}

function replaceIds(text: string, changes: readonly IdChange[]): string {
  const pieces: string[] = []
  let end = 0
  // Changes arrive out of order, with connectors after all shapes, but the pieces fit together
  // only from front to back. The ranges must not overlap.
  for (const { id, newId } of changes.toSorted((a, b) => a.id.start - b.id.start)) {
    pieces.push(text.slice(end, id.start), newId)
    end = id.end
  }
  return pieces.join("") + text.slice(end)
}

/**
 * XML without a declared encoding is read as UTF-8, so the declaration is dropped rather than
 * changed: `version="1.0" encoding="UTF-16"` becomes `version="1.0"`. Left standing, it would
 * contradict the new bytes.
 */
function encodeUtf8(text: string): Uint8Array {
  // Whatever the part was before, it is UTF-8 now.
  return new TextEncoder().encode(
    text.replace(/^(\uFEFF?<\?xml[^>]*?)\sencoding=("[^"]*"|'[^']*')/, "$1")
  )
}
