/** 32 bits after FNV-1a: the same text always gives the same number, on every machine. */
export function hashText(text: string): number {
  let value = 0x811c9dc5
  for (let place = 0; place < text.length; place += 1) {
    const unit = text.charCodeAt(place)
    value = Math.imul(value ^ (unit & 0xff), 0x01000193)
    value = Math.imul(value ^ (unit >>> 8), 0x01000193)
  }
  return value >>> 0
}
