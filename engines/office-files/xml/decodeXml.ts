/** The text of an XML part: UTF-8, or UTF-16 as its first bytes tell. A byte order mark stays. */
export function decodeXml(bytes: Uint8Array): string {
  const [first, second] = bytes
  const isLittleEndian = (first === 0xff && second === 0xfe) || (first === 0x3c && second === 0)
  const isBigEndian = (first === 0xfe && second === 0xff) || (first === 0 && second === 0x3c)
  const encoding = isLittleEndian ? "utf-16le" : isBigEndian ? "utf-16be" : "utf-8"
  return new TextDecoder(encoding, { ignoreBOM: true }).decode(bytes)
}
