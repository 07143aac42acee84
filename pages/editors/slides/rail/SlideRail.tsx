import { useRef, type KeyboardEvent } from "react"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { cn, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PresentationSlideMarkup } from "../../slides-presenter/index.ts"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { useSlideDrawing } from "../surface/useSlideDrawing.ts"
import { useIsNear } from "./useIsNear.ts"

const steps: Readonly<Record<string, number>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1
}

interface SlideRailProps {
  readonly activeId: string
  readonly onSelect: (slideId: string) => void
}

/** All slides, small: beside the one that is worked on, or below it where the panel is narrow. */
export function SlideRail({ activeId, onSelect }: SlideRailProps) {
  const t = useTranslations("Slides")
  const { session, canEdit } = useOpenDeck()
  const { slides } = useDeck()
  const list = useRef<HTMLOListElement>(null)
  const at = slides.findIndex(({ slideId }) => slideId === activeId)

  const select = (place: number): void => {
    const slide = slides[place]
    if (!slide) return
    onSelect(slide.slideId)
    list.current?.querySelectorAll<HTMLElement>("button")[place]?.focus()
  }
  const press = (event: KeyboardEvent): void => {
    const step = steps[event.key]
    if (step !== undefined) {
      event.preventDefault()
      select(at + step)
    }
    const isToGo = event.key === "Delete" || event.key === "Backspace"
    if (isToGo && canEdit && slides.length > 1) {
      event.preventDefault()
      const next = slides[at + 1] ?? slides[at - 1]
      session.applyIntent({ kind: "slide.delete", slideId: activeId }).then(
        (outcome) => outcome === "committed" && next && onSelect(next.slideId),
        () => {}
      )
    }
  }
  return (
    <ol
      ref={list}
      aria-label={t("slides")}
      className="flex shrink-0 gap-2 overflow-auto border-t border-default p-2 @2xl:w-40 @2xl:flex-col @2xl:border-t-0 @2xl:border-e"
      onKeyDown={press}
    >
      {slides.map((slide) => (
        <li key={slide.slideId} className="w-24 shrink-0 @2xl:w-auto">
          <Thumbnail
            slide={slide}
            isActive={slide.slideId === activeId}
            onSelect={() => onSelect(slide.slideId)}
          />
        </li>
      ))}
    </ol>
  )
}

function Thumbnail({
  slide,
  isActive,
  onSelect
}: {
  readonly slide: SlideState
  readonly isActive: boolean
  readonly onSelect: () => void
}) {
  const t = useTranslations("Slides")
  const { isNear, observeNear } = useIsNear()
  const { slideNumber, width, height } = slide
  return (
    <button
      ref={observeNear}
      type="button"
      tabIndex={isActive ? 0 : -1}
      aria-current={isActive ? "true" : undefined}
      aria-label={t("slide", { number: slideNumber })}
      className={cn(
        "relative block w-full overflow-hidden rounded-control bg-white ring-1 ring-darker",
        isActive && "ring-2 ring-accent"
      )}
      style={{ aspectRatio: width / height }}
      onClick={onSelect}
    >
      {isNear && <ThumbnailDrawing slideId={slide.slideId} />}
    </button>
  )
}

function ThumbnailDrawing({ slideId }: { readonly slideId: string }) {
  const { session } = useOpenDeck()
  const drawing = useSlideDrawing(slideId)
  if (drawing === null) return <SivoSkeleton className="size-full" />
  return (
    <PresentationSlideMarkup
      svg={drawing}
      resources={session.resources}
      className="pointer-events-none absolute inset-0"
    />
  )
}
