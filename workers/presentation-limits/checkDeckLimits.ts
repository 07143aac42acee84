import { type ArchiveLimits, inspectXlsxArchive } from "#engines/office-files/index.ts"
import type { ReadPptxOptions } from "#engines/presentation/index.ts"

const DECK_ARCHIVE_LIMITS: ArchiveLimits = {
  entries: 50_000,
  unpackedBytes: 1_000_000_000,
  trailingBytes: 4096
}
/** Of all XML parts, unpacked. As trees they take ten times as much. */
const MAX_DECK_XML_BYTES = 100_000_000

/** Throws for an archive that is damaged or too large; gives what the deck is to be read with. */
export function checkDeckLimits(bytes: Uint8Array): ReadPptxOptions {
  inspectXlsxArchive(bytes, DECK_ARCHIVE_LIMITS)
  return { maxXmlBytes: MAX_DECK_XML_BYTES }
}
