import { useCallback, useState } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { SivoZoomButtons, cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PreviewFailure } from "../kit/PreviewFailure.tsx"
import { useBlobSource } from "../kit/useBlobSource.ts"
import type { PreviewProps } from "../PreviewProps.ts"
import { usePictureZoom } from "./usePictureZoom.ts"

export interface PictureViewProps extends PreviewProps {
  readonly file: Blob
  /** In pixels, for a drawing that does not say it itself. */
  readonly width?: number | undefined
}

/** A picture, fitted to its pane until somebody looks at it more closely. */
export function PictureView({
  path,
  file,
  width,
  openOutside,
  onOpened,
  onFailed
}: PictureViewProps) {
  const t = useTranslations("Previews")
  const name = nameOfPath(path)
  const { paneRef, pictureRef, zoomedWidth, drag, zoomBy, fit } = usePictureZoom()
  const showFile = useBlobSource(file)
  // Must stay the same: with another one the picture would be loaded anew.
  const attach = useCallback(
    (element: HTMLImageElement | null) => {
      pictureRef.current = element
      return showFile(element)
    },
    [pictureRef, showFile]
  )
  const [isDamaged, setIsDamaged] = useState(false)
  if (isDamaged) {
    return <PreviewFailure openOutside={openOutside}>{t("damaged", { name })}</PreviewFailure>
  }
  return (
    // Made for paper: dark lines on nothing would be lost in the dark.
    <div data-theme="light" className="group/preview relative size-full bg-default">
      <div
        ref={paneRef}
        // Scrolls by the arrow keys.
        tabIndex={0}
        {...drag}
        className="flex size-full overflow-auto p-4 -outline-offset-2"
      >
        <img
          ref={attach}
          alt={name}
          draggable={zoomedWidth === null}
          onLoad={() => onOpened?.()}
          onError={() => {
            setIsDamaged(true)
            onFailed?.()
          }}
          style={{ width: zoomedWidth ?? width }}
          className={cn(
            "m-auto",
            zoomedWidth === null
              ? "max-h-full max-w-full object-contain"
              : "max-w-none shrink-0 cursor-grab active:cursor-grabbing"
          )}
        />
      </div>
      <SivoZoomButtons className="end-4 bottom-4 z-sticky" onZoom={zoomBy} onFit={fit} />
    </div>
  )
}
