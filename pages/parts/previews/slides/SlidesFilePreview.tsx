/*
 * Makes a file of base64 bytes, lets `readSlides` draw it in a worker, and shows the images in one
 * scrolling column. Until the answer comes there is a loader, then either the slides or a message
 * in their place. Failure comes in two ways, as an answer that is not "ready" or as a rejection,
 * and `show` leads both to the same state and callback.
 */
import { useEffect, useState } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import type { PresentationPreview } from "#shared/records/presentations/index.ts"
import { SivoLoaderCentered, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { PreviewFailure } from "../kit/PreviewFailure.tsx"
import { PreviewFallback } from "../kit/PreviewFallback.tsx"
import { usePreviewFile } from "../kit/usePreviewFile.ts"
import type { BytesPreviewProps, PreviewProps } from "../PreviewProps.ts"
import { readSlides } from "./readSlides.ts"
import { SlideImage } from "./SlideImage.tsx"

/**
 * The view never sets its preview back to null, so without the key an old deck would stay on
 * screen until the next one was drawn.
 */
export function SlidesFilePreview({ base64, digest, mimeType, ...props }: BytesPreviewProps) {
  const file = usePreviewFile(props.path, base64, digest, mimeType)
  return <SlidesView key={digest} {...props} file={file} />
}

interface SlidesViewProps extends PreviewProps {
  readonly file: File
}

/** The slides of a deck, one under the other. */
function SlidesView({ path, file, openOutside, onOpened, onFailed }: SlidesViewProps) {
  const t = useTranslations("Previews")
  const [preview, setPreview] = useState<PresentationPreview | null>(null)
  // The effect depends on this function. If it changed with the callbacks of the parent, the deck
  // would be drawn again.
  const show = useSivoStableCallback((next: PresentationPreview) => {
    setPreview(next)
    if (next.type === "ready") onOpened?.()
    else onFailed?.()
  })
  useEffect(() => {
    const leaving = new AbortController()
    const { signal } = leaving
    readSlides(file, signal).then(show, (error: unknown) => {
      // Leaving rejects too, with the reason of the abort, and that is nothing to log or to show.
      if (signal.aborted) return
      logFailure("Failed to draw slides", { error })
      show({ type: "failed" })
    })
    // Ends the worker if it is still drawing. After an answer nothing listens to the signal any
    // more, so a worker that was kept lives on.
    return () => leaving.abort()
  }, [file, show])

  if (!preview) return <SivoLoaderCentered />
  const name = nameOfPath(path)
  if (preview.type !== "ready") {
    const text = t(preview.type === "failed" ? "damaged" : "too_large", { name })
    return <PreviewFailure openOutside={openOutside}>{text}</PreviewFailure>
  }
  const { slides, slideCount, width, height } = preview
  return (
    <div
      role="document"
      aria-label={name}
      // Scrolls by the arrow keys.
      tabIndex={0}
      className="flex size-full flex-col items-center gap-4 overflow-auto bg-muted p-4 -outline-offset-2"
    >
      {slides.map((slide, index) => (
        <SlideImage
          // oxlint-disable-next-line react/no-array-index-key -- a slide is its place
          key={index}
          slide={slide}
          alt={t("slide", { number: index + 1 })}
          width={width}
          height={height}
        />
      ))}
      {slides.length < slideCount && (
        <PreviewFallback kind="note" openOutside={openOutside}>
          {t("slides_truncated", { count: slides.length })}
        </PreviewFallback>
      )}
    </div>
  )
}
