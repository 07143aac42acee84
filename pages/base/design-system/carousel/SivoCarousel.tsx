/*
 * A carousel whose position lives in the browser's scrolling; React only holds a reading of it.
 * Buttons and arrow keys scroll the viewport, `watchSlides` notices, `readCarouselState` measures
 * anew, and the result reaches controls and items through the context. Nothing sets the selected
 * index directly, so swiping and pressing end in the same state.
 */
import {
  useEffect,
  useMemo,
  useRef,
  useState,
  type ComponentProps,
  type KeyboardEvent
} from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconChevronLeftSm, IconChevronRightSm } from "../icons/arrows.ts"
import { cn } from "../kit/cn.ts"
import { runsRightToLeft } from "../kit/runsRightToLeft.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import {
  CarouselContext,
  useCarousel,
  type CarouselContextValue,
  type CarouselState
} from "./CarouselContext.ts"
import { readCarouselState, scrollToSlide, watchSlides } from "./slides.ts"

export interface SivoCarouselProps extends ComponentProps<"section"> {
  readonly orientation?: "horizontal" | "vertical" | undefined
}

/**
 * Stands until the first reading; a `slideCount` of 0 keeps the controls hidden.
 */
const nothingYet: CarouselState = {
  selectedIndex: 0,
  slideCount: 0,
  canScrollPrev: false,
  canScrollNext: false
}

/** Shows one `SivoCarouselItem` at a time. Give it a name. */
export function SivoCarousel({
  orientation = "horizontal",
  className,
  children,
  ...elementProps
}: SivoCarouselProps) {
  const t = useUiTranslations("Ui.components.carousel")
  const viewport = useRef<HTMLDivElement>(null)
  const [state, setState] = useState(nothingYet)
  const isVertical = orientation === "vertical"
  // A `ResizeObserver` reports once when it starts observing, which gives the first reading before
  // anyone scrolls. The function returned by `watchSlides` is the cleanup, so another orientation
  // ends the old watch first.
  useEffect(() => {
    const view = { viewport: viewport.current!, isVertical }
    return watchSlides(view, () => {
      const next = readCarouselState(view)
      // Scrolling reports many times per slide. Returning the last object when nothing differs
      // keeps `context` unchanged for its readers. The comparison needs both objects to have their
      // keys in the same order.
      setState((last) => (JSON.stringify(last) === JSON.stringify(next) ? last : next))
    })
  }, [isVertical])
  const context = useMemo((): CarouselContextValue => {
    // Counts from the last reading. At the first slide `scrollPrev` asks for index -1, where
    // `scrollToSlide` finds no slide and does nothing.
    const scrollBy = (slides: number) => () =>
      scrollToSlide(state.selectedIndex + slides, { viewport: viewport.current!, isVertical })
    return { ...state, orientation, scrollPrev: scrollBy(-1), scrollNext: scrollBy(1) }
  }, [state, orientation, isVertical])

  const scrollByKey = (event: KeyboardEvent<HTMLElement>) => {
    // In a field the arrow keys belong to the caret or the choice.
    if ((event.target as Element).matches("input, textarea, select, [contenteditable]")) return
    const isRightToLeft = runsRightToLeft(event.currentTarget)
    // When the page runs right to left, the next slide lies to the left, so `ArrowLeft` goes
    // ahead.
    const [previous, next] = isVertical
      ? ["ArrowUp", "ArrowDown"]
      : isRightToLeft
        ? ["ArrowRight", "ArrowLeft"]
        : ["ArrowLeft", "ArrowRight"]
    if (event.key !== previous && event.key !== next) return
    // Keeps the browser from also scrolling by its own step for the same key.
    event.preventDefault()
    if (event.key === previous) context.scrollPrev()
    else context.scrollNext()
  }
  return (
    <CarouselContext value={context}>
      <section
        aria-roledescription={t("carousel")}
        {...elementProps}
        onKeyDown={scrollByKey}
        className={cn("flex flex-col gap-2", className)}
      >
        <div
          ref={viewport}
          className={cn(
            "scroll-smooth [scrollbar-width:none]",
            isVertical
              ? "min-h-0 flex-1 snap-y snap-mandatory overflow-y-auto"
              : "snap-x snap-mandatory overflow-x-auto"
          )}
        >
          <div className={isVertical ? "-mt-4 flex h-[calc(100%+16px)] flex-col" : "-ms-4 flex"}>
            {children}
          </div>
        </div>
        <Controls />
      </section>
    </CarouselContext>
  )
}

function Controls() {
  const t = useUiTranslations("Ui.components.carousel")
  const carousel = useCarousel()
  // The index counts from 0, so 1 of three slides reads as position 2. At the ends the buttons get
  // `aria-disabled`, which by itself does not take focus away as `disabled` would.
  const { selectedIndex, slideCount, canScrollPrev, canScrollNext } = carousel
  if (slideCount < 2) return null
  // A quarter turn clockwise makes the left chevron point up and the right one down.
  const turned = carousel.orientation === "vertical" && "rotate-90"
  return (
    <div className="flex items-center justify-center gap-1 text-ui-xs text-subtle">
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={IconChevronLeftSm}
        aria-label={t("previous")}
        aria-disabled={!canScrollPrev}
        onClick={carousel.scrollPrev}
        className={cn(turned)}
      />
      <span dir="auto" aria-live="polite">
        {t("position", { position: selectedIndex + 1, count: slideCount })}
      </span>
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={IconChevronRightSm}
        aria-label={t("next")}
        aria-disabled={!canScrollNext}
        onClick={carousel.scrollNext}
        className={cn(turned)}
      />
    </div>
  )
}

/**
 * `slides.ts` finds the items by `data-slot`, so props must not replace it. The 16 px gap is
 * padding at an item's start, which the row's negative margin takes back: in a viewport of 300 px,
 * row and item are 316 wide and the content is 300.
 */
export function SivoCarouselItem({ className, ...elementProps }: ComponentProps<"div">) {
  const t = useUiTranslations("Ui.components.carousel")
  const { orientation } = useCarousel()
  return (
    <div
      role="group"
      aria-roledescription={t("slide")}
      data-slot="carousel-item"
      {...elementProps}
      className={cn(
        "min-w-0 shrink-0 grow-0 basis-full snap-end",
        orientation === "vertical" ? "pt-4" : "ps-4",
        className
      )}
    />
  )
}
