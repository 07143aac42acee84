import { inspectXlsxArchive } from "./inspectXlsxArchive.ts"
import { XlsxRefusalError } from "./XlsxRefusalError.ts"

export interface ArchiveLimits {
  readonly entries: number
  /** Of all entries together, as the archive declares them. */
  readonly unpackedBytes: number
  /** How much may follow the archive's end; nothing when absent. */
  readonly trailingBytes?: number
}

/** Throws an `XlsxRefusalError` for an archive that is damaged or larger than the limits. */
export function checkArchiveLimits(bytes: Uint8Array, limits: ArchiveLimits): void {
  const { entries, uncompressedBytes } = inspectXlsxArchive(bytes, limits)
  if (entries.length > limits.entries) {
    throw new XlsxRefusalError(
      "entry_count_exceeded",
      `The archive has ${entries.length} entries, more than ${limits.entries}.`
    )
  }
  if (uncompressedBytes > limits.unpackedBytes) {
    throw new XlsxRefusalError(
      "unpacked_bytes_exceeded",
      `The archive unpacks to ${uncompressedBytes} bytes, more than ${limits.unpackedBytes}.`
    )
  }
}
