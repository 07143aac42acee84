/*
 * Copies, cuts and pastes whole slides through the system clipboard. Copy and cut share one path
 * that writes the markup, tells of what is missing and says whether the copy is complete; cut
 * deletes the slide on that answer alone. Paste takes slide markup and leaves other content to
 * whoever else listens.
 */
import type { RefObject } from "react"
import { PRESENTATION_MAX_SLIDE_COUNT } from "#shared/records/presentations/index.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SlideIntent } from "../rail/slideFocus.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import {
  readSlideClipboardHtml,
  writeSlideClipboardHtml,
  writeTextClipboardHtml
} from "./clipboardHtml.ts"
import { plainTextOf } from "./plainText.ts"
import { useClipboardEvents } from "./useClipboardEvents.ts"
import { writeClipboardLater } from "./writeClipboardLater.ts"

/** Copies, cuts and pastes the slide that is worked on, while the focus is in that place. */
export function usePresentationSlideClipboard(
  place: RefObject<HTMLElement | null>,
  slide: SlideState | undefined,
  onSlideAction: (intent: SlideIntent) => Promise<unknown>
): void {
  const t = useTranslations("SlideClipboard")
  const { session, canEdit } = useOpenDeck()

  /** True when all of it was copied. */
  const copyFrom = async (
    event: ClipboardEvent,
    copied: SlideState,
    incompleteMessage: "slide_copy_incomplete" | "slide_cut_incomplete"
  ): Promise<boolean> => {
    const text = plainTextOf(copied)
    // A failure becomes null, so the text is still written and the failure is told of afterwards.
    const copy = session.copySlide(copied.slideId).catch(() => null)
    const html = copy.then((made) =>
      made ? writeSlideClipboardHtml(made.clipboard, text) : writeTextClipboardHtml(text)
    )
    try {
      // False means that a later copy took over: no message, and a cut deletes nothing.
      if (!(await writeClipboardLater(event, html, text))) return false
    } catch {
      toast.warning(t("clipboard_write_failed"))
      return false
    }
    const made = await copy
    if (!made) toast.warning(t("slide_copy_failed"))
    else if (!made.isComplete) toast.info(t(incompleteMessage))
    return made?.isComplete ?? false
  }

  const cut = async (event: ClipboardEvent): Promise<void> => {
    if (!slide) return
    const { slideId } = slide
    const isCopied = await copyFrom(event, slide, "slide_cut_incomplete")
    // A reader's cut ends as a copy, and so does a cut of the last slide, as a deck keeps at least
    // one.
    if (isCopied && canEdit && session.slides().length > 1) {
      await onSlideAction({ kind: "slide.delete", slideId })
    }
  }

  const paste = async (event: ClipboardEvent): Promise<void> => {
    const clipboard = readSlideClipboardHtml(event.clipboardData?.getData("text/html") ?? "")
    if (clipboard === null) return
    // Comes before the check for editing, so a reader's paste of a slide is used up without
    // effect.
    event.preventDefault()
    if (!canEdit) return
    if (clipboard === "damaged") {
      toast.warning(t("damaged"))
      return
    }
    if (session.slides().length >= PRESENTATION_MAX_SLIDE_COUNT) {
      toast.warning(t("slide_limit_reached", { max: PRESENTATION_MAX_SLIDE_COUNT }))
      return
    }
    // Without a current slide there is none to paste after, which null says.
    await onSlideAction({ kind: "slide.paste", afterSlideId: slide?.slideId ?? null, clipboard })
  }

  useClipboardEvents(place, {
    copy: (event) => void (slide && copyFrom(event, slide, "slide_copy_incomplete")),
    cut: (event) => void cut(event),
    paste: (event) => void paste(event)
  })
}
