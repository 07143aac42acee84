/** Far below the number of arguments that a function can take. */
const BASE64_CHUNK_BYTES = 0x8000

/** By the browser's own means where it has them. */
export function bytesToBase64(bytes: Uint8Array): string {
  const { toBase64 } = bytes as { readonly toBase64?: () => string }
  if (toBase64) return toBase64.call(bytes)
  let text = ""
  for (let start = 0; start < bytes.length; start += BASE64_CHUNK_BYTES) {
    text += String.fromCharCode(...bytes.subarray(start, start + BASE64_CHUNK_BYTES))
  }
  return btoa(text)
}
