/*
 * Draws one picture in two layers: an outer element that the layout puts over the anchor's cells,
 * and a frame inside it that turns, flips and cuts the image. It starts with display none, so
 * nothing shows before it has a place.
 */
import type { SpreadsheetImage } from "#engines/spreadsheet/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { type OpenLink, WorkbookLink } from "../links/WorkbookLink.tsx"
import { type DrawingLayout, useDrawingLayout } from "../overlays/useDrawingLayout.ts"
import { getCroppedImageStyle, getPictureFrameStyle } from "./pictureStyles.ts"

interface PictureOverlayProps {
  readonly image: SpreadsheetImage
  /**
   * The address made from the image's bytes. SheetDrawings renders no overlay until there is one.
   */
  readonly source: string
  readonly layout: DrawingLayout
  readonly onOpenLink: OpenLink
}

/** A picture over its cells, which can be reached through it. */
export function PictureOverlay({ image, source, layout, onOpenLink }: PictureOverlayProps) {
  const t = useTranslations("Spreadsheet")
  // The translated name stands in just for a missing alt text; an empty one stays empty.
  const { anchor, zIndex, rotation, crop, link, alt = t("picture") } = image
  const elementRef = useDrawingLayout(anchor, layout, rotation)
  return (
    <div
      ref={elementRef}
      className="@container-size absolute origin-top-left"
      style={{ zIndex, display: "none" }}
    >
      <div className="overflow-hidden" style={getPictureFrameStyle(image)}>
        <WorkbookLink address={link} onOpen={onOpenLink}>
          <img
            src={source}
            alt={alt}
            draggable={false}
            className="max-w-none"
            style={getCroppedImageStyle(crop)}
          />
        </WorkbookLink>
      </div>
    </div>
  )
}
