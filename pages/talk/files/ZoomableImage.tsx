/*
 * Shows a picture inline and, while zoomed, in a dialog with an optional blurred copy behind it.
 * ZoomableImage holds the zoom state itself and gives address and blur choice to a context,
 * because the library renders ZoomContent on its own and takes no further props for it.
 * ZoomContent lays the blur under the large picture, and ZoomedImageBlur reads the context to
 * decide whether to draw anything.
 */
import { createContext, useContext, useMemo, useState, type ComponentProps } from "react"
import { Controlled as Zoom, type ControlledProps } from "react-medium-image-zoom"
import { useTranslations } from "../../base/i18n/index.ts"
import { AuthenticatedImage } from "../../parts/links/index.ts"
import { useZoomableImageTracking } from "./useZoomableImageTracking.ts"
import "./zoomableImage.css"

export interface ZoomableImageProps extends ComponentProps<"img"> {
  readonly src: string
  readonly alt: string
  /** Surrounds the picture with a soft copy of itself while it is large. */
  readonly showBlur?: boolean | undefined
}

interface ZoomedImage {
  readonly src?: string | undefined
  readonly showBlur: boolean
}

/**
 * The default draws no blur, so ZoomedImageBlur renders nothing without a ZoomableImage above it.
 */
const ZoomableImageContext = createContext<ZoomedImage>({ showBlur: false })

/** A picture that a click shows as large as the window allows. Escape and another click end that. */
export function ZoomableImage({ showBlur = false, ...imageProps }: ZoomableImageProps) {
  const { src, alt } = imageProps
  const t = useTranslations("Chat.file_display.zoom")
  const { trackZoomableImageClick } = useZoomableImageTracking({ src })
  const [isZoomed, setIsZoomed] = useState(false)
  const context = useMemo(() => ({ src, showBlur }), [src, showBlur])
  return (
    <ZoomableImageContext value={context}>
      <Zoom
        isZoomed={isZoomed}
        onZoomChange={(isNowZoomed) => {
          setIsZoomed(isNowZoomed)
          // The handler also runs on closing, so only the change to zoomed is counted.
          if (isNowZoomed) trackZoomableImageClick()
        }}
        a11yNameButtonZoom={t("open", { name: alt })}
        a11yNameButtonUnzoom={t("close")}
        classDialog="zoomed-image"
        zoomMargin={32}
        ZoomContent={ZoomContent}
      >
        <AuthenticatedImage loading="lazy" decoding="async" {...imageProps} />
      </Zoom>
    </ZoomableImageContext>
  )
}

const ZoomContent: NonNullable<ControlledProps["ZoomContent"]> = ({ img, buttonUnzoom }) => {
  // The library's inline style places the large picture. Sharing it with the wrapper keeps the
  // blur, sized at 110% and shifted by -5%, centred behind it.
  const { style } = (img?.props ?? {}) as ComponentProps<"img">
  return (
    <>
      {/* Moves and grows with the picture. */}
      <div data-rmiz-modal-img="" style={style}>
        <ZoomedImageBlur />
      </div>
      {img}
      {buttonUnzoom}
    </>
  )
}

/** Stands behind the large picture. */
export function ZoomedImageBlur() {
  const { src, showBlur } = useContext(ZoomableImageContext)
  if (!src || !showBlur) return null
  return (
    <div
      aria-hidden
      className="pointer-events-none absolute start-[-5%] top-[-5%] size-[110%] bg-cover bg-center opacity-20 blur-3xl"
      style={{ backgroundImage: `url(${JSON.stringify(src)})` }}
    />
  )
}
