const utf8 = new TextDecoder()

/** Services send their messages as text, or as the bytes of one. */
export function convertWSMessageEventToText({ data }: { readonly data: unknown }): string {
  if (typeof data === "string") return data
  if (data instanceof ArrayBuffer || ArrayBuffer.isView(data)) return utf8.decode(data)
  if (data instanceof Blob) throw new Error("Blob format is not supported for incoming messages.")
  throw new Error(`Unsupported data format received from WebSocket : ${typeof data}`)
}
