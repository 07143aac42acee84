/*
 * Lays formats that the deck hasn't answered yet over the look it has, so that a choice shows at
 * once. usePendingFormats follows the session's list and picks what concerns the given elements;
 * withPendingElementFormats applies that to a look, and the last choice wins for alignment and
 * bullets.
 */
import { useSyncExternalStore } from "react"
import type { TextAlignChoice } from "#shared/records/presentations/choices.ts"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { PendingFormat, PendingFormats } from "../session/PendingFormats.ts"
import { type SharedFormat, withPatches } from "../text/model/draftRuns.ts"

type ElementIds = readonly Pick<ElementState, "elementId">[]

/** What was chosen for elements a moment ago. */
export function usePendingFormats(): Pick<PendingFormats, "writePending"> & {
  readonly pendingFor: (elements: ElementIds) => readonly PendingFormat[]
} {
  const { formats } = useOpenDeck().session
  const pending = useSyncExternalStore(formats.subscribe, formats.getSnapshot)
  return {
    writePending: formats.writePending,
    // One element in common is enough: a format chosen for a and b also counts for b and c.
    pendingFor: (elements) =>
      pending.filter(({ elementIds }) =>
        elements.some(({ elementId }) => elementIds.has(elementId))
      )
  }
}

interface ElementLook {
  readonly format: SharedFormat
  /** Null where paragraphs differ. */
  readonly align: TextAlignChoice | null
  /**
   * A pending false is a choice too and takes the bullets away; only undefined leaves this as it
   * is.
   */
  readonly isBulleted: boolean
}

/** How texts look once the deck has taken all that was chosen for them. */
export const withPendingElementFormats = (
  { format, align, isBulleted }: ElementLook,
  pending: readonly PendingFormat[]
): ElementLook => ({
  format: withPatches(
    format,
    pending.map(({ patch }) => patch)
  ),
  align: pending.findLast((chosen) => chosen.align)?.align ?? align,
  isBulleted: pending.findLast(({ bulleted }) => bulleted !== undefined)?.bulleted ?? isBulleted
})
