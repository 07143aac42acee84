/*
 * Builds the lines of a long listing, with a total in front when asked for. Sizes become text
 * before any line is put together, since the longest of them sets the width of the column. Names
 * come ready for output and are matched to files by index, so both arrays need the same order.
 */
import { formatMode } from "../formatMode.ts"
import type { ListedFile } from "./createListCommand.ts"

const BLOCK_BYTES = 4096
/** Older ones show their year. */
const RECENT_MS = 182 * 86_400_000

/** As `ls -l` writes them. Nobody knows whose the files are, so all belong to "user". */
export function formatLongLines(
  files: readonly ListedFile[],
  names: readonly string[],
  { isForPeople, hasTotal }: { readonly isForPeople: boolean; readonly hasTotal: boolean }
): readonly string[] {
  const sizes = files.map(({ stat: { size } }) => (isForPeople ? shorten(size) : String(size)))
  const width = sizes.reduce((longest, { length }) => Math.max(longest, length), 0)
  const lines = files.map(({ stat, linkTarget }, index) => {
    const size = (sizes[index] ?? "").padStart(width)
    const arrow = linkTarget === null ? "" : ` -> ${linkTarget}`
    return `${formatMode(stat.mode, stat)} 1 user user ${size} ${formatTime(stat.mtime)} ${names[index]}${arrow}`
  })
  // Each size is rounded up to whole blocks: files of 1 and 4097 bytes take 1 + 2 blocks, a total
  // of 12.
  const blocks = files.reduce((sum, { stat }) => sum + Math.ceil(stat.size / BLOCK_BYTES), 0)
  const total = (blocks * BLOCK_BYTES) / 1024
  return hasTotal ? [`total ${isForPeople ? shorten(total * 1024) : total}`, ...lines] : lines
}

function shorten(bytes: number): string {
  // The 1 stands in for an empty file, whose logarithm would be -Infinity.
  const step = Math.min(4, Math.floor(Math.log2(Math.max(bytes, 1)) / 10))
  if (step === 0) return String(bytes)
  const value = bytes / 1024 ** step
  // Rounded up, never down: 1025 bytes give "1.1K".
  const text = value < 10 ? (Math.ceil(value * 10) / 10).toFixed(1) : String(Math.ceil(value))
  return `${text}${"BKMGT"[step]}`
}

/** In UTC, as all times of this shell. */
function formatTime(time: Date): string {
  const [, day = "", month = "", year = "", clock = ""] = time.toUTCString().split(" ")
  const isRecent = Math.abs(Date.now() - time.getTime()) < RECENT_MS
  // The blank makes a year as wide as "14:07".
  const end = isRecent ? clock.slice(0, 5) : ` ${year}`
  return `${month} ${String(Number(day)).padStart(2)} ${end}`
}
