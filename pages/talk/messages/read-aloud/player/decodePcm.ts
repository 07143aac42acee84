export interface DecodedPcm {
  readonly samples: Float32Array
  /** What is left over for the next bytes. */
  readonly remainder: Uint8Array
}

/** Samples with 16 bits, the lower 8 first, from -1 to 1. */
export function decodePcm(remainder: Uint8Array, bytes: Uint8Array): DecodedPcm {
  const all = new Uint8Array(remainder.length + bytes.length)
  all.set(remainder)
  all.set(bytes, remainder.length)
  const view = new DataView(all.buffer)
  const count = Math.floor(all.length / 2)
  const samples = Float32Array.from(
    { length: count },
    (_, index) => view.getInt16(2 * index, true) / 0x80_00
  )
  return { samples, remainder: all.subarray(2 * count) }
}
