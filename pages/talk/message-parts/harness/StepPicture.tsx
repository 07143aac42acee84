import type { SearchPicture } from "../../steps/index.ts"
import { SourceLink } from "../citations/SourceLink.tsx"
import { useBlockedImagesSources } from "../custom-elements/image-gallery/galleryImages.ts"
import { WebPicture } from "../web-pictures/WebPicture.tsx"

/** In pixels. */
const SIZE = 72

/** A picture that a search has found. It leads to the page on which it was. */
export function StepPicture({ title, url, pageUrl }: SearchPicture) {
  const blockedSources = useBlockedImagesSources()
  if (blockedSources.some((pattern) => pageUrl?.includes(pattern))) return null
  return (
    <SourceLink href={pageUrl} title={title} className="block h-full -outline-offset-2">
      <WebPicture
        src={url}
        alt={title}
        width={2 * SIZE}
        height={SIZE}
        className="h-full w-auto max-w-36 min-w-10 rounded-none object-cover"
      />
    </SourceLink>
  )
}
