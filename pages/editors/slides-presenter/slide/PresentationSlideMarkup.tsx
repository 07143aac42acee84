import { useId, useLayoutEffect, useRef, useState, type Ref } from "react"
import { cn } from "../../../base/design-system/index.ts"
import type { SlideFonts } from "../fonts/loadSlideFonts.ts"
import { mountableMarkup } from "./mountableMarkup.ts"
import type { SlidePictures } from "./SlidePictures.ts"

/** What drawings of one deck share on the page. */
export interface SlideResources {
  readonly fonts: SlideFonts
  readonly pictures: SlidePictures
}

export interface PresentationSlideMarkupProps {
  readonly svg: string
  readonly resources: SlideResources
  readonly className?: string
  /** Layers above find the drawn texts in it. */
  readonly hostRef?: Ref<HTMLDivElement>
}

/** A drawn slide, in its own letters from the first moment on. The page's style doesn't reach into it. */
export function PresentationSlideMarkup({
  svg,
  resources,
  className,
  hostRef
}: PresentationSlideMarkupProps) {
  const mount = useId().replaceAll(/[^\w-]/g, "")
  const host = useRef<HTMLDivElement>(null)
  const shown = useLoadedDrawing(svg, resources)
  useLayoutEffect(() => {
    if (!host.current || shown === null) return
    host.current.innerHTML = mountableMarkup(resources.pictures.inPlace(shown), mount)
  }, [shown, resources, mount])
  return (
    <div ref={hostRef} aria-hidden className={cn("[&_svg]:block [&_svg]:size-full", className)}>
      <div
        ref={host}
        style={{ all: "initial", direction: "ltr", display: "block", height: "100%" }}
      />
    </div>
  )
}

/** The one before stays until the new one has its letters. */
function useLoadedDrawing(svg: string, { fonts }: SlideResources): string | null {
  const [loaded, setLoaded] = useState<string | null>(null)
  useLayoutEffect(() => {
    let isLatest = true
    const load = async () => {
      await fonts.load(svg)
      if (isLatest) setLoaded(svg)
    }
    void load()
    return () => {
      isLatest = false
    }
  }, [svg, fonts])
  return loaded
}
