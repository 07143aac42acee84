import { type KnownNamespaces, requiresOnly, type XmlNode } from "../../../office-files/index.ts"

/** `element` is the alternate content around the choice. */
export function choiceRequirementsSupported(choice: XmlNode, element: XmlNode): boolean {
  return requiresOnly(choice, element, SUPPORTED)
}

/**
 * The namespaces whose elements have readers here. Equations (a14), ink (p14) and newer charts (cx1) have
 * none; their fallback is a picture.
 */
const SUPPORTED: KnownNamespaces = {
  namespaces: new Set([
    "http://schemas.openxmlformats.org/presentationml/2006/main",
    "http://schemas.openxmlformats.org/drawingml/2006/main",
    "http://schemas.openxmlformats.org/drawingml/2006/chart",
    "http://schemas.openxmlformats.org/drawingml/2006/diagram",
    "http://purl.oclc.org/ooxml/presentationml/main",
    "http://purl.oclc.org/ooxml/drawingml/main",
    "http://purl.oclc.org/ooxml/drawingml/chart",
    "http://purl.oclc.org/ooxml/drawingml/diagram",
    "http://schemas.microsoft.com/office/drawing/2016/SVG/main"
  ]),
  prefixes: new Set(["p", "a", "c", "dgm", "asvg"])
}
