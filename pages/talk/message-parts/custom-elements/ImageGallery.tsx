/*
 * Lays out the pictures of an answer in a grid of twelve columns and folds away what lies below
 * the first row. The references become images without the blocked ones, each image gets a span
 * from its shape, and the spans are then packed into rows. What is drawn pairs images and placed
 * items by index, so both lists must keep the same order and length.
 */
import {
  IconChevronDownSm,
  IconChevronUpSm,
  SivoButton,
  SivoButtonTailIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SourceLink } from "../citations/SourceLink.tsx"
import { WebPicture } from "../web-pictures/WebPicture.tsx"
import {
  assignRows,
  getImageColSpan,
  useCollapsableImageGallery
} from "./image-gallery/galleryGrid.ts"
import { useCustomGalleryImages, type GalleryImage } from "./image-gallery/galleryImages.ts"

/**
 * Must agree with the class `grid-cols-12` below, since the spans are worked out from this number
 * and drawn in that grid.
 */
const numberOfColumns = 12
/**
 * A row is 25cqi high, a quarter of the gallery's width, and a quarter of 12 columns is 3. If one
 * of these changes, the other has to follow, or the spans no longer fit the shapes of the
 * pictures.
 */
const spans = { rowHeight: 3, minColSpan: 2, maxColSpan: 8 }
/** Of the widest text column with what hangs outside. */
const GALLERY_WIDTH_PX = 624

/** Pictures that were found for the answer, in rows. */
export function ImageGallery({ referenceIds }: { readonly referenceIds: readonly string[] }) {
  const t = useTranslations("Chat.sources")
  const { customGalleryImages: images, containsBlockedImages } = useCustomGalleryImages({
    referenceIds
  })
  // These spans come before any widening. The check for the button needs them as they are, while
  // the grid draws the widened ones from `assignRows`.
  const gridItemColSpans = images.map((image) => getImageColSpan({ image, ...spans }))
  const gridItems = assignRows({ numberOfColumns, gridItemColSpans })
  // Folded pictures stay in the document with `hidden`, so expanding changes no keys and mounts
  // nothing anew.
  const { isExpandButtonVisible, isExpanded, toggleExpand } = useCollapsableImageGallery({
    gridItems: gridItemColSpans,
    numberOfColumns
  })
  return (
    <div className="@container -mx-hang">
      {images.length > 0 && (
        <div
          role="group"
          aria-label={t("pictures")}
          className="grid auto-rows-[25cqi] grid-cols-12 gap-1 overflow-hidden rounded-card-md"
        >
          {gridItems.map(({ colSpan, rowStart }, index) => (
            <div
              key={images[index]!.referenceId}
              hidden={!isExpanded && rowStart > 1}
              style={{ gridColumnEnd: `span ${colSpan}`, gridRowStart: rowStart }}
              className="min-w-0"
            >
              <GalleryPicture
                image={images[index]!}
                width={(GALLERY_WIDTH_PX * colSpan) / numberOfColumns}
              />
            </div>
          ))}
        </div>
      )}
      <div className="flex flex-col items-start px-hang text-ui-sm select-none">
        {isExpandButtonVisible && (
          <SivoButton
            variant="ghost"
            aria-expanded={isExpanded}
            onClick={toggleExpand}
            className="-ms-2.75 mt-1"
          >
            {isExpanded
              ? t("show_fewer_pictures")
              : t("show_all_pictures", { count: images.length })}
            <SivoButtonTailIcon icon={isExpanded ? IconChevronUpSm : IconChevronDownSm} />
          </SivoButton>
        )}
        {containsBlockedImages && <p className="mt-1 text-subtle">{t("blocked_pictures")}</p>}
      </div>
    </div>
  )
}

interface GalleryPictureProps {
  readonly image: GalleryImage
  /**
   * In pixels at the full gallery width: a span of 4 gives 624 × 4 / 12 = 208. It can be a
   * fraction, so it is rounded before it reaches the picture.
   */
  readonly width: number
}

/** Leads to the page on which the picture was found. */
function GalleryPicture({ image, width }: GalleryPictureProps) {
  const { src, referenceTitle, referenceUrl, referenceHostname } = image
  // The title and the host go on two lines of the tooltip; `filter(Boolean)` drops an absent one,
  // so that no empty line is left.
  return (
    <SourceLink
      href={referenceUrl}
      title={[referenceTitle, referenceHostname].filter(Boolean).join("\n")}
      className="block size-full -outline-offset-2"
    >
      <WebPicture
        src={src}
        alt={referenceTitle}
        width={Math.round(width)}
        height={GALLERY_WIDTH_PX / 4}
        className="size-full rounded-none object-cover"
      />
    </SourceLink>
  )
}
