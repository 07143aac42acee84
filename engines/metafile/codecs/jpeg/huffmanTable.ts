/** Finds the symbol of a code: codes of one length are consecutive, from `mincode` to `maxcode`. */
export interface HuffmanTable {
  /** By length, -1 where there is no code. The last entry ends every search. */
  readonly maxcode: Int32Array
  /** Where the symbols of a length begin in `values`. */
  readonly valptr: Int32Array
  readonly mincode: Int32Array
  readonly values: Uint8Array
}

/** `counts` are the numbers of codes of 1 to 16 bits. */
export function buildHuffman2(counts: ArrayLike<number>, values: Uint8Array): HuffmanTable {
  const maxcode = new Int32Array(18).fill(-1)
  const valptr = new Int32Array(17)
  const mincode = new Int32Array(17)
  let code = 0
  let symbol = 0
  for (let length = 1; length <= 16; length++) {
    const count = counts[length - 1]!
    valptr[length] = symbol
    mincode[length] = code
    if (count > 0) maxcode[length] = code + count - 1
    symbol += count
    code = (code + count) << 1
  }
  return { maxcode, valptr, mincode, values }
}
