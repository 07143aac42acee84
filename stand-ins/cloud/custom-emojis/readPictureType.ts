/**
 * Finds a picture's type by its first bytes, read as latin1 so that each byte is one character to
 * match.
 */
const beginnings = [
  ["image/png", /^\x89PNG\r\n/],
  ["image/gif", /^GIF8[79]a/],
  ["image/webp", /^RIFF[^]{4}WEBP/],
  ["image/jpeg", /^\xff\xd8\xff/]
] as const

/** What a file is, whatever it says. */
export function readPictureType(content: Uint8Array): string | undefined {
  const start = Buffer.from(content.subarray(0, 16)).toString("latin1")
  return beginnings.find(([, beginning]) => beginning.test(start))?.[0]
}
