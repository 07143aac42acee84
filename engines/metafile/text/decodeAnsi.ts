const labels: Partial<Record<number, string>> = {
  77: "macintosh",
  128: "shift_jis",
  129: "euc-kr",
  134: "gbk",
  136: "big5",
  161: "windows-1253",
  162: "windows-1254",
  163: "windows-1258",
  177: "windows-1255",
  178: "windows-1256",
  186: "windows-1257",
  204: "windows-1251",
  222: "windows-874",
  238: "windows-1250"
}
const twoByte = new Set(["shift_jis", "euc-kr", "gbk", "big5"])

/** Characters with the number of bytes, or of 16-bit units, that each one took. */
export interface EncodedText {
  readonly characters: readonly string[]
  readonly lengths: readonly number[]
}

/** Reads a string in the character set of the font. */
export function decodeAnsi(bytes: Uint8Array, charSet: number): EncodedText {
  const label = labels[charSet] ?? "windows-1252"
  const decoder = new TextDecoder(label)
  const characters: string[] = []
  const lengths: number[] = []
  for (let i = 0; i < bytes.length;) {
    const length = twoByte.has(label) && isLead(bytes[i]!, label) && i + 1 < bytes.length ? 2 : 1
    characters.push(decoder.decode(bytes.subarray(i, i + length)))
    lengths.push(length)
    i += length
  }
  return { characters, lengths }
}

function isLead(byte: number, label: string): boolean {
  // Half-width letters of Japanese take one byte.
  return byte > 0x80 && !(label === "shift_jis" && byte >= 0xa0 && byte <= 0xdf)
}
