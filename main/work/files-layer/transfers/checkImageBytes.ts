import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"

export type ImageCheck =
  | { readonly status: "ok"; readonly mediaType: string }
  /** The reason is a sentence for the assistant. */
  | { readonly status: "rejected"; readonly reason: string }

const MAX_ANALYZED_IMAGE_BYTES = 20_000_000

/** What a file of each type begins with. */
const SIGNATURES: readonly (readonly [mediaType: string, prefix: readonly number[]])[] = [
  ["image/png", [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]],
  ["image/jpeg", [0xff, 0xd8, 0xff]],
  ["image/gif", [0x47, 0x49, 0x46, 0x38]]
]
/** A WebP file is a RIFF container, and says in its ninth byte of which form. */
const WEBP_RIFF_PREFIX = [0x52, 0x49, 0x46, 0x46]
const WEBP_FORMAT_PREFIX = [0x57, 0x45, 0x42, 0x50]
const WEBP_FORMAT_OFFSET = 8

/** Whether a model can look at the file, going by its bytes: its name may say anything. */
export function checkImageBytes({
  bytes,
  fileName
}: {
  readonly bytes: Uint8Array
  readonly fileName: string
}): ImageCheck {
  if (bytes.length === 0) return { status: "rejected", reason: `${fileName} is empty.` }
  if (bytes.length > MAX_ANALYZED_IMAGE_BYTES) {
    const sizes = [bytes.length, MAX_ANALYZED_IMAGE_BYTES].map((size) => formatByteSize(size))
    return {
      status: "rejected",
      reason: `${fileName} is ${sizes[0]}, and an image can have at most ${sizes[1]}.`
    }
  }
  const mediaType = detectImageMediaType(bytes)
  return mediaType === null
    ? { status: "rejected", reason: `${fileName} isn't a PNG, JPEG, GIF or WebP image.` }
    : { status: "ok", mediaType }
}

export function detectImageMediaType(bytes: Uint8Array): string | null {
  const known = SIGNATURES.find(([, prefix]) => holdsAt(bytes, 0, prefix))
  if (known) return known[0]
  const isWebp =
    holdsAt(bytes, 0, WEBP_RIFF_PREFIX) && holdsAt(bytes, WEBP_FORMAT_OFFSET, WEBP_FORMAT_PREFIX)
  return isWebp ? "image/webp" : null
}

function holdsAt(bytes: Uint8Array, offset: number, expected: readonly number[]): boolean {
  return expected.every((byte, index) => bytes[offset + index] === byte)
}
