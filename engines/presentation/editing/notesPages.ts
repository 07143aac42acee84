/*
 * Adds a notes page to a slide and, when the deck has no notes master yet, builds that first. Both
 * parts are written as XML strings, and the package graph is handed from call to call, so every
 * step works on what the one before returned. The master comes first because the page links to it.
 * The page leaves its two placeholders without a place of their own, and the master's frames give
 * them one.
 */
import {
  changePartXml,
  decodeXml,
  parseXmlForEditing,
  partBytesAt,
  type PackageGraph,
  type PartPath,
  RELATIONSHIP_TYPES,
  resolveSingleRel
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { type AddedPart, addXmlPart, NAMESPACES, TREE_PROPERTIES } from "./addXmlPart.ts"
import { linkParts } from "./changeDeck.ts"
import { copyPart } from "./copyPart.ts"
import { listNotesMaster } from "./slideList.ts"

/** A page for the notes of a slide, without a text yet. */
export function addNotesPage(source: PptxSourceModel, slidePartPath: PartPath): AddedPart {
  const master = ensureNotesMaster(source)
  const page = addXmlPart(master.graph, "notesSlide", NOTES_PAGE)
  let { graph } = page
  for (const [from, type, to] of [
    [page.partPath, RELATIONSHIP_TYPES.notesMaster, master.partPath],
    [page.partPath, RELATIONSHIP_TYPES.slide, slidePartPath],
    [slidePartPath, RELATIONSHIP_TYPES.notesSlide, page.partPath]
  ] as const) {
    // Page and slide point at each other, so the link is made in both directions. The graph has to
    // be carried through the loop, or only the last link would be in the result.
    graph = linkParts(graph, from, type, to).graph
  }
  return { graph, partPath: page.partPath }
}

/** Without one PowerPoint shows empty pages. */
function ensureNotesMaster({
  packageGraph,
  presentation,
  slideMasters
}: PptxSourceModel): AddedPart {
  const { partPath: deckPath, slideSize } = presentation
  const type = RELATIONSHIP_TYPES.notesMaster
  const known = resolveSingleRel(packageGraph.relationships, deckPath, type)
  // A deck that has a notes master keeps it, and its graph goes back unchanged.
  if (known !== undefined) return { graph: packageGraph, partPath: known }
  const themePartPath = slideMasters[0]?.themePartPath
  // The check comes before a part is added. The first slide master's theme is the one that gets
  // copied.
  if (themePartPath === undefined) throw new Error("the presentation has no theme for its notes")
  const ratio = slideSize ? slideSize.width / slideSize.height : 16 / 9
  const written = notesMaster(notesPageSize(packageGraph, deckPath), ratio)
  const master = addXmlPart(packageGraph, "notesMaster", written)
  // Each master has a theme of its own.
  const theme = copyPart(master.graph, themePartPath)
  const themed = linkParts(theme.graph, master.partPath, RELATIONSHIP_TYPES.theme, theme.partPath)
  // The deck needs both the relationship and an entry in its own XML that names it by this id, so
  // the link is made before the list is changed.
  const { graph, relationshipId } = linkParts(themed.graph, deckPath, type, master.partPath)
  return {
    graph: changePartXml(graph, deckPath, (root) => listNotesMaster(root, relationshipId)),
    partPath: master.partPath
  }
}

interface PageSize {
  readonly width: number
  readonly height: number
}

function notesPageSize(graph: PackageGraph, deckPath: PartPath): PageSize {
  const { root } = parseXmlForEditing(decodeXml(partBytesAt(graph, deckPath)!))
  const size = root.child("notesSz")
  const [width, height] = [Number(size?.get("cx")), Number(size?.get("cy"))]
  // A missing size or attribute becomes NaN, which fails the comparison just as zero does. The
  // page is then 7.5 by 10 inches, at 914,400 units to the inch.
  return width > 0 && height > 0 ? { width, height } : { width: 6_858_000, height: 9_144_000 }
}

const slideImage = (place: string): string =>
  `<p:sp><p:nvSpPr><p:cNvPr id="2" name="Slide Image Placeholder 1"/><p:cNvSpPr><a:spLocks noGrp="1" noRot="1" noChangeAspect="1"/></p:cNvSpPr><p:nvPr><p:ph type="sldImg"/></p:nvPr></p:nvSpPr><p:spPr>${place}</p:spPr></p:sp>`

/** Where the notes stand. */
export const notesBody = (id: number, place = ""): string =>
  `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="Notes Placeholder ${id - 1}"/><p:cNvSpPr><a:spLocks noGrp="1"/></p:cNvSpPr><p:nvPr><p:ph type="body" idx="1"/></p:nvPr></p:nvSpPr><p:spPr>${place}</p:spPr><p:txBody><a:bodyPr/><a:lstStyle/><a:p/></p:txBody></p:sp>`

/**
 * The types `sldImg` and `body` match those in the master. The empty strings leave `spPr` empty,
 * so place and size are inherited from there.
 */
const NOTES_PAGE = `<p:notes ${NAMESPACES}><p:cSld><p:spTree>${TREE_PROPERTIES}${slideImage("")}${notesBody(3)}</p:spTree></p:cSld><p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:notes>`

/** The slide above, its notes below, on white paper. */
function notesMaster({ width, height }: PageSize, slideRatio: number): string {
  const room = { width: width * 0.8, height: height * 0.34 }
  // The slide keeps its ratio within the room. On the usual page a 16:9 slide is bound by the
  // width, 5,486,400 by 3,086,100, while a 4:3 slide is bound by the height, 4,145,280 by
  // 3,108,960.
  const slideWidth = Math.min(room.width, room.height * slideRatio)
  const slide = frame(
    [(width - slideWidth) / 2, height * 0.12, slideWidth, slideWidth / slideRatio],
    `<a:noFill/><a:ln w="12700"><a:solidFill><a:prstClr val="black"/></a:solidFill></a:ln>`
  )
  // The slide ends at 46 % of the height at most (0.12 + 0.34), so notes that begin at 48 % never
  // overlap it.
  const notes = frame([width * 0.1, height * 0.48, room.width, height * 0.4])
  // Tag names count from 1 but indents from 0: `lvl1pPr` has no margin and `lvl9pPr` has
  // 3,657,600. Size 1200 means 12 points.
  const levels = Array.from(
    { length: 9 },
    (_, level) =>
      `<a:lvl${level + 1}pPr marL="${level * 457_200}" algn="l"><a:defRPr sz="1200"><a:solidFill><a:schemeClr val="tx1"/></a:solidFill><a:latin typeface="+mn-lt"/><a:ea typeface="+mn-ea"/><a:cs typeface="+mn-cs"/></a:defRPr></a:lvl${level + 1}pPr>`
  )
  return `<p:notesMaster ${NAMESPACES}><p:cSld><p:bg><p:bgRef idx="1001"><a:schemeClr val="bg1"/></p:bgRef></p:bg><p:spTree>${TREE_PROPERTIES}${slideImage(slide)}${notesBody(3, notes)}</p:spTree></p:cSld><p:clrMap bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2" accent1="accent1" accent2="accent2" accent3="accent3" accent4="accent4" accent5="accent5" accent6="accent6" hlink="hlink" folHlink="folHlink"/><p:notesStyle>${levels.join("")}</p:notesStyle></p:notesMaster>`
}

function frame(box: readonly [number, number, number, number], paint = ""): string {
  // Coordinates in the file are whole numbers, and the shares of the page above can be fractions.
  const [x, y, width, height] = box.map(Math.round)
  return `<a:xfrm><a:off x="${x}" y="${y}"/><a:ext cx="${width}" cy="${height}"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom>${paint}`
}
