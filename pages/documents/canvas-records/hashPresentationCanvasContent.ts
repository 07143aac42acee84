/** Tells two contents apart: their length and 53 bits of a hash. Stored beside decks, so it never changes. */
export function hashPresentationCanvasContent(content: string): string {
  let low = 0xdeadbeef
  let high = 0x41c6ce57
  for (let place = 0; place < content.length; place += 1) {
    const unit = content.charCodeAt(place)
    low = Math.imul(low ^ unit, 0x9e3779b1)
    high = Math.imul(high ^ unit, 0x5f356495)
  }
  low = Math.imul(low ^ (low >>> 16), 0x85ebca6b) ^ Math.imul(high ^ (high >>> 13), 0xc2b2ae35)
  high = Math.imul(high ^ (high >>> 16), 0x85ebca6b) ^ Math.imul(low ^ (low >>> 13), 0xc2b2ae35)
  const hash = (high & 0x1fffff) * 2 ** 32 + (low >>> 0)
  return `${content.length.toString(36)}:${hash.toString(36)}`
}
