import { useCallback, useRef, useSyncExternalStore } from "react"
import type { SpreadsheetImage } from "#engines/spreadsheet/index.ts"

/** Addresses of pictures by the paths of their parts. */
export type ImageSources = ReadonlyMap<string, string>

const NO_IMAGE_SOURCES: ImageSources = new Map()

/** One address for each part, however many pictures show it. They end with the list. */
export function useSpreadsheetImageSources(images: readonly SpreadsheetImage[]): ImageSources {
  const sources = useRef(NO_IMAGE_SOURCES)
  const hold = useCallback(
    (onChange: () => void) => {
      sources.current = createImageSources(images)
      onChange()
      return () => {
        for (const source of sources.current.values()) URL.revokeObjectURL(source)
        sources.current = NO_IMAGE_SOURCES
      }
    },
    [images]
  )
  return useSyncExternalStore(hold, () => sources.current)
}

function createImageSources(images: readonly SpreadsheetImage[]): ImageSources {
  if (images.length === 0) return NO_IMAGE_SOURCES
  const sources = new Map<string, string>()
  for (const { imagePartPath, imageBytes, contentType } of images) {
    if (sources.has(imagePartPath)) continue
    const blob = new Blob([imageBytes], { type: contentType })
    sources.set(imagePartPath, URL.createObjectURL(blob))
  }
  return sources
}
