/*
 * Maps keys pressed on the slide to nudging, selecting, opening, deleting and stepping out, all
 * through the deck's interaction. Command keys branch off first, then arrows, then the named keys.
 * The boolean result depends on whether there was something to act on, not just on the key.
 */
import type { KeyboardEvent } from "react"
import { runHistoryKey } from "../session/runHistoryKey.ts"
import { coversSlide, enterElement, type WorkedSlide } from "./enterElement.ts"
import { neighbourOf, nudgeOf } from "./selectionKeys.ts"

export interface SlideKeyPlace extends WorkedSlide {
  /** Lets go of what is being dragged. False when nothing is. */
  readonly cancelPress: () => boolean
}

/** A key on the slide, while no text is open. Tells whether it meant something. */
export function pressSlideKey(event: KeyboardEvent, place: SlideKeyPlace): boolean {
  const { key, shiftKey } = event
  if (event.ctrlKey || event.metaKey) return runCommandKey(event, place)
  if (event.altKey) return false
  const { slide, deck } = place
  const { interaction } = deck
  // Read before anything is changed, as the results for arrows and Delete depend on what was
  // selected when the key went down.
  const { selectedElements: selected } = interaction
  const nudge = nudgeOf(key, shiftKey)
  if (nudge) {
    interaction.nudgeSelection(...nudge)
    return selected.length > 0
  }
  switch (key) {
    case "Tab": {
      const next = neighbourOf(slide, selected, shiftKey ? -1 : 1)
      // Past the last element, or before the first with Shift, the selection is cleared and the
      // key counts as unhandled.
      if (next) interaction.selectElements([next.elementId])
      else interaction.clearSelection()
      return next !== undefined
    }
    case "Enter":
    case "F2": {
      const [first, ...others] = selected
      // Only a single element can be entered.
      if (!first || others.length > 0) return false
      enterElement(place, first)
      return true
    }
    case "Escape":
      return leave(place)
    case "Delete":
    case "Backspace":
      void interaction.deleteSelection()
      return selected.length > 0
    default:
      return false
  }
}

function runCommandKey(event: KeyboardEvent, { slide, deck }: WorkedSlide): boolean {
  if (runHistoryKey(deck, event)) return true
  if (event.key.toLowerCase() !== "a") return false
  // Members of groups are left out because their outermost group is selected in their place.
  // Backgrounds that cover the slide stay out, too.
  const all = slide.elements.filter(
    (element) => element.groupId === null && element.bounds && !coversSlide(slide, element)
  )
  deck.interaction.selectElements(all.map(({ elementId }) => elementId))
  return true
}

/** One step out of what is being done, of the group, of the selection. */
function leave({ deck, cancelPress }: SlideKeyPlace): boolean {
  const { interaction } = deck
  const [first] = interaction.selectedElements
  // A running press is all that this Escape ends; the selection stays for the next one. After that
  // a table part widens to its table, and a group member to its group.
  if (cancelPress()) return true
  if (!first) return false
  if (interaction.getSnapshot().tablePart) interaction.selectElements([first.elementId])
  else if (first.groupId) interaction.selectElements([first.groupId])
  else interaction.clearSelection()
  return true
}
