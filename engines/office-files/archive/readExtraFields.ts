import { corruptArchive } from "./corruptArchive.ts"

const UNICODE_PATH = 0x7075
const LARGE_SIZES = 1
/** Stands where the real number is among the extra fields. */
const ELSEWHERE = 0xffffffff

const lenientUtf8 = new TextDecoder("utf-8", { ignoreBOM: true })

/**
 * Checks the extra fields of one header and gives its numbers, of which those that are too large for 32 bits stand
 * among the fields, in their order. A second name must be the same as the first, or two readers would find
 * different parts.
 */
export function readExtraFields(
  extra: DataView,
  path: string,
  numbers: readonly number[]
): readonly number[] {
  let known = numbers
  for (let at = 0; at < extra.byteLength;) {
    const end = at + 4 <= extra.byteLength ? at + 4 + extra.getUint16(at + 2, true) : Infinity
    if (end > extra.byteLength) throw corruptArchive("XLSX ZIP entry has a malformed extra field.")
    const id = extra.getUint16(at, true)
    if (id === UNICODE_PATH && unicodePath(extra, at, end) !== path) {
      throw corruptArchive(`XLSX ZIP entry ${path} has a Unicode Path field naming another part.`)
    }
    if (id === LARGE_SIZES) {
      let next = at + 4
      known = numbers.map((number) => {
        if (number !== ELSEWHERE || next + 8 > end) return number
        next += 8
        return Number(extra.getBigUint64(next - 8, true))
      })
    }
    at = end
  }
  return known
}

/** After the head of the record come a version and a checksum. */
function unicodePath(extra: DataView, at: number, end: number): string | undefined {
  const start = at + 9
  if (start > end) return undefined
  return lenientUtf8.decode(new Uint8Array(extra.buffer, extra.byteOffset + start, end - start))
}
