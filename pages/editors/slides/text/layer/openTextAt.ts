import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import {
  hitTestLayouts,
  type MountedSlide,
  textSelectionForClick
} from "../../../slides-presenter/index.ts"
import { textOwnerIn, type WindowPoint } from "../../surface/elementAt.ts"
import type { Affinity } from "../model/TextEditingSession.ts"
import type { PresentationTextEditing } from "../PresentationTextEditing.ts"
import { readOtherTexts } from "./drawnTexts.ts"

/** A click, and how many there were in a row. */
export interface Click extends WindowPoint {
  readonly detail: number
}

/** Opens the text of an element, where it was clicked. False when it has none. */
export function openTextAt(
  editing: PresentationTextEditing,
  mounted: MountedSlide,
  slide: SlideState,
  element: ElementState,
  click?: Click
): boolean {
  const owner = click
    ? textOwnerIn(element, slide, mounted, click)
    : (element.table?.cells[0] ?? element)
  const [first] = owner?.textParagraphs ?? []
  if (!owner || !first) return false
  const texts = click ? readOtherTexts(mounted, slide, owner, null) : []
  const hit = click ? hitTestLayouts(texts, click.clientX, click.clientY) : null
  if (!click || !hit) {
    editing.begin(slide, first, first.text.length)
    return true
  }
  editing.begin(slide, hit.layout.paragraph, hit.offset)
  selectClicked(editing, hit.affinity, click.detail)
  return true
}

/** The word or the paragraph at the caret, after a double or triple click. */
export function selectClicked(
  editing: PresentationTextEditing,
  affinity: Affinity,
  clickCount: number
): void {
  const { session } = editing
  if (!session) return
  const at = affinity === "upstream" ? session.focus - 1 : session.focus
  const range = textSelectionForClick(session.text, at, clickCount)
  if (range) editing.moveCaret(range.start, range.end, "upstream")
}
