/*
 * Sends a change of the slides to the session and turns the outcome into a toast, or into a newly
 * selected slide and a sentence to read out. Pending texts are settled first, and whatever throws
 * ends as "rejected", so callers can go on without catching.
 */
import { useState } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { IntentOutcome } from "../session/IntentQueue.ts"
import {
  announcedSlideNumber,
  presentationSlideFocusAfter,
  type SlideIntent
} from "./slideFocus.ts"

const DONE = {
  "slide.add": "add",
  "slide.delete": "delete",
  "slide.deleteMany": "delete",
  "slide.duplicate": "duplicate",
  "slide.duplicateMany": "duplicate",
  "slide.move": "move",
  "slide.moveMany": "move",
  "slide.paste": "paste"
} as const

export interface SlideActions {
  /** Goes on with the slide that the change leads to. */
  readonly onSlideAction: (intent: SlideIntent) => Promise<IntentOutcome>
  /** What was done last, to be read out. */
  readonly announcement: string
}

/** Changes which slides there are and their order, and says why when that comes to nothing. */
export function useSlideActions(onSelect: (slideId: string) => void): SlideActions {
  const t = useTranslations("SlideRail")
  const says = useTranslations("Slides")
  const { session } = useOpenDeck()
  const [announcement, setAnnouncement] = useState("")

  const onSlideAction = async (intent: SlideIntent): Promise<IntentOutcome> => {
    try {
      // Texts that can't be settled stop the change before anything is sent.
      if ((await session.texts.settle()) !== "settled") {
        toast.warning(says("not_changed"))
        return "rejected"
      }
      // Taken before the change, because the slide to go on with and the number to announce are
      // worked out from the old order.
      const before = session.slides()
      const outcome = await session.applyIntent(intent)
      if (outcome === "deck-full") toast.warning(says("deck_full"))
      if (outcome !== "committed") return outcome
      const focus = presentationSlideFocusAfter(intent, before)
      // Slide numbers count from 1, and by now the session is asked for the changed list.
      const slide = focus === null ? undefined : session.slides()[focus - 1]
      if (focus !== null && slide) {
        onSelect(slide.slideId)
        const number = announcedSlideNumber(intent, focus, before)
        setAnnouncement(t(`done.${DONE[intent.kind]}`, { number }))
      }
      return outcome
    } catch {
      toast.warning(says("not_changed"))
      return "rejected"
    }
  }
  return { onSlideAction, announcement }
}
