import type { MediaPart } from "../../../../office-files/index.ts"

/** A picture of the deck, for whoever makes the address lead to it. */
export interface MediaReference {
  readonly blob: Blob
  readonly href: string
}

export interface PresentationMediaReferences {
  /** The picture's address; none for kinds that a page can't show by one. */
  href(part: MediaPart): string | undefined
  /** The pictures that got their address since the last call. */
  take(): readonly MediaReference[]
}

export const PRESENTATION_MEDIA_HREF_PREFIX = "presentation-media:"

const REFERENCED_IMAGE_TYPES = new Map([
  ["image/png", "image/png"],
  ["image/jpeg", "image/jpeg"],
  ["image/jpg", "image/jpeg"],
  ["image/gif", "image/gif"],
  ["image/bmp", "image/bmp"],
  ["image/webp", "image/webp"],
  ["image/svg+xml", "image/svg+xml"]
])

/** Lets slides name their pictures, so that the same bytes don't stand in each of them. */
export function createPresentationMediaReferences(): PresentationMediaReferences {
  const token = crypto.randomUUID()
  const hrefs = new WeakMap<MediaPart, string>()
  let pending: MediaReference[] = []
  let count = 0
  return {
    href(part) {
      const known = hrefs.get(part)
      if (known) return known
      const type = REFERENCED_IMAGE_TYPES.get(part.contentType)
      if (!type) return undefined
      const href = `${PRESENTATION_MEDIA_HREF_PREFIX}${token}-${++count}`
      hrefs.set(part, href)
      pending.push({ blob: new Blob([part.bytes], { type }), href })
      return href
    },
    take() {
      const taken = pending
      pending = []
      return taken
    }
  }
}
