import { createFinder } from "../base/createFinder.ts"
import { getAttr, getChild, getChildArray } from "../xml/readXml.ts"
import type { EntryMap } from "./EntryMap.ts"
import type { PartPath, Relationship, RelationshipGroup } from "./PackageGraph.ts"

const LINK = "http://schemas.openxmlformats.org/officeDocument/2006/relationships/"
const STRICT_LINK = "http://purl.oclc.org/ooxml/officeDocument/relationships/"

/** What the links between the parts of a package mean. Strict files have other addresses for the same. */
export const RELATIONSHIP_TYPES = {
  officeDocument: `${LINK}officeDocument`,
  slide: `${LINK}slide`,
  slideLayout: `${LINK}slideLayout`,
  slideMaster: `${LINK}slideMaster`,
  theme: `${LINK}theme`,
  image: `${LINK}image`,
  chart: `${LINK}chart`,
  hyperlink: `${LINK}hyperlink`,
  tableStyles: `${LINK}tableStyles`,
  notesSlide: `${LINK}notesSlide`,
  notesMaster: `${LINK}notesMaster`,
  /** A file within the file, such as the workbook of a chart. */
  package: `${LINK}package`,
  worksheet: `${LINK}worksheet`,
  sharedStrings: `${LINK}sharedStrings`,
  styles: `${LINK}styles`,
  /** What cells refer to by `cm`, such as that their formula fills its neighbours. */
  sheetMetadata: `${LINK}sheetMetadata`,
  drawing: `${LINK}drawing`,
  table: `${LINK}table`,
  pivotTable: `${LINK}pivotTable`,
  /** Notes on cells, and what older programs show of newer comments. */
  comments: `${LINK}comments`,
  /** Answers to notes, which only newer programs know. */
  threadedComments: "http://schemas.microsoft.com/office/2017/10/relationships/threadedComment",
  /** The boxes in which notes are shown. */
  vmlDrawing: `${LINK}vmlDrawing`,
  /** The list of all cells with formulas. */
  calcChain: `${LINK}calcChain`
} as const

/** `type` is one of the usual addresses; a strict file's own one is the same. */
export function isRelationshipOfType(
  { type: written }: Pick<Relationship, "type">,
  type: string
): boolean {
  return (
    written === type ||
    (written.startsWith(STRICT_LINK) && written === strictRelationshipType(type))
  )
}

export const strictRelationshipType = (type: string): string => type.replace(LINK, STRICT_LINK)

/** One group for each relationship part, in the order of the archive. */
export function readRelationships(entries: EntryMap): RelationshipGroup[] {
  const groups: RelationshipGroup[] = []
  for (const partPath of entries.keys()) {
    const sourcePartPath = sourceOfRelationshipPart(partPath)
    if (sourcePartPath === undefined) continue
    const root = getChild(entries.parse(partPath)?.plain, "Relationships")
    const relationships = getChildArray(root, "Relationship").flatMap((node): Relationship[] => {
      const id = getAttr(node, "Id")
      const type = getAttr(node, "Type")
      const target = getAttr(node, "Target")
      if (id === undefined || type === undefined || target === undefined) return []
      const targetMode = getAttr(node, "TargetMode")
      return [
        {
          id,
          type,
          target,
          ...(targetMode === "External" || targetMode === "Internal" ? { targetMode } : {})
        }
      ]
    })
    groups.push({ sourcePartPath, relationships })
  }
  return groups
}

/** "ppt/slides/_rels/slide1.xml.rels" belongs to "ppt/slides/slide1.xml", "_rels/.rels" to the package. */
export function sourceOfRelationshipPart(partPath: PartPath): PartPath | undefined {
  const match = /^(.*\/)?_rels\/([^/]*)\.rels$/.exec(partPath)
  return match ? (match[1] ?? "") + match[2]! : undefined
}

/** The other way round. */
export function relationshipPartOf(sourcePartPath: PartPath): PartPath {
  const slash = sourcePartPath.lastIndexOf("/") + 1
  return `${sourcePartPath.slice(0, slash)}_rels/${sourcePartPath.slice(slash)}.rels`
}

export function relationshipsOf(
  groups: readonly RelationshipGroup[],
  sourcePartPath: PartPath
): readonly Relationship[] {
  return findGroup(groups, sourcePartPath)?.relationships ?? []
}

const findGroup = createFinder<RelationshipGroup>(({ sourcePartPath }) => sourcePartPath)

/** The first part inside the package that the source part links to in this way. */
export function resolveSingleRel(
  groups: readonly RelationshipGroup[],
  sourcePartPath: PartPath,
  type: string
): PartPath | undefined {
  return resolveAllRels(groups, sourcePartPath, type)[0]
}

export function resolveAllRels(
  groups: readonly RelationshipGroup[],
  sourcePartPath: PartPath,
  type: string
): PartPath[] {
  return relationshipsOf(groups, sourcePartPath)
    .filter((relationship) => isRelationshipOfType(relationship, type))
    .flatMap(
      (relationship) => resolveInternalRelationshipTarget(sourcePartPath, relationship) ?? []
    )
}

/** None for what lies outside the package. */
export function resolveInternalRelationshipTarget(
  sourcePartPath: PartPath,
  { target, targetMode }: { readonly target: string; readonly targetMode?: string }
): PartPath | undefined {
  if (targetMode === "External") return undefined
  const path = target.startsWith("/")
    ? target.slice(1)
    : sourcePartPath.slice(0, sourcePartPath.lastIndexOf("/") + 1) + target
  if (!path.startsWith(".") && !path.includes("/.")) return path
  const segments: string[] = []
  for (const segment of path.split("/")) {
    if (segment === "..") segments.pop()
    else if (segment !== ".") segments.push(segment)
  }
  return segments.join("/")
}
