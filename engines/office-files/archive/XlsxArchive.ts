export interface XlsxArchiveEntry {
  /** The part's name as written. */
  readonly path: string
  /** As the archive declares it; whoever unpacks the entry gets as many bytes or a refusal. */
  readonly uncompressedSize: number
  readonly compressedSize: number
  readonly isDeflated: boolean
  readonly checksum: number
  /** Where the packed bytes begin. */
  readonly start: number
}

/** A package that was checked and not unpacked yet. */
export interface XlsxArchive {
  readonly bytes: Uint8Array
  readonly entries: readonly XlsxArchiveEntry[]
  /** Of all entries together. */
  readonly uncompressedBytes: number
}

export interface ArchiveLimits {
  readonly entries?: number
  /** Of all entries together, as the archive declares them. */
  readonly unpackedBytes?: number
  /** How much may follow the archive's end; nothing when absent. */
  readonly trailingBytes?: number
}

/** The package is sound, but larger than its reader wants to have it. */
export class XlsxArchiveLimitError extends Error {
  override readonly name = "XlsxArchiveLimitError"
  readonly limit: "entries" | "unpackedBytes"

  constructor(limit: "entries" | "unpackedBytes", message: string) {
    super(message)
    this.limit = limit
  }
}
