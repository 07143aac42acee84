/*
 * Puts the selected elements of a slide on the system clipboard, and takes elements or a picture
 * from it. Copy and cut start making the markup and hand its promise to the clipboard within the
 * event, so nothing may be awaited before that. Cut deletes after the write has succeeded. Paste
 * reads the markup first, falls back to an image file, and leaves the event alone when it finds
 * neither.
 */
import type { RefObject } from "react"
import type { ElementClipboard } from "#shared/records/presentations/clipboards.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { insertPresentationImage } from "../insert/insertPresentationImage.ts"
import { canDeletePresentationElements } from "../selection/SlideInteraction.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { readClipboardHtml, writeClipboardHtml, writeTextClipboardHtml } from "./clipboardHtml.ts"
import { pasteOffset } from "./pasteOffset.ts"
import { plainTextOf } from "./plainText.ts"
import { useClipboardEvents } from "./useClipboardEvents.ts"
import { writeClipboardLater } from "./writeClipboardLater.ts"

/** Copies, cuts and pastes what is selected on a slide, while the focus is in that place. */
export function usePresentationElementClipboard(
  place: RefObject<HTMLElement | null>,
  slide: SlideState
): void {
  const t = useTranslations("SlideClipboard")
  const openDeck = useOpenDeck()
  const { session } = openDeck
  const { interaction } = session

  const copy = async (event: ClipboardEvent): Promise<void> => {
    const selected = interaction.selectedElements
    if (selected.length === 0) return
    const text = plainTextOf(slide, selected)
    // Not awaited here: the event would be over before the clipboard is asked. Where no elements
    // could be copied, the text still goes out.
    const html = session
      .copyElements(slide, selected)
      .then((copied) => (copied ? writeClipboardHtml(copied, text) : writeTextClipboardHtml(text)))
    try {
      await writeClipboardLater(event, html, text)
    } catch {
      toast.warning(t("clipboard_write_failed"))
    }
  }

  const cut = async (event: ClipboardEvent): Promise<void> => {
    const selected = interaction.selectedElements
    if (selected.length === 0) return
    const text = plainTextOf(slide, selected)
    // Set inside the promise and read in the catch below, where it picks the message. It stays
    // true if the copying itself fails.
    let isWhole = true
    const html = session.copyElements(slide, selected).then((copied) => {
      const count = outermost(slide, selected).length
      isWhole = copied?.elements.length === count && canDeletePresentationElements(selected)
      // Throwing spoils the markup, so the write fails and the delete below is never reached.
      // Otherwise elements would vanish that the clipboard does not hold.
      if (!copied || !isWhole) throw new Error("The selection cannot be cut whole.")
      return writeClipboardHtml(copied, text)
    })
    try {
      // Something else may be selected when the clipboard has it.
      if (await writeClipboardLater(event, html, text)) {
        await interaction.deleteElements(slide, selected)
      }
    } catch {
      toast.warning(t(isWhole ? "clipboard_write_failed" : "cut_not_whole"))
    }
  }

  const insertPicture = async (file: File): Promise<void> => {
    const result = await insertPresentationImage(openDeck, file, "clipboard")
    if (result.status === "rejected" && result.reason === "no-picture") {
      toast.warning(t("no_picture"))
    }
  }

  /** Each copy lies beside the one before. */
  const insertElements = async (clipboard: ElementClipboard): Promise<void> => {
    // Read when this runs, not taken from the hook's argument, so the offset takes account of what
    // was pasted in the meantime.
    const { slide: shown } = interaction
    if (!shown) return
    const offset = pasteOffset(clipboard, shown.elements, shown)
    // Where it comes to nothing, the slide itself says why.
    await interaction.insertElement({ kind: "elements.paste", clipboard, offset })
  }

  const paste = (event: ClipboardEvent): void => {
    const { clipboardData } = event
    const picture = [...(clipboardData?.files ?? [])].find(({ type }) => type.startsWith("image/"))
    // Null goes on to the picture, but "damaged" does not: a broken copy of ours is reported even
    // if a picture came with it.
    const copied = readClipboardHtml(clipboardData?.getData("text/html") ?? "") ?? picture
    if (!copied) return
    event.preventDefault()
    // Keys that follow are for what was pasted: in the rail they would delete the slide.
    place.current?.focus({ preventScroll: true })
    if (copied === "damaged") {
      toast.warning(t("damaged"))
    } else {
      void (copied instanceof File
        ? insertPicture(copied)
        : interaction.insertInTurn(() => insertElements(copied)))
    }
  }

  useClipboardEvents(place, {
    copy: (event) => void copy(event),
    cut: (event) => void cut(event),
    paste
  })
}

/** What lies in a selected group is copied with it. */
function outermost(
  { elements }: SlideState,
  selected: SlideState["elements"]
): SlideState["elements"] {
  const inside = new Set<string>()
  const ids = new Set(selected.map(({ elementId }) => elementId))
  // Groups come before what is in them.
  for (const { elementId, groupId } of elements) {
    // With G selected, H in G, and b in H, H is inside through G and b through H, even if H itself
    // is not selected. G alone is counted.
    if (groupId !== null && (ids.has(groupId) || inside.has(groupId))) inside.add(elementId)
  }
  return selected.filter(({ elementId }) => !inside.has(elementId))
}
