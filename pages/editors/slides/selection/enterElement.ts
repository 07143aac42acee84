import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import {
  isFullSlidePresentationElement,
  type MountedSlide,
  nextBackgroundLayer
} from "../../slides-presenter/index.ts"
import type { DeckSession } from "../session/DeckSession.ts"
import { asksForPicture } from "../surface/asksForPicture.ts"
import { type Click, openTextAt } from "../text/layer/openTextAt.ts"
import { nextLevel } from "./groupLevels.ts"

/** The slide that is worked on. */
export interface WorkedSlide {
  readonly deck: DeckSession
  readonly slide: SlideState
  /** Null until the slide is drawn. */
  readonly mounted: MountedSlide | null
  /** Asks for the picture that goes there. */
  readonly fillFrame: (element: ElementState) => void
}

/** A press on an element that has ended without a drag. */
export interface PressedElement {
  readonly met: ElementState
  /** The same, or a group around it. */
  readonly target: ElementState
  readonly wasSelected: boolean
  /** All that was. */
  readonly selectedBefore: readonly ElementState[]
}

export const coversSlide = (slide: SlideState, { bounds }: ElementState): boolean =>
  isFullSlidePresentationElement({ bounds, slide })

/** A click leads to a text, a picture, what lies behind, or one step further into a group. */
export function clickElement(
  place: WorkedSlide & { readonly mounted: MountedSlide },
  { met, target, wasSelected, selectedBefore }: PressedElement,
  click: Click & { readonly shiftKey: boolean }
): void {
  const { deck, slide, mounted, fillFrame } = place
  const { interaction, texts } = deck
  if (click.shiftKey) {
    if (wasSelected) interaction.deselectElement(target)
    return
  }
  if (asksForPicture(met, slide)) {
    fillFrame(met)
    return
  }
  if (click.detail >= 2 && editDiagramLabel(place, met)) return
  if (click.detail >= 2 || asksForText(met)) {
    if (openTextAt(texts, mounted, slide, met, click)) interaction.selectElements([met.elementId])
    return
  }
  if (coversSlide(slide, target)) {
    const layer = nextBackgroundLayer({
      backgrounds: slide.elements.filter(
        (element) => element.groupId === null && coversSlide(slide, element)
      ),
      isSlideBackgroundSelected: false,
      selectedElements: selectedBefore
    })
    if (layer && layer !== "slide") interaction.selectElement(layer)
    return
  }
  const isOneOfSeveral = interaction.getSnapshot().selectedIds.length > 1
  const next = wasSelected && !isOneOfSeveral ? nextLevel(slide, met, target) : target
  interaction.selectElements([next.elementId])
}

/** One click is enough where there is nothing but an invitation to write. */
const asksForText = ({ placeholderPrompt }: ElementState): boolean =>
  placeholderPrompt !== undefined &&
  ["title", "subTitle", "text"].includes(placeholderPrompt.content)

/** Into a group, or into a text, wherever in it. */
export function enterElement(place: WorkedSlide, element: ElementState): void {
  const { deck, slide, mounted, fillFrame } = place
  const member = slide.elements.find(({ groupId }) => groupId === element.elementId)
  if (member) deck.interaction.selectElements([member.elementId])
  else if (asksForPicture(element, slide)) fillFrame(element)
  else if (mounted && !editDiagramLabel(place, element)) {
    openTextAt(deck.texts, mounted, slide, element)
  }
}

/** Opens the text on an arrow of a diagram, or puts one there. False for anything else. */
function editDiagramLabel(
  { deck, slide, mounted }: WorkedSlide,
  { diagram, elementId }: ElementState
): boolean {
  if (diagram?.part !== "edge") return false
  const label = slide.elements.find((element) => element.elementId === diagram.label)
  if (!label) void deck.interaction.insertElement({ kind: "diagram.addLabel", elementId })
  else if (mounted && openTextAt(deck.texts, mounted, slide, label)) {
    deck.interaction.selectElements([label.elementId])
  }
  return true
}
