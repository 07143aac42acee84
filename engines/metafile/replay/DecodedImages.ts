import type { DecodedPicture } from "../codecs/DecodedPicture.ts"

/** The pictures of an EMF+ picture that were decoded ahead of its replay, by the number of their object. */
export interface DecodedImages {
  readonly pictures: ReadonlyMap<number, DecodedPicture>
  /** Those of the metafiles inside it, which count their objects anew. */
  readonly nested: ReadonlyMap<number, DecodedImages>
}
