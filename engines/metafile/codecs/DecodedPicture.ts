/** Pixels of a picture: four bytes a pixel, red, green, blue and straight alpha, top row first. */
export interface DecodedPicture {
  readonly kind?: "rgba"
  readonly data: Uint8Array | Uint8ClampedArray
  readonly width: number
  readonly height: number
}
