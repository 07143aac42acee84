import type { BlockReader, JpegFrame, ScanComponent } from "./JpegFrame.ts"

/** Blocks that a scan holds. */
export function countBlocks(frame: JpegFrame, parts: readonly ScanComponent[]): number {
  const { across, down, sizes } = scanUnits(frame, parts)
  return across * down * sizes.reduce((sum, { h, v }) => sum + h * v, 0)
}

/** Reads the blocks of one scan. What the data does not reach keeps the coefficients that it had. */
export function readScan(
  frame: JpegFrame,
  parts: readonly ScanComponent[],
  reader: BlockReader,
  restartInterval: number
): void {
  const { across, down, sizes } = scanUnits(frame, parts)
  for (let unit = 0; unit < across * down; unit++) {
    if (restartInterval > 0 && unit > 0 && unit % restartInterval === 0) {
      if (!reader.restart()) return
      for (const part of parts) part.previousDc = part.dcContext = 0
    }
    if (reader.isLost) {
      if (restartInterval === 0) return
      continue
    }
    const left = unit % across
    const top = Math.floor(unit / across)
    for (let index = 0; index < parts.length; index++) {
      const part = parts[index]!
      const { h, v } = sizes[index]!
      for (let block = 0; block < h * v && !reader.isLost; block++) {
        const x = left * h + (block % h)
        const y = top * v + Math.floor(block / h)
        reader.readBlock(part, (y * part.component.blocksAcross + x) * 64)
      }
    }
  }
}

/** A scan of several components takes some blocks of each in turn; that of one leaves out all padding. */
function scanUnits({ mcusAcross, mcusDown }: JpegFrame, parts: readonly ScanComponent[]) {
  const [only, second] = parts
  if (only && !second) {
    const { width, height } = only.component
    return { across: Math.ceil(width / 8), down: Math.ceil(height / 8), sizes: [{ h: 1, v: 1 }] }
  }
  return { across: mcusAcross, down: mcusDown, sizes: parts.map(({ component }) => component) }
}
