import type { EditableElement } from "../../office-files/index.ts"

const NAMESPACE = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
const STRICT_NAMESPACE = "http://purl.oclc.org/ooxml/officeDocument/relationships"

/**
 * Names another part by the id of the link to it, in an attribute such as "r:embed". The element stands in its
 * part already: that says how the prefix is called.
 */
export function setLink(element: EditableElement, local: string, relationshipId: string): void {
  const known = element.attributeNames.find((name) => name.endsWith(`:${local}`))
  element.set(known ?? `${linkPrefix(element)}:${local}`, relationshipId)
}

export function isLinkAttribute(element: EditableElement, name: string): boolean {
  const namespace = /^(?!xmlns:)([^:]+):/.exec(name) && element.namespaceOf(name.split(":")[0]!)
  return namespace === NAMESPACE || namespace === STRICT_NAMESPACE
}

/** Parts without any link need not declare it. */
function linkPrefix(element: EditableElement): string {
  let isStrict = false
  for (let one: EditableElement | null = element; one; one = one.parent) {
    for (const name of one.attributeNames) {
      if (!name.startsWith("xmlns:")) continue
      const [prefix, namespace] = [name.slice("xmlns:".length), one.get(name)!]
      const isLinks = namespace === NAMESPACE || namespace === STRICT_NAMESPACE
      if (isLinks && element.namespaceOf(prefix) === namespace) return prefix
      isStrict ||= namespace.startsWith("http://purl.oclc.org/ooxml/")
    }
  }
  element.set("xmlns:r", isStrict ? STRICT_NAMESPACE : NAMESPACE)
  return "r"
}
