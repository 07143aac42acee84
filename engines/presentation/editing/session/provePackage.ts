import { decodeXml, type PackedArchive, parseXml, XmlError } from "../../../office-files/index.ts"

/** Reads again what the archive before has nowhere. Throws for a part that is no XML any more. */
export function provePackage(archive: PackedArchive, before: PackedArchive | undefined): void {
  // Copies of a part are no worse than it was.
  const known = new Set(before?.parts.values())
  for (const [partPath, bytes] of archive.parts) {
    if (known.has(bytes) || !/\.(?:xml|rels)$/.test(partPath)) continue
    try {
      parseXml(decodeXml(bytes))
    } catch (cause) {
      if (!(cause instanceof XmlError)) throw cause
      throw new Error(`part '${partPath}' would not be readable`, { cause })
    }
  }
}
