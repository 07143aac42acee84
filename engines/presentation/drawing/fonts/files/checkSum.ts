import { readFontTables, viewOf } from "./fontTables.ts"

const HEAD = { checkSumAdjustment: 8, created: 20, modified: 28, end: 36 } as const
const WHOLE_FILE = 0xb1b0afba

/** Of 32-bit words; a last partial one is filled up with zeros. */
export function checkSum(view: DataView, offset: number, length: number): number {
  let sum = 0
  const whole = length & ~3
  for (let at = 0; at < whole; at += 4) sum = (sum + view.getUint32(offset + at)) >>> 0
  for (let at = whole; at < length; at++) {
    sum = (sum + view.getUint8(offset + at) * 2 ** (24 - 8 * (at - whole))) >>> 0
  }
  return sum
}

/**
 * Sets the time of the last change back to that of the creation, with the sums that depend on it. Two files
 * with the same content then have the same bytes, whenever they were written.
 */
export function pinModifiedTime(bytes: Uint8Array): void {
  const view = viewOf(bytes)
  const head = readFontTables(view).get("head")
  if (!head || head.length < HEAD.end) return
  const { offset, length, record } = head
  bytes.copyWithin(offset + HEAD.modified, offset + HEAD.created, offset + HEAD.modified)
  view.setUint32(offset + HEAD.checkSumAdjustment, 0)
  view.setUint32(record + 4, checkSum(view, offset, length))
  const adjustment = WHOLE_FILE - checkSum(view, 0, bytes.length)
  view.setUint32(offset + HEAD.checkSumAdjustment, adjustment >>> 0)
}
