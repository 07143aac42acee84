import { type KnownNamespaces, requiresOnly, type XmlNode } from "../../../office-files/index.ts"

/** "p14" gives timings exact lengths and bounces; without them they read like the older ones. */
const UNDERSTOOD: KnownNamespaces = {
  namespaces: new Set([
    "http://schemas.openxmlformats.org/presentationml/2006/main",
    "http://purl.oclc.org/ooxml/presentationml/main",
    "http://schemas.microsoft.com/office/powerpoint/2010/main"
  ]),
  prefixes: new Set(["p", "p14"])
}

/** Whether the animations or the transition in a "Choice" can be read; one without requirements can. */
export function requiresOnlyUnderstood(choice: XmlNode, alternateContent: XmlNode): boolean {
  return requiresOnly(choice, alternateContent, UNDERSTOOD)
}
