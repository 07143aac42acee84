/** Where and why a part is no XML that can be read. The scanner turns it into a refusal. */
export class XmlSyntaxError extends Error {
  override readonly name = "XmlSyntaxError"
}

const strictUtf8 = new TextDecoder("utf-8", { fatal: true, ignoreBOM: true })

export function decodeUtf8(bytes: Uint8Array, start: number, end: number): string {
  try {
    return strictUtf8.decode(bytes.subarray(start, end))
  } catch (cause) {
    throw new XmlSyntaxError("holds bytes that are no UTF-8", { cause })
  }
}
