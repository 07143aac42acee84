import { splitPresentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type {
  ElementState,
  ParagraphState,
  SlideState
} from "#shared/records/presentations/PresentationState.ts"
import type { PresentationTextEditing } from "../PresentationTextEditing.ts"

/** The text that is open, and the slide that it stands on. */
export interface OpenPlace {
  readonly editing: PresentationTextEditing
  readonly slide: SlideState
}

/** Back or forth. */
export type Direction = -1 | 1

/** The shape or cell whose text is open. */
export const openOwner = ({ editing, slide }: OpenPlace): ElementState | undefined =>
  slide.elements
    .flatMap((element) => [element, ...(element.table?.cells ?? [])])
    .find(({ elementId }) => elementId === editing.session?.paragraph.target.elementId)

/** The next paragraph of the same box. */
export function neighbourOf(place: OpenPlace, direction: Direction): ParagraphState | undefined {
  const { session } = place.editing
  const all = openOwner(place)?.textParagraphs
  if (!session || !all) return undefined
  const { paragraphs } = session.paragraph
  const edge = direction === -1 ? paragraphs[0] : paragraphs.at(-1)
  const at = all.findIndex((one) => one.target.paragraphId === edge?.target.paragraphId)
  return at === -1 ? undefined : all[at + direction]
}

/** Takes the break away that stands before or behind the paragraph. */
export function joinNeighbour(place: OpenPlace, direction: Direction): boolean {
  const { editing, slide } = place
  const other = neighbourOf(place, direction)
  if (!editing.session || !other) return false
  const { paragraphs } = editing.session.paragraph
  const widened = editing.spanTo(
    slide,
    direction === -1 ? [other, ...paragraphs] : [...paragraphs, other]
  )
  if (!widened) return false
  const at = direction === -1 ? widened.focus - 1 : widened.focus
  if (widened.text[at] !== "\n") return false
  editing.write(widened.text.slice(0, at) + widened.text.slice(at + 1), at, at, "isolated")
  return true
}

/** Selects on into another paragraph of the same box. */
export function selectTo(place: OpenPlace, paragraph: ParagraphState, offset: number): boolean {
  const { editing, slide } = place
  const all = openOwner(place)?.textParagraphs ?? []
  const ids = all.map(({ target }) => target.paragraphId)
  const ends = [paragraph, ...(editing.session?.paragraph.paragraphs ?? [])].map(({ target }) =>
    ids.indexOf(target.paragraphId)
  )
  if (!editing.session || ends.includes(-1)) return false
  const between = all.slice(Math.min(...ends), Math.max(...ends) + 1)
  editing.spanTo(slide, between, { paragraph, offset })
  return true
}

/** All paragraphs of the box. */
export function selectAll(place: OpenPlace): boolean {
  const { editing, slide } = place
  const all = openOwner(place)?.textParagraphs
  const widened = all && editing.spanTo(slide, all)
  if (!widened) return false
  editing.moveCaret(0, widened.text.length, "upstream")
  return true
}

/** In a table. False behind its last cell, where Tab leaves the text as it does elsewhere. */
export function openNextCell({ editing, slide }: OpenPlace, direction: Direction): boolean {
  const openId = editing.session?.paragraph.target.elementId
  const tableId = openId && splitPresentationCellId(openId).shapeId
  const cells = slide.elements.find(({ elementId }) => elementId === tableId)?.table?.cells ?? []
  const at = cells.findIndex(({ elementId }) => elementId === openId)
  const [paragraph] = cells[at + direction]?.textParagraphs ?? []
  if (paragraph) editing.moveTo(slide, paragraph, paragraph.text.length)
  return paragraph !== undefined
}
