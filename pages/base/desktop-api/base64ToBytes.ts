/** By the browser's own means where it has them. */
export function base64ToBytes(base64: string): Uint8Array<ArrayBuffer> {
  const { fromBase64 } = Uint8Array as {
    readonly fromBase64?: (base64: string) => Uint8Array<ArrayBuffer>
  }
  if (fromBase64) return fromBase64(base64)
  return Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
}
