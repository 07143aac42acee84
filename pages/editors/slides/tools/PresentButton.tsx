/*
 * Gathers what a show needs once the button is pressed, and draws the presenter from it. begin
 * puts the list of slides into state, where it stays as it is for the whole show; the drawings are
 * fetched by slide through drawSlide. Closing sets the list back to null.
 */
import { useState } from "react"
import { IconMediaPlay, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PresentationPresenter, type PresenterSlide } from "../../slides-presenter/index.ts"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { ToolButton } from "./ToolButton.tsx"

/** Shows the deck on the whole screen, without the slides that its author has hidden. */
export function PresentButton() {
  const t = useTranslations("Slides")
  const { session, deck } = useOpenDeck()
  const { slides } = useDeck()
  const [shown, setShown] = useState<readonly PresenterSlide[] | null>(null)

  const begin = async (): Promise<void> => {
    // The slides are read after this wait, so the list has them as they are by then. A failure
    // leaves the list alone and ends in a toast.
    const playbacks = await session.describeShow()
    const playbackOf = new Map(playbacks.map((playback) => [playback.slideId, playback]))
    setShown(
      session
        .slides()
        .filter(({ isHidden }) => !isHidden)
        .map(({ slideId, slideNumber, width, height, elements }) => ({
          slideId,
          width,
          height,
          text: [
            t("slide", { number: slideNumber }),
            ...elements.flatMap(({ textParagraphs }) => textParagraphs.map(({ text }) => text))
          ].join("\n"),
          builds: playbackOf.get(slideId)?.builds ?? [],
          transition: playbackOf.get(slideId)?.transition ?? null
        }))
    )
  }
  const drawSlide = async (slideId: string): Promise<string | null> => {
    // Only a missing or outdated drawing is made anew. It is looked up again afterwards, and null
    // means that there still is none.
    if (!deck.drawingOf(slideId)?.isCurrent) await session.drawSlides([slideId])
    return deck.drawingOf(slideId)?.svg ?? null
  }

  // every is true of an empty list too, so the button is also disabled in a deck without slides.
  return (
    <>
      <ToolButton
        icon={IconMediaPlay}
        label={t("present")}
        isDisabled={slides.every(({ isHidden }) => isHidden)}
        onClick={() => void begin().catch(() => toast.error(t("not_presented")))}
      />
      {shown && shown.length > 0 && (
        <PresentationPresenter
          slides={shown}
          label={t("present")}
          resources={session.resources}
          drawSlide={drawSlide}
          onClose={() => setShown(null)}
        />
      )}
    </>
  )
}
