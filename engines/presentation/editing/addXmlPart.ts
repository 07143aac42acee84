import {
  addPackagePart,
  isStrictPackage,
  nextNumberedPartPath,
  type PackageGraph,
  type PartPath
} from "../../office-files/index.ts"

export interface AddedPart {
  readonly graph: PackageGraph
  readonly partPath: PartPath
}

/** Of every root that is written anew. */
export const NAMESPACES = `xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships" xmlns:p="http://schemas.openxmlformats.org/presentationml/2006/main"`
/** With which the tree of its drawings begins. */
export const TREE_PROPERTIES = `<p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/>`

/** Numbers the new part among its like. `written` is its root with the usual namespaces; strict decks get theirs. */
export function addXmlPart(
  graph: PackageGraph,
  kind: "slide" | "slideLayout" | "notesSlide" | "notesMaster",
  written: string
): AddedPart {
  const partPath = nextNumberedPartPath(graph, `ppt/${kind}s/${kind}`, ".xml")
  const xml = isStrictPackage(graph)
    ? written.replaceAll(/(?<==")http:\/\/schemas\.openxmlformats\.org\/(\w+)\/2006/g, STRICT)
    : written
  const contentType = `application/vnd.openxmlformats-officedocument.presentationml.${kind}+xml`
  const bytes = new TextEncoder().encode(DECLARATION + xml)
  return { graph: addPackagePart(graph, { partPath, contentType, bytes }), partPath }
}

const DECLARATION = `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n`
const STRICT = "http://purl.oclc.org/ooxml/$1"
