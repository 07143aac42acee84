/*
 * Answers requests for images by address, passing a signal that aborts when the request is
 * interrupted.
 */
import { Effect } from "effect"
import { ClipboardImageRpcs } from "#shared/desktop/clipboard-images/rpc.ts"
import { readPublicImage } from "./readPublicImage.ts"

export const clipboardImageRpcs = ClipboardImageRpcs.toLayer({
  "clipboardImages.read": ({ url }) => Effect.promise((signal) => readPublicImage(url, { signal }))
})
