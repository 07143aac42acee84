/*
 * Turns the XML of a relationships part into a list of links, in one synchronous scan that ends at
 * the first fault. Targets stay as written, and `XlsxPackage` resolves them later. Since Ids are
 * unique here, `readXlsxWorkbook` can key its map by them without losing a link.
 */
import { XlsxRefusalError } from "../../office-files/index.ts"
import { scanXmlText } from "../xml/scanXmlText.ts"

export interface PackageRelationship {
  readonly id: string
  /** As written, not resolved. */
  readonly target: string
  readonly targetMode?: string
  readonly type: string
}

const PACKAGE_RELATIONSHIP_NAMESPACES: ReadonlySet<string> = new Set([
  "http://schemas.openxmlformats.org/package/2006/relationships",
  "http://purl.oclc.org/ooxml/package/relationships"
])

/** In the order of the part. A link that could lead to two places refuses the package. */
export function readPackageRelationships(
  xml: string,
  partName: string
): readonly PackageRelationship[] {
  // Looks for a "<" that opens an element: "<R" counts, "<?xml" and "<!--" don't.
  if (!/<[^?!]/.test(xml)) throw malformed(`Package relationships part is empty: ${partName}.`)
  const relationships: PackageRelationship[] = []
  const ids = new Set<string>()
  let root: string | undefined
  scanXmlText(xml, `OOXML package relationships ${partName}`, {
    open(scan) {
      const { localName, namespaceUri, depth } = scan
      if (depth === 1) {
        if (localName !== "Relationships" || !PACKAGE_RELATIONSHIP_NAMESPACES.has(namespaceUri)) {
          throw malformed(`Invalid package relationships root: ${partName}.`)
        }
        root = namespaceUri
      }
      // Links count only as direct children of the root and in its own namespace, so a root of one
      // vocabulary takes no links of the other.
      if (depth !== 2 || localName !== "Relationship" || namespaceUri !== root) return
      const id = scan.attribute("Id")
      const target = scan.attribute("Target")
      const type = scan.attribute("Type")
      const targetMode = scan.attribute("TargetMode")
      // An empty value is refused like a missing one.
      if (!id || !target || !type) {
        throw malformed(`Malformed package relationship in ${partName}.`)
      }
      if (ids.has(id)) {
        throw malformed(`Duplicate package relationship Id in ${partName}: ${id}.`)
      }
      ids.add(id)
      // Without a `TargetMode` the key is left out, not set to undefined.
      relationships.push({ id, target, type, ...(targetMode !== undefined && { targetMode }) })
    }
  })
  return relationships
}

const malformed = (message: string): XlsxRefusalError =>
  new XlsxRefusalError("malformed_source", message)
