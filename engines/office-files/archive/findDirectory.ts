import { corruptArchive } from "./corruptArchive.ts"

const END_SIGNATURE = 0x06054b50
const END_SIZE = 22
const LONGEST_COMMENT = 65_535
const LARGE_END_SIGNATURE = 0x06064b50
const LARGE_END_SIZE = 56
const LOCATOR_SIGNATURE = 0x07064b50
const LOCATOR_SIZE = 20

export interface Directory {
  readonly start: number
  /** Where the first record behind the entries begins. */
  readonly end: number
  readonly entryCount: number
}

/**
 * The archive's list of entries. Readers take the last end record that they find, so that one must close the file,
 * but for the few bytes that some servers put behind it: another one could hide in its comment and lead to other
 * entries.
 */
export function findDirectory(view: DataView, trailingBytes: number): Directory {
  const last = view.byteLength - END_SIZE
  for (let at = last; at >= Math.max(0, last - LONGEST_COMMENT - trailingBytes); at--) {
    if (view.getUint32(at, true) !== END_SIGNATURE) continue
    const entryCount = view.getUint16(at + 10, true)
    const isInOnePart = view.getUint16(at + 8, true) === entryCount
    const behind = last - at - view.getUint16(at + 20, true)
    if (!isInOnePart || behind < 0 || behind > trailingBytes) break
    return (
      findLargeDirectory(view, at - LOCATOR_SIZE) ?? {
        start: view.getUint32(at + 16, true),
        end: at,
        entryCount
      }
    )
  }
  throw corruptArchive("XLSX archive has no valid ZIP central directory.")
}

/** Some writers use the form for huge archives, whatever their size. */
function findLargeDirectory(view: DataView, locator: number): Directory | undefined {
  if (locator < 0 || view.getUint32(locator, true) !== LOCATOR_SIGNATURE) return undefined
  const at = Number(view.getBigUint64(locator + 8, true))
  if (at + LARGE_END_SIZE > view.byteLength || view.getUint32(at, true) !== LARGE_END_SIGNATURE) {
    return undefined
  }
  return {
    start: Number(view.getBigUint64(at + 48, true)),
    end: at,
    entryCount: Number(view.getBigUint64(at + 32, true))
  }
}
