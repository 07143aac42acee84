/*
 * Lays out pictures in a row that scrolls sideways. The step host supplies the component that
 * draws them; an item in which it draws nothing is hidden.
 */
import type { SearchPicture } from "../HarnessStep.ts"
import { useStepHost } from "../StepHost.tsx"
import { withKeys } from "../withKeys.ts"

interface WebSearchImageGalleryProps {
  readonly images: readonly SearchPicture[]
}

/** The pictures that a search has found, in one row. */
export function WebSearchImageGallery({ images }: WebSearchImageGalleryProps) {
  // Stays above the early return: React needs the same hooks in each render.
  const { Picture } = useStepHost()
  if (images.length === 0) return null
  return (
    <ul className="flex gap-1 overflow-x-auto py-1">
      {withKeys(images, ({ url }) => url).map(([key, image]) => (
        <li key={key} className="h-18 shrink-0 overflow-hidden rounded-control empty:hidden">
          <Picture {...image} />
        </li>
      ))}
    </ul>
  )
}
