import { splitPresentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type {
  ElementState,
  ParagraphState,
  SlideState
} from "#shared/records/presentations/PresentationState.ts"
import {
  type MountedSlide,
  presentationElementSelector,
  readTextLayout,
  type TextLayout
} from "../../../slides-presenter/index.ts"
import type { WindowPoint } from "../../surface/elementAt.ts"
import { committedRunsOf, type DrawnRuns } from "../model/draftFor.ts"
import { paragraphIndexOf } from "../model/EditedParagraph.ts"
import type { TextEditingSession } from "../model/TextEditingSession.ts"
import type { TextEditingState } from "../PresentationTextEditing.ts"

/** One paragraph, or all that are edited as one, as it stands on the slide. */
export interface DrawnText extends TextLayout {
  /** The first of them. */
  readonly paragraph: ParagraphState
}

/** What is drawn of the text that is open. */
export interface OpenDrawing {
  readonly session: TextEditingSession
  /** The paragraphs that it has become by now. */
  readonly drawn: readonly DrawnRuns[]
}

/** Null while no text is open, and while the slide shows an older one. */
export function openDrawingOf(
  mounted: MountedSlide | null,
  { session, preview }: Pick<TextEditingState, "session" | "preview">
): OpenDrawing | null {
  if (!session) return null
  const { draft } = mounted ?? {}
  const isDrawn = draft
    ? draft.epoch === session.epoch && draft.revision === session.contentRevision
    : session.contentRevision === 0
  if (!isDrawn) return null
  const hasPreview = draft && preview?.revision === draft.revision
  return { session, drawn: hasPreview ? preview.drawn : committedRunsOf(session.paragraph) }
}

/** What holds the drawn text of a shape or cell. */
export function findDrawnOwner(
  { host }: MountedSlide,
  { elements }: Pick<SlideState, "elements">,
  { elementId }: Pick<ElementState, "elementId">
): Element | null {
  const { shapeId, cell } = splitPresentationCellId(elementId)
  const nodeId = elements.find((element) => element.elementId === shapeId)?.nodeId
  const owner = nodeId ? host.querySelector(presentationElementSelector(nodeId)) : null
  return cell === undefined ? owner : (owner?.querySelector(`[data-cell="${cell}"]`) ?? null)
}

/** Whether something of a drawn text lies there. */
export const isLetterAt = (owner: Element | null, { clientX, clientY }: WindowPoint): boolean =>
  document
    .elementsFromPoint(clientX, clientY)
    .some((node) => node instanceof SVGTextContentElement && owner?.contains(node))

/** The text that is open. Null while the slide shows an older one. */
export function readOpenText(
  mounted: MountedSlide,
  slide: SlideState,
  { session, drawn }: OpenDrawing
): DrawnText | null {
  const { paragraph, text } = session
  const owner = findDrawnOwner(mounted, slide, paragraph.target)
  const first = paragraphIndexOf(paragraph.paragraphs[0]!)
  const places = drawn.map((runs, place) => ({ ...runs, index: first + place }))
  const layout = owner && readTextLayout(owner, places, text.length)
  return layout && { ...layout, paragraph: paragraph.paragraphs[0]! }
}

/** The other paragraphs of an element. Those behind an open text have moved with it. */
export function readOtherTexts(
  mounted: MountedSlide,
  slide: SlideState,
  element: ElementState,
  open: OpenDrawing | null
): readonly DrawnText[] {
  const owner = findDrawnOwner(mounted, slide, element)
  if (!owner) return []
  const isItsOwn = open?.session.paragraph.target.elementId === element.elementId
  const opened = isItsOwn ? open.session.paragraph.paragraphs : []
  const openIds = new Set(opened.map(({ target }) => target.paragraphId))
  const lastOpen = opened.at(-1)
  const added = isItsOwn ? open.drawn.length - opened.length : 0
  return element.textParagraphs.flatMap((paragraph) => {
    if (openIds.has(paragraph.target.paragraphId)) return []
    const own = paragraphIndexOf(paragraph)
    const index = lastOpen && own > paragraphIndexOf(lastOpen) ? own + added : own
    const runStarts = paragraph.runs.map(({ start }) => start)
    const layout = readTextLayout(owner, [{ index, start: 0, runStarts }], paragraph.text.length)
    return layout ? [{ ...layout, paragraph }] : []
  })
}
