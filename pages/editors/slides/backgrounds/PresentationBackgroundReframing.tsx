/*
 * Lets somebody drag, zoom and key the picture behind a slide into a new crop, with each change
 * shown on the mounted slide itself. A hidden image first loads the picture to learn its
 * proportions; until that sets the view, panning and zooming do nothing. Changes then pass through
 * the framing functions, which keep the slide covered, and a layout effect writes the result onto
 * the drawn image. The caller gets a crop only when the work is finished.
 */
import {
  type KeyboardEvent,
  type PointerEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState
} from "react"
import type { PictureCrop, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { SivoButton, SivoSlider } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { MountedSlide } from "../../slides-presenter/index.ts"
import { overrideAttribute } from "../colors/preview/overrideAttribute.ts"
import {
  type Aspects,
  cropOf,
  type Framing,
  framingOf,
  keptOnPicture,
  MAX_BACKGROUND_ZOOM,
  pannedFraming
} from "./framing.ts"

interface PresentationBackgroundReframingProps {
  readonly slide: SlideState
  readonly crop: PictureCrop
  readonly mounted: MountedSlide
  readonly onDone: (crop: PictureCrop) => unknown
  readonly onCancel: () => void
}

/**
 * The aspects stay beside the framing because its limits are worked out from them at each change.
 */
interface View {
  readonly aspects: Aspects
  readonly framing: Framing
}

/** By keys, as a share of the slide. */
const STEP = 0.05
/**
 * The picture moves the way the arrow points, as it would under a pointer.
 */
const ARROWS: Readonly<Record<string, SlidePoint>> = {
  ArrowLeft: { x: -STEP, y: 0 },
  ArrowRight: { x: STEP, y: 0 },
  ArrowUp: { x: 0, y: -STEP },
  ArrowDown: { x: 0, y: STEP }
}

/** Moves and sizes the picture behind a slide. All that lies on it can be seen meanwhile. */
export function PresentationBackgroundReframing({
  slide,
  crop,
  mounted,
  onDone,
  onCancel
}: PresentationBackgroundReframingProps) {
  const t = useTranslations("Slides.reframing")
  const overlay = useRef<HTMLDivElement>(null)
  const origin = useRef<SlidePoint | null>(null)
  /** Null until the size of the picture is known. */
  const [view, setView] = useState<View | null>(null)
  // Without such an image the hidden one below gets no source, so the view stays null.
  const picture = mounted.host.querySelector("[data-background] image")
  // Keys work at once, without a click first, and the page doesn't jump.
  useEffect(() => overlay.current?.focus({ preventScroll: true }), [])
  // A layout effect runs before the browser paints, so the old place isn't seen between undoing
  // one box and writing the next.
  useLayoutEffect(() => {
    if (!view || !picture) return undefined
    const shown = cropOf(view.framing, view.aspects)
    // The crop tells which share is seen, so the whole picture is the slide divided by that share.
    // On a slide 960 wide with insets of 0.25 left and right it becomes 1920 wide and begins at
    // -480.
    const width = slide.width / (1 - shown.left - shown.right)
    const height = slide.height / (1 - shown.top - shown.bottom)
    const box = { x: -shown.left * width, y: -shown.top * height, width, height }
    const undos = Object.entries(box).flatMap(([name, value]) =>
      overrideAttribute(picture, name, () => String(value))
    )
    // Runs before the next box is written and when the component goes, so overrides don't pile up.
    return () => {
      for (const undo of undos) undo()
    }
  }, [view, picture, slide])

  // Works from the latest state, so several moves before one render add up. A null view stays
  // null.
  const pan = (drag: SlidePoint): void =>
    setView((now) => now && { ...now, framing: pannedFraming(now.framing, drag, now.aspects) })
  const zoomTo = (zoom: number): void =>
    setView(
      (now) => now && { ...now, framing: keptOnPicture({ ...now.framing, zoom }, now.aspects) }
    )
  const finish = (): void => {
    // Enter can come before the picture's size is known. There is no framing to hand over then, so
    // it counts as cancelling.
    if (view) onDone(cropOf(view.framing, view.aspects))
    else onCancel()
  }
  const press = (event: PointerEvent): void => {
    if (event.button !== 0) return
    event.preventDefault()
    event.stopPropagation()
    // Takes the focus back from the slider or a button, so that the arrows pan again.
    overlay.current?.focus({ preventScroll: true })
    // Moves keep arriving here while the pointer is outside the overlay.
    event.currentTarget.setPointerCapture(event.pointerId)
    origin.current = { x: event.clientX, y: event.clientY }
  }
  const move = (event: PointerEvent): void => {
    const from = origin.current
    const { width, height } = event.currentTarget.getBoundingClientRect()
    // Without an origin no press is under way. The size checks keep the divisions below from
    // dividing by zero.
    if (!from || width === 0 || height === 0) return
    // Each move is measured from the one before, because pan adds to a framing that already holds
    // the earlier moves.
    origin.current = { x: event.clientX, y: event.clientY }
    pan({ x: (event.clientX - from.x) / width, y: (event.clientY - from.y) / height })
  }
  const pressKey = (event: KeyboardEvent): void => {
    const drag = ARROWS[event.key]
    if (drag) pan(drag)
    else if (event.key === "Enter") finish()
    else if (view && (event.key === "+" || event.key === "-")) {
      // The factors are inverse, so plus and then minus lead back, as from 2 to 2.2 to 2, unless a
      // limit was met.
      zoomTo(view.framing.zoom * (event.key === "+" ? 1.1 : 1 / 1.1))
    } else return
    // Only keys that were used get here; the others keep their usual effect.
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    <>
      <div
        ref={overlay}
        role="application"
        aria-label={t("label")}
        tabIndex={0}
        className="absolute inset-0 cursor-move touch-none"
        onPointerDown={press}
        onPointerMove={move}
        onPointerUp={() => {
          origin.current = null
        }}
        onKeyDown={pressKey}
      />
      <img
        hidden
        alt=""
        src={picture?.getAttribute("href") ?? undefined}
        onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
          // A picture can load without a size of its own, and no usable aspect could be worked out
          // from zero.
          if (naturalWidth === 0 || naturalHeight === 0) return
          const aspects = {
            image: naturalWidth / naturalHeight,
            slide: slide.width / slide.height
          }
          // framingOf applies the limits too, so the first view already covers the slide.
          setView({ aspects, framing: framingOf(crop, aspects) })
        }}
      />
      <div className="absolute inset-x-0 bottom-3 mx-auto flex w-fit max-w-[95%] items-center gap-3 rounded-card-md bg-overlay px-3 py-2 ring-1 ring-darker shadow-menu">
        <SivoSlider
          aria-label={t("zoom")}
          className="w-36"
          min={1}
          max={MAX_BACKGROUND_ZOOM}
          step={0.05}
          value={[view?.framing.zoom ?? 1]}
          isDisabled={!view}
          onValueChange={([zoom]) => zoom !== undefined && zoomTo(zoom)}
        />
        <SivoButton variant="ghost" size="sm" onClick={onCancel}>
          {t("cancel")}
        </SivoButton>
        <SivoButton size="sm" isDisabled={!view} onClick={finish}>
          {t("done")}
        </SivoButton>
      </div>
    </>
  )
}
