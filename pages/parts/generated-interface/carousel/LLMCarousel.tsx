import { useRef, useState } from "react"
import {
  IconChevronLeftSm,
  IconChevronRightSm,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { canShowPicture } from "../../markdown/index.ts"
import { MissingPicture } from "../pictures/LLMImage.tsx"
import { PictureViewer, type ViewedPicture } from "../pictures/PictureViewer.tsx"
import { useCarouselScroll } from "./useCarouselScroll.ts"

export interface CarouselPicture {
  readonly src: string
  readonly alt?: string | undefined
  /** Told when the picture is shown larger. */
  readonly onOpen?: (() => void) | undefined
}

interface LLMCarouselProps {
  readonly pictures: readonly CarouselPicture[]
  readonly label?: string | undefined
}

/** What was shown when the viewer was opened, in the order of the carousel. */
interface ViewerState {
  /** The places of the pictures in the carousel. */
  readonly slides: readonly number[]
  readonly pictures: readonly ViewedPicture[]
  readonly index: number
}

/** Pictures in a row that scrolls. A press shows them one by one. */
export function LLMCarousel({ pictures, label }: LLMCarouselProps) {
  const t = useTranslations("GeneratedInterface.picture")
  const { setViewport, back, forward, page, scrollToSlide } = useCarouselScroll()
  const [missing, setMissing] = useState<ReadonlySet<string>>(new Set())
  const [viewer, setViewer] = useState<ViewerState | null>(null)
  const buttons = useRef(new Map<number, HTMLButtonElement>())
  const isShown = ({ src }: CarouselPicture) => canShowPicture(src) && !missing.has(src)
  const nameOf = ({ alt }: CarouselPicture) => alt || t("unnamed")

  const open = (slide: number) => {
    const slides = [...pictures.keys()].filter((place) => isShown(pictures[place]!))
    const index = slides.indexOf(slide)
    if (index === -1) return
    pictures[slide]!.onOpen?.()
    const shown = slides.map((place) => pictures[place]!)
    setViewer({
      slides,
      pictures: shown.map((picture) => ({ src: picture.src, alt: nameOf(picture) })),
      index
    })
  }
  const takeFocusBack = (): HTMLElement | undefined => {
    const slide = viewer?.slides[viewer.index]
    if (slide === undefined) return undefined
    scrollToSlide(slide)
    return buttons.current.get(slide)
  }
  return (
    <section aria-roledescription={t("carousel")} aria-label={label} className="min-w-0">
      <div
        ref={setViewport}
        className="flex snap-x snap-mandatory gap-2 overflow-x-auto scroll-smooth rounded-card-md [scrollbar-width:none] motion-reduce:scroll-auto"
      >
        {pictures.map((picture, slide) => (
          // oxlint-disable-next-line react/no-array-index-key -- a picture may come twice
          <div key={slide} className="h-44 max-w-full shrink-0 snap-start">
            {isShown(picture) ? (
              <button
                type="button"
                ref={(button) => {
                  if (button) buttons.current.set(slide, button)
                  else buttons.current.delete(slide)
                }}
                aria-label={t("open", { name: nameOf(picture) })}
                onClick={() => open(slide)}
                className="block h-full cursor-zoom-in rounded-card-md focus-visible:-outline-offset-2"
              >
                <img
                  src={picture.src}
                  alt=""
                  decoding="async"
                  onError={() => setMissing((last) => new Set(last).add(picture.src))}
                  className="h-full max-w-full rounded-card-md object-cover"
                />
              </button>
            ) : (
              <MissingPicture
                name={nameOf(picture)}
                className="h-full w-44 justify-center rounded-card-md bg-muted p-3 text-ui-xs"
              />
            )}
          </div>
        ))}
      </div>
      {(back || forward) && (
        <div className="mt-1 flex justify-end gap-1">
          <SivoButton
            variant="ghost"
            size="xs"
            mode="icon-only"
            icon={IconChevronLeftSm}
            aria-label={t("previous")}
            aria-disabled={!back}
            onClick={() => page(-1)}
          />
          <SivoButton
            variant="ghost"
            size="xs"
            mode="icon-only"
            icon={IconChevronRightSm}
            aria-label={t("next")}
            aria-disabled={!forward}
            onClick={() => page(1)}
          />
        </div>
      )}
      {viewer && (
        <PictureViewer
          {...viewer}
          onIndexChange={(index) => setViewer({ ...viewer, index })}
          onClose={() => setViewer(null)}
          getReturnTarget={takeFocusBack}
        />
      )}
    </section>
  )
}
