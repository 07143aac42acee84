const FULL_SCALE = 32_767

export interface ChunkStats {
  /** Between 0 and 1, as `peak` is. */
  readonly rms: number
  readonly peak: number
  readonly sampleCount: number
}

/** How loud a piece of sound is, of 16 bits a sample. */
export function computeChunkStats(chunk: Uint8Array): ChunkStats {
  const view = new DataView(chunk.buffer, chunk.byteOffset, chunk.byteLength)
  const sampleCount = Math.floor(chunk.length / 2)
  let [squares, peak] = [0, 0]
  for (let index = 0; index < sampleCount; index++) {
    const sample = view.getInt16(2 * index, true) / FULL_SCALE
    squares += sample * sample
    peak = Math.max(peak, Math.abs(sample))
  }
  return { rms: sampleCount === 0 ? 0 : Math.sqrt(squares / sampleCount), peak, sampleCount }
}
