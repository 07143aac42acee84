import { hash } from "node:crypto"
import { NEW_BYTES_PIECE, type NewBytes } from "#shared/desktop/files-layer/ApplyRecords.ts"

/** For the journal: after a cut, bytes of the step are told from what somebody has saved since. */
export function describeNewBytes(bytes: Uint8Array, from = 0): NewBytes {
  const digests: string[] = []
  for (let start = 0; start < bytes.length; start += NEW_BYTES_PIECE) {
    digests.push(digestPiece(bytes.subarray(start, start + NEW_BYTES_PIECE)))
  }
  return { from, digests }
}

/** No one has to be kept from finding another text with the same one. */
export function digestPiece(piece: Uint8Array): string {
  return hash("sha256", piece).slice(0, 16)
}
