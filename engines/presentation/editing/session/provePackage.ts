import { decodeXml, type PackedArchive, parseXml, XmlError } from "../../../office-files/index.ts"

/** Reads again what differs from the archive before. Throws for a part that is no XML any more. */
export function provePackage(archive: PackedArchive, before: PackedArchive | undefined): void {
  for (const [partPath, bytes] of archive.parts) {
    if (before?.parts.get(partPath) === bytes || !/\.(?:xml|rels)$/.test(partPath)) continue
    try {
      parseXml(decodeXml(bytes))
    } catch (cause) {
      if (!(cause instanceof XmlError)) throw cause
      throw new Error(`part '${partPath}' would not be readable`, { cause })
    }
  }
}
