/*
 * Shows one picture of an answer as a figure with a caption. It reuses the gallery's hook with a
 * list of a single id, so blocked pages are treated here as they are there. The outcome is a note,
 * nothing at all, or the figure.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { SourceLink } from "../citations/SourceLink.tsx"
import { WebPicture } from "../web-pictures/WebPicture.tsx"
import { useCustomGalleryImages } from "./image-gallery/galleryImages.ts"

/** In pixels: what a picture without a size gets. */
const WIDTH = 576
const HEIGHT = 384

/** A picture that was found for the answer, with its name and the page it is from. */
export function ReferenceImage({ referenceId }: { readonly referenceId: string }) {
  const t = useTranslations("Chat.sources")
  const { customGalleryImages, containsBlockedImages } = useCustomGalleryImages({
    referenceIds: [referenceId]
  })
  // With one id, a blocked image means that the list is empty, so this has to come before the
  // check for no image, or the note would never show.
  if (containsBlockedImages)
    return <p className="text-ui-sm text-subtle">{t("blocked_pictures")}</p>
  const [image] = customGalleryImages
  if (!image) return null
  // Either side can be null or 0, and each falls back by itself: 800 wide without a height becomes
  // 800 × 384.
  const { src, width, height, referenceTitle, referenceUrl, referenceHostname } = image
  return (
    <figure className="flex flex-col items-start gap-1.5">
      <WebPicture
        src={src}
        alt={referenceTitle}
        width={width || WIDTH}
        height={height || HEIGHT}
        className="h-auto max-h-120 min-h-20 w-auto max-w-full min-w-20 rounded-card-md"
      />
      <figcaption dir="auto" className="text-ui-sm wrap-anywhere text-muted">
        {referenceTitle}
        {referenceHostname && (
          <>
            {" · "}
            <SourceLink href={referenceUrl}>{referenceHostname}</SourceLink>
          </>
        )}
      </figcaption>
    </figure>
  )
}
