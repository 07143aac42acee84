/*
 * Finds what an intent names in the deck as it stands: slides by part path, and drawings, table
 * cells and paragraphs by ids computed from the source. Lookups run through elementsOf, which
 * lists a slide once and keeps the map for that slide record. The find functions give undefined
 * for a missing element, while the require functions throw a session error whose code says which
 * kind of target went stale. The kept maps need edits to bring new slide records; one changed in
 * place would still answer with its old elements.
 */
import {
  flattenSourceShapeTree,
  isFromAlternateContent,
  type PptxSourceModel,
  type ShapeNode,
  type SourceHandle,
  type TextBody
} from "#engines/presentation/index.ts"
import {
  presentationBuilderElementId,
  presentationCellId,
  presentationParagraphId
} from "#shared/records/presentations/presentationElementIds.ts"
import { PresentationEditorSessionError } from "./PresentationEditorSessionError.ts"

type Slide = PptxSourceModel["slides"][number]

/** How intents name what they are about, and where that is in the deck as it is now. */
export interface ElementRef {
  /**
   * This is the slide's part path, not its number, so it holds when slides change places.
   */
  readonly slideId: string
  readonly elementId: string
}

export function requireSlide(document: PptxSourceModel, slideId: string): Slide {
  const slide = document.slides.find(({ partPath }) => partPath === slideId)
  if (slide) return slide
  throw new PresentationEditorSessionError("stale-slide-target", "The slide is no longer there.")
}

export interface HeldShape {
  readonly shape: ShapeNode
  readonly handle: SourceHandle
}

/** Of a slide that must be there. */
export const findShape = (
  document: PptxSourceModel,
  { slideId, elementId }: ElementRef
): ShapeNode | undefined => elementsOf(requireSlide(document, slideId)).get(elementId)?.shape

/**
 * A cell's id gives the table that holds it, as cells are listed with their table's shape. A shape
 * without a handle counts as gone.
 */
export function requireShape(document: PptxSourceModel, target: ElementRef): HeldShape {
  const shape = findShape(document, target)
  if (shape?.handle) return { shape, handle: shape.handle }
  throw new PresentationEditorSessionError(
    "stale-shape-target",
    "The selected shape is no longer there."
  )
}

/** All that lies in groups among them. */
export const contentsOf = (held: readonly HeldShape[]): ReadonlySet<ShapeNode> =>
  new Set(
    held.flatMap(({ shape }) => flattenSourceShapeTree([shape]).filter((one) => one !== shape))
  )

/** Whether an edit would reach all of it: its file has it once, and under an id. */
export const isChangeable = (shape: ShapeNode): boolean =>
  shape.handle?.nodeId !== undefined && !isFromAlternateContent(shape)

export interface TextOwner {
  readonly id: string
  readonly textBody: TextBody
  /** Of the shape, or of the table that holds the cell. */
  readonly handle: SourceHandle | undefined
}

/**
 * Unlike findShape, this gives undefined for a missing slide instead of throwing, so requireText
 * can report stale text in that case too.
 */
export function findTextOwner(
  document: PptxSourceModel,
  { slideId, elementId }: ElementRef
): TextOwner | undefined {
  const slide = document.slides.find(({ partPath }) => partPath === slideId)
  // The empty object stands in for a missing slide or element, so that taking it apart doesn't
  // throw.
  const { shape, textBody } = (slide && elementsOf(slide).get(elementId)) ?? {}
  return textBody && { id: elementId, textBody, handle: shape?.handle }
}

export function requireText(document: PptxSourceModel, target: ElementRef): TextOwner {
  const owner = findTextOwner(document, target)
  if (owner) return owner
  throw staleTextError()
}

export const staleTextError = () =>
  new PresentationEditorSessionError(
    "stale-text-target",
    "The selected text is no longer editable."
  )

export interface HeldParagraph {
  readonly index: number
  readonly handle: SourceHandle
  readonly textBody: TextBody
}

/**
 * Paragraph ids depend on place: each one is computed again from the element id and the index
 * until one matches. After an earlier paragraph is removed, the same id can therefore mean the
 * next one.
 */
export function requireParagraph(
  document: PptxSourceModel,
  target: ElementRef & { readonly paragraphId: string }
): HeldParagraph {
  const { textBody } = requireText(document, target)
  const index = textBody.paragraphs.findIndex(
    (_, place) => presentationParagraphId(target.elementId, place) === target.paragraphId
  )
  // No match gives index -1, which reads as undefined and ends in the same error as a paragraph
  // without a handle.
  const handle = textBody.paragraphs[index]?.handle
  if (handle) return { index, handle, textBody }
  throw staleTextError()
}

interface Element {
  readonly shape: ShapeNode
  readonly textBody: TextBody | undefined
}

/**
 * Weak keys let a map go together with its slide record once nothing else holds that.
 */
const elementsBySlide = new WeakMap<Slide, ReadonlyMap<string, Element>>()

/** All drawings and cells of a slide by their ids. */
function elementsOf(slide: Slide): ReadonlyMap<string, Element> {
  let elements = elementsBySlide.get(slide)
  if (!elements) elementsBySlide.set(slide, (elements = new Map(listElements(slide, slide.shapes))))
  return elements
}

/**
 * A group is listed itself and then its contents at any depth; a table is listed itself, without
 * text of its own, and then its cells.
 */
const listElements = (slide: Slide, shapes: readonly ShapeNode[]): [string, Element][] =>
  shapes.flatMap((shape) => {
    const id = elementIdOf(slide.partPath, shape)
    const own: [string, Element] = [
      id,
      { shape, textBody: shape.kind === "shape" ? shape.textBody : undefined }
    ]
    if (shape.kind === "group") return [own, ...listElements(slide, shape.children)]
    if (shape.kind !== "table") return [own]
    // Cells are numbered by their place in the source rows, so their ids change when a row or
    // column is put before them.
    const cells = shape.table.rows.flatMap((row, rowIndex) =>
      row.cells.map(({ textBody }, cellIndex): [string, Element] => [
        presentationCellId(id, rowIndex, cellIndex),
        { shape, textBody }
      ])
    )
    return [own, ...cells]
  })

/** Unchanged drawings are the same records after each edit. */
const elementIds = new WeakMap<ShapeNode, string>()

/**
 * The drawing alone is the key, so slideId matters just the first time a record is asked for.
 */
export function elementIdOf(slideId: string, shape: ShapeNode): string {
  let id = elementIds.get(shape)
  if (id === undefined) {
    const { nodeId, handle } = shape
    // The slide's path and the shape's own node id are written after the handle's fields and so
    // win over them.
    id = presentationBuilderElementId(slideId, {
      ...handle,
      partPath: slideId,
      ...(nodeId !== undefined && { nodeId })
    })
    elementIds.set(shape, id)
  }
  return id
}
