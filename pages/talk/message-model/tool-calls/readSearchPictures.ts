/*
 * Reads the `images` of a search result into pictures with a title, an address and perhaps the
 * page they come from. No list gives undefined, but a list without usable entries gives an empty
 * one.
 */
import { isObject, parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import type { SearchPicture } from "../../steps/index.ts"

/** The pictures that a search has found. They are told as references to pictures are. */
export function readSearchPictures(publicResult: unknown): readonly SearchPicture[] | undefined {
  const { images } = parseToolCallArguments(publicResult)
  if (!Array.isArray(images)) return undefined
  return images.flatMap((image: unknown) => {
    if (!isObject(image)) return []
    const { title, url, metadata } = image
    // Just the address is required; a missing title becomes empty text.
    if (typeof url !== "string" || !url) return []
    const pageUrl = isObject(metadata) ? metadata["original_page_url"] : undefined
    return [
      {
        title: typeof title === "string" ? title : "",
        url,
        pageUrl: typeof pageUrl === "string" ? pageUrl : undefined
      }
    ]
  })
}
