import { getAttr } from "./readXml.ts"
import type { XmlNode } from "./XmlElement.ts"

export interface KnownNamespaces {
  readonly namespaces: ReadonlySet<string>
  /** Their usual prefixes, for those that are declared further up. */
  readonly prefixes: ReadonlySet<string>
}

/** Whether a "Choice" of an "AlternateContent" can be read by somebody who knows just these namespaces. */
export function requiresOnly(
  choice: XmlNode,
  alternateContent: XmlNode,
  known: KnownNamespaces
): boolean {
  const prefixes = (getAttr(choice, "Requires") ?? "")
    .split(/\s+/)
    .filter((prefix) => prefix !== "")
  return prefixes.every((prefix) => {
    const namespace =
      getAttr(choice, `xmlns:${prefix}`) ?? getAttr(alternateContent, `xmlns:${prefix}`)
    return namespace === undefined ? known.prefixes.has(prefix) : known.namespaces.has(namespace)
  })
}
