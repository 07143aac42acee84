/*
 * Shows a presentation inside the answer as a carousel. The slides come from useDeckSlides, whose
 * state decides between a footer with a message, a skeleton and the slides themselves. Buttons and
 * arrow keys both set one chosen place, from which the shown slide is worked out anew at each
 * render. A click on the slide opens the deck beside the chat.
 */
import { useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  cn,
  IconChevronLeftSm,
  IconChevronRightSm,
  SivoButton,
  SivoSkeleton
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useBlobSource } from "../../../../parts/previews/index.ts"
import { getCarouselKeyHandler } from "./getCarouselKeyHandler.ts"
import { InlineCanvaUnavailableFooter } from "./InlineCanvaUnavailableFooter.tsx"
import { useDeckSlides } from "./useDeckSlides.ts"

export interface DeckCarouselProps {
  readonly canva: CanvasRecord
  /** Shows the deck beside the chat. */
  readonly onOpen: () => void
}

/** The slides of a presentation, one at a time. */
export function DeckCarousel({ canva, onOpen }: DeckCarouselProps) {
  const t = useTranslations("Chat.message.canvas")
  const deck = useDeckSlides(canva)
  // Null until somebody turns a slide, which is not the same as choosing the first. The state
  // stands above the early returns, so a choice outlasts a spell of loading or failure.
  const [chosen, setChosen] = useState<number | null>(null)
  if (deck.type === "too_large") {
    return <InlineCanvaUnavailableFooter message={t("slides_too_large")} />
  }
  if (deck.type === "failed") {
    return <InlineCanvaUnavailableFooter message={t("slides_failed")} onRetry={deck.retry} />
  }
  if (deck.type === "loading") {
    // At version 0 there may be nothing to load yet, so words stand here instead of a skeleton.
    return canva.version === 0 ? (
      <InlineCanvaUnavailableFooter message={t("no_slides_yet")} />
    ) : (
      <SivoSkeleton className="aspect-video w-full rounded-none" />
    )
  }
  const { slides, width, height } = deck
  // The index is held to this bound in case the deck has become shorter than the choice: with 4
  // slides a chosen 6 shows place 3. With nothing chosen, version 0 shows place 3 as well, and a
  // later version place 0.
  const last = slides.length - 1
  // Whoever watches a deck grow sees its newest slide, until another one is chosen.
  const index = Math.min(chosen ?? (canva.version === 0 ? last : 0), last)
  const title = canva.title || t("untitled")
  return (
    <section
      aria-label={t("slides", { title })}
      // The arrow keys turn the slides.
      tabIndex={0}
      className="border-t border-default -outline-offset-2"
      onKeyDown={getCarouselKeyHandler({ index, slideCount: slides.length, onShow: setChosen })}
    >
      <button
        type="button"
        aria-label={t("open_slides")}
        className="relative block w-full cursor-pointer overflow-clip bg-white -outline-offset-2"
        style={{ aspectRatio: width / height }}
        onClick={onOpen}
      >
        {slides.map((slide, place) => {
          // Those beside it stand ready.
          if (Math.abs(place - index) > 1) return null
          // At index 4 the places 3, 4 and 5 are mounted, but only 4 is visible, so that turning
          // by one needs no new image.
          const isShown = place === index
          // oxlint-disable-next-line react/no-array-index-key -- a slide is its place
          return <Slide key={place} slide={slide} isShown={isShown} />
        })}
      </button>
      <div className="flex items-center justify-center gap-1 border-t border-default p-1">
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconChevronLeftSm}
          aria-label={t("previous_slide")}
          isDisabled={index === 0}
          onClick={() => setChosen(index - 1)}
        />
        <span aria-live="polite" className="text-ui-xs text-subtle tabular-nums">
          {t("slide", { number: index + 1, count: deck.slideCount })}
        </span>
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconChevronRightSm}
          aria-label={t("next_slide")}
          isDisabled={index === last}
          onClick={() => setChosen(index + 1)}
        />
      </div>
    </section>
  )
}

interface SlideProps {
  readonly slide: Blob
  readonly isShown: boolean
}

/**
 * The images lie on top of each other and give the button no height; its aspect ratio does. The
 * alt is empty because the button and the counter already have words.
 */
const Slide = ({ slide, isShown }: SlideProps) => (
  <img
    ref={useBlobSource(slide)}
    alt=""
    className={cn("absolute inset-0 size-full", !isShown && "opacity-0")}
  />
)
