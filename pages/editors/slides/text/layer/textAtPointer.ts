import type { PointerEvent } from "react"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import {
  hitTestLayouts,
  hitTestTextRegions,
  type MountedSlide,
  type TextHit
} from "../../../slides-presenter/index.ts"
import { elementAt, textOwnerIn } from "../../surface/elementAt.ts"
import {
  type DrawnText,
  findDrawnOwner,
  isLetterAt,
  type OpenDrawing,
  readOtherTexts
} from "./drawnTexts.ts"

export interface DrawnSlide {
  readonly slide: SlideState
  /** Null until the slide is drawn. */
  readonly mounted: MountedSlide | null
  /** The element whose text is open. */
  readonly openId: string | undefined
  /** Null while the slide shows an older text. */
  readonly open: OpenDrawing | null
}

/** Null where a press is meant for an element, and not for its text. */
export function textAtPointer(
  drawn: DrawnSlide,
  openText: DrawnText | null,
  event: PointerEvent
): TextHit<DrawnText> | null {
  const { slide, mounted, open } = drawn
  const found = ownerAt(drawn, event)
  if (!mounted || !found) return null
  const { owner, isOpen, isMetWhole } = found
  const own = isOpen && openText && open ? [openText] : []
  const texts = [...own, ...readOtherTexts(mounted, slide, owner, open)]
  const { clientX, clientY } = event
  return (
    hitTestTextRegions(texts, clientX, clientY) ??
    (isMetWhole ? hitTestLayouts(texts, clientX, clientY) : null)
  )
}

/** Whether `textAtPointer` finds something. To know what, it has to read all lines of a text. */
export function isOverText(drawn: DrawnSlide, event: PointerEvent): boolean {
  const { slide, mounted, open } = drawn
  const found = ownerAt(drawn, event)
  if (!mounted || !found) return false
  const { owner, isMetWhole } = found
  if (isMetWhole || isLetterAt(findDrawnOwner(mounted, slide, owner), event)) return true
  const textParagraphs = owner.textParagraphs.filter(({ text }) => text === "")
  const emptyLines = readOtherTexts(mounted, slide, { ...owner, textParagraphs }, open)
  return hitTestTextRegions(emptyLines, event.clientX, event.clientY) !== null
}

interface MetOwner {
  readonly owner: ElementState
  readonly isOpen: boolean
  /** Beside its letters, too. */
  readonly isMetWhole: boolean
}

function ownerAt({ slide, mounted, openId }: DrawnSlide, event: PointerEvent): MetOwner | null {
  const owner = mounted && textOwnerIn(elementAt(mounted, slide, event), slide, mounted, event)
  if (!owner) return null
  const isOpen = owner.elementId === openId
  // Shift selects one element more.
  if (event.shiftKey && !isOpen) return null
  return { owner, isOpen, isMetWhole: isOpen || owner.kind === "tableCell" }
}
