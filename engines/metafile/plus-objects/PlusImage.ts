import type { DecodedPicture } from "../codecs/DecodedPicture.ts"

export interface PlusImage {
  readonly kind: "plus-image"
  /** 1 for a bitmap, 2 for a metafile. */
  readonly type: 1 | 2
  /** The whole picture file; empty for a bitmap that has only pixels. */
  readonly data: Uint8Array
  /** The pixels of a bitmap that is no file. */
  readonly picture?: DecodedPicture
  /** Tells images apart that come one after the other under the same id. */
  readonly cacheKey: number
}

export interface PlusImageAttributes {
  readonly kind: "plus-image-attributes"
  readonly wrapMode: number
  readonly clampColor: number
  readonly clamp: boolean
}

/** What a replay keeps of an image it has decoded. */
export type CachedImage = { readonly kind: "bitmap" } & Omit<DecodedPicture, "kind">
