/*
 * Finds the pictures behind a list of reference ids and sets aside those whose pages are blocked.
 * The hook gathers the references of the message and the blocked words from the client's settings,
 * and a pure function does the work on them, so it can be tested without React. Callers get the
 * pictures they may show and a flag that says whether some were held back.
 */
import { useMemo } from "react"
import type { MessageReference } from "#shared/records/chat/index.ts"
import { useClientEnv } from "../../../../service/account/index.ts"
import { readText } from "../../citations/referenceLinks.ts"
import { useReferences } from "../../citations/ReferencesContext.tsx"

export interface GalleryImage {
  readonly referenceId: MessageReference["id"]
  readonly src: string | null
  /** In pixels, as `height`. */
  readonly width: number | null
  readonly height: number | null
  readonly referenceTitle: string
  /** The page on which it was found, and that page's host. */
  readonly referenceUrl: string | null
  readonly referenceHostname: string | null
  /**
   * True for none of the images in `customGalleryImages`, as these are filtered by it.
   */
  readonly isBlocked: boolean
}

export interface CustomGalleryImages {
  readonly customGalleryImages: readonly GalleryImage[]
  readonly containsBlockedImages: boolean
}

export function useCustomGalleryImages({
  referenceIds
}: {
  readonly referenceIds: readonly string[]
}): CustomGalleryImages {
  const { references } = useReferences()
  const blockedImageSources = useBlockedImagesSources()
  // The result is kept as long as all three inputs are the same objects, so a list of ids built
  // anew on each render is parsed anew.
  return useMemo(
    () =>
      parseCustomGalleryImages({ referenceIds, references: references ?? [], blockedImageSources }),
    [referenceIds, references, blockedImageSources]
  )
}

/**
 * One shared list: a fresh `[]` on each render would change the dependencies of the memo above
 * each time.
 */
const noSources: readonly string[] = []

/** Words in the addresses of pages that want their pictures shown nowhere else. */
export const useBlockedImagesSources = (): readonly string[] =>
  useClientEnv("BLOCKED_IMAGE_SOURCES") ?? noSources

export function parseCustomGalleryImages({
  referenceIds,
  references,
  blockedImageSources
}: {
  readonly referenceIds: readonly MessageReference["id"][]
  readonly references: readonly MessageReference[]
  readonly blockedImageSources: readonly string[]
}): CustomGalleryImages {
  // Ids are compared as text, so that "0" from an answer finds a reference whose id is the number
  // 0. Of references with the same id, the last wins.
  const referencesById = new Map(references.map((reference) => [String(reference.id), reference]))
  // Keeps the order of the ids. One without a reference drops out here, before the counting, and
  // so does not pass for a blocked picture.
  const images = referenceIds.flatMap((id) => {
    const reference = referencesById.get(String(id))
    return reference ? [extractReferenceImageInfo({ reference, blockedImageSources })] : []
  })
  const customGalleryImages = images.filter(({ isBlocked }) => !isBlocked)
  return { customGalleryImages, containsBlockedImages: customGalleryImages.length < images.length }
}

export function extractReferenceImageInfo({
  reference: { id, url, title, metadata },
  blockedImageSources
}: {
  readonly reference: MessageReference
  readonly blockedImageSources: readonly string[]
}): GalleryImage {
  // The page is tested for blocked words, not the address of the picture itself. Without a page,
  // nothing matches and the picture is not blocked.
  const referenceUrl = readText(metadata, "original_page_url") ?? null
  return {
    referenceId: id,
    src: url ?? null,
    width: metadata?.width ?? null,
    height: metadata?.height ?? null,
    referenceTitle: title,
    referenceUrl,
    referenceHostname: readText(metadata, "image_source") ?? null,
    isBlocked: blockedImageSources.some((pattern) => referenceUrl?.includes(pattern))
  }
}
