import { useId, useLayoutEffect, useRef, useState } from "react"
import { cn } from "../../../base/design-system/index.ts"
import type { SlideFonts } from "../fonts/loadSlideFonts.ts"
import {
  applyPresentationDraft,
  type DrawnPreview,
  restorePresentationDraft
} from "../text/swapDraft.ts"
import { mountableMarkup } from "./mountableMarkup.ts"
import type { SlidePictures } from "./SlidePictures.ts"

/** What drawings of one deck share on the page. */
export interface SlideResources {
  readonly fonts: SlideFonts
  readonly pictures: SlidePictures
}

/** What stands in the page now. */
export interface MountedSlide {
  readonly host: HTMLElement
  /** As it was given. */
  readonly svg: string
  /** Null where all is as the deck has it. */
  readonly draft: DrawnPreview | null
}

export interface PresentationSlideMarkupProps {
  readonly svg: string
  readonly resources: SlideResources
  readonly className?: string
  /** Stands in the place of its element. */
  readonly draft?: DrawnPreview | null
  /** Hears of each drawing once it stands, before it is painted. */
  readonly onMount?: (slide: MountedSlide) => void
}

/** A drawn slide, in its own letters from the first moment on. The page's style doesn't reach into it. */
export function PresentationSlideMarkup({
  svg,
  resources,
  className,
  draft = null,
  onMount
}: PresentationSlideMarkupProps) {
  const mount = useId().replaceAll(/[^\w-]/g, "")
  const host = useRef<HTMLDivElement>(null)
  const { drawing: slide, pictures } = useLoaded(svg, resources, svg)
  const { drawing: latestDraft } = useLoaded(draft, resources, draft?.svg)
  const shownDraft = draft && latestDraft?.epoch === draft.epoch ? latestDraft : null
  // What was typed stays until the deck's own drawing has it.
  const isCurrent = slide === svg
  useLayoutEffect(() => {
    if (!host.current || slide === null) return
    host.current.innerHTML = mountableMarkup(pictures.inPlace(slide), mount)
  }, [slide, pictures, mount])
  useLayoutEffect(() => {
    if (!host.current || slide === null) return
    if (shownDraft) {
      const drawn = { ...shownDraft, svg: pictures.inPlace(shownDraft.svg) }
      applyPresentationDraft(host.current, drawn, `${mount}-draft`)
    } else if (!draft && isCurrent) restorePresentationDraft(host.current)
    onMount?.({ host: host.current, svg: slide, draft: shownDraft })
  }, [slide, shownDraft, draft, isCurrent, pictures, mount, onMount])
  return (
    <div aria-hidden className={cn("[&_svg]:block [&_svg]:size-full", className)}>
      <div
        ref={host}
        style={{ all: "initial", direction: "ltr", display: "block", height: "100%" }}
      />
    </div>
  )
}

/** The drawing before stays until the new one has its letters. It keeps its own pictures. */
function useLoaded<Drawing>(
  drawing: Drawing,
  resources: SlideResources,
  svg: string | undefined
): { readonly drawing: Drawing | null; readonly pictures: SlidePictures } {
  const { fonts, pictures } = resources
  const [loaded, setLoaded] = useState<{
    readonly drawing: Drawing | null
    readonly pictures: SlidePictures
  }>({ drawing: null, pictures })
  useLayoutEffect(() => {
    if (svg === undefined) return undefined
    let isLatest = true
    const load = async () => {
      await fonts.load(svg)
      if (isLatest) setLoaded({ drawing, pictures })
    }
    void load()
    return () => {
      isLatest = false
    }
  }, [drawing, svg, fonts, pictures])
  return loaded
}
