/*
 * Turns the bytes of a presentation package into a `PptxSourceModel`, and rebuilds that model
 * after an edit. `readPptx` unpacks the archive, and `readModel` then works on one shared
 * `entries` map and one shared `diagnostics` list: shape ids are repaired first, then
 * relationships, the presentation part and the drawing parts are read, and the package graph is
 * taken last. `readChangedPptx` goes a similar way over the changed parts and draws on the former
 * model for the rest.
 */
import {
  type BinaryPart,
  changedParts,
  CONTENT_TYPES_PART,
  type ContentTypeOverride,
  type ContentTypes,
  emuAttr,
  EntryMap,
  getChild,
  getChildArray,
  getNamespacedAttr,
  type MediaPart,
  numericAttr,
  PackageError,
  type PackageGraph,
  type PackagePart,
  partBytesAt,
  type PartPath,
  readArchive,
  readContentTypes,
  readRelationships,
  type Relationship,
  RELATIONSHIP_TYPES,
  type RelationshipGroup,
  relationshipsOf,
  resolveContentType,
  resolveInternalRelationshipTarget,
  resolveSingleRel,
  sourceOfRelationshipPart,
  withoutUndefined,
  type XmlNode,
  XmlSizeError
} from "../../../office-files/index.ts"
import { collectUnknownSidecars, createSidecarIdFactory, listed } from "../origin/rawSidecars.ts"
import type { SourceDiagnostic } from "../origin/SourceDiagnostic.ts"
import { flattenSourceShapeTree } from "../shapes/flattenSourceShapeTree.ts"
import { parseTextStyle } from "../text/parseTextStyle.ts"
import { PptxReadError, PptxXmlLimitError } from "./PptxReadError.ts"
import type { Presentation, PptxSourceModel, SlideSize } from "./PptxSourceModel.ts"
import {
  type DeckParts,
  type DrawingParts,
  type PartOutline,
  parsePartRoot,
  readDrawingParts
} from "./readDrawingParts.ts"
import { repairDrawingPartShapeIds } from "./shape-ids/repairDrawingPartShapeIds.ts"
import { shareEqual } from "./shareEqual.ts"

export interface ReadPptxOptions {
  /** Of all XML parts together, unpacked. */
  readonly maxXmlBytes?: number
  /** Keeps the archive, so that a changed deck can be written. */
  readonly isEditable?: boolean
}

/**
 * Throws a `PptxReadError` for what is no presentation or too damaged to be one, and a `PptxXmlLimitError`
 * for one with too much XML. All other problems stand in the model's `diagnostics`.
 */
export function readPptx(bytes: Uint8Array, options: ReadPptxOptions = {}): PptxSourceModel {
  try {
    const entries = readArchive(bytes, { ...options, xml: READ_NAMES })
    // Copied before `readModel`, since the id repair replaces entries in place. The copy holds the
    // arrays as they came from the archive.
    const parts = options.isEditable ? new Map(entries) : null
    const model = readModel(entries)
    if (!parts) return model
    const { contentTypes, relationships } = model.packageGraph
    const packed = { bytes, parts, contentTypes, relationships }
    // Leads from the repaired bytes of a part back to its bytes in the archive. Comparing the
    // arrays by identity is enough, because a repair sets a new array; a part that was not
    // repaired has no entry.
    const mended = new Map(
      Array.from(parts, ([partPath, written]) => [entries.get(partPath)!, written] as const).filter(
        ([read, written]) => read !== written
      )
    )
    return { ...model, packageGraph: { ...model.packageGraph, packed, mended } }
  } catch (cause) {
    if (cause instanceof XmlSizeError) throw new PptxXmlLimitError({ cause })
    if (cause instanceof PackageError) throw new PptxReadError(cause.message, { cause })
    throw cause
  }
}

const namesOf = (names: string): ReadonlySet<string> => new Set(names.split(" "))

/**
 * The first read and `readChangedPptx` both use these names, so a part is parsed under the same
 * rules each time. Before a reader may rely on the order of children in one of these elements, its
 * name has to leave the lists. All unlisted names are unordered too, but not the reverse:
 * `nvGrpSpPr` is only unordered.
 */
const READ_NAMES = {
  // What readers take from these is found by its name alone.
  unorderedNames: namesOf(
    "Relationships Types nvSpPr nvPicPr nvCxnSpPr nvGrpSpPr nvGraphicFramePr xfrm prstGeom solidFill gradFill pattFill blipFill ln effectLst style bodyPr lstStyle pPr r fld br endParaRPr tblPr tblGrid tcPr txStyles clrScheme fontScheme effectStyleLst lnStyleLst clrMapOvr transition timing extLst"
  ),
  // These stand where no reader asks for the order.
  unlistedNames: namesOf(
    "nvSpPr nvPicPr nvCxnSpPr nvGraphicFramePr xfrm prstGeom style bodyPr lstStyle endParaRPr tblPr tblGrid tcPr ln effectLst clrMapOvr transition timing extLst"
  ),
  hasBareOrder: true
}

function readModel(entries: EntryMap): PptxSourceModel {
  const contentTypes = readContentTypes(entries)
  const diagnostics: SourceDiagnostic[] = []
  // Has to come before the drawing parts are read and the package graph is built: both must see
  // the new ids, or the model and the bytes it carries would disagree.
  repairDrawingPartShapeIds(entries, contentTypes, diagnostics)
  const relationships = readRelationships(entries)
  const deck: DeckParts = { entries, relationships, diagnostics }
  const presentation = readPresentation(deck, contentTypes)
  const drawingParts = readDrawingParts(deck, presentation)
  checkTemplateDrawings(drawingParts)
  return {
    presentation,
    ...drawingParts,
    packageGraph: readPackageGraph(entries, contentTypes, relationships),
    diagnostics
  }
}

/**
 * The model of a changed package. Parts that didn't change keep their records, and changed ones share with
 * their former record all that still says the same. Throws when a changed part can't be read any more,
 * or has drawings that share an id.
 */
export function readChangedPptx(
  model: PptxSourceModel,
  packageGraph: PackageGraph,
  outline?: PartOutline
): PptxSourceModel {
  const changed = changedParts(model.packageGraph, packageGraph)
  const entries = new EntryMap(READ_NAMES)
  for (const partPath of changed) {
    const bytes = partBytesAt(packageGraph, partPath)
    if (bytes) entries.set(partPath, bytes)
  }
  const diagnostics: SourceDiagnostic[] = []
  const { relationships, contentTypes } = packageGraph
  // Serves as a check here: a repair leaves a diagnostic for a changed part, which makes the
  // search below throw. The repaired bytes never reach the model, whose graph is the one passed
  // in.
  repairDrawingPartShapeIds(entries, contentTypes, diagnostics)
  // Compares by identity, so an equal but newly built list also counts as relinked.
  const isRelinked = relationships !== model.packageGraph.relationships
  const known = { model, changed, isRelinked, ...(outline && { outline }) }
  const deck: DeckParts = { entries, relationships, diagnostics, known }
  const presentation = changed.has(model.presentation.partPath)
    ? shareEqual(model.presentation, readPresentation(deck, contentTypes))
    : model.presentation
  const drawingParts = readDrawingParts(deck, presentation)
  // Only parts in `entries` count, so a warning about an unchanged part doesn't reject the edit.
  const problem = diagnostics.find(({ handle }) => entries.has(handle?.partPath ?? ""))
  if (problem) throw new Error(problem.message)
  return { ...model, presentation, ...drawingParts, packageGraph }
}

function readPresentation(deck: DeckParts, { overrides }: ContentTypes): Presentation {
  const partPath = locatePresentationPart(deck.relationships, overrides)
  const part =
    partPath === undefined
      ? undefined
      : parsePartRoot(deck.entries, partPath, "presentation", deck.diagnostics)
  // A part with the wrong root ends here too. A slide can be left out with a warning, but without
  // this part there is no list of slides.
  if (partPath === undefined || !part) throw new PptxReadError("The file holds no presentation.")
  const { root } = part
  const links = new Map(
    relationshipsOf(deck.relationships, partPath).map((relationship) => [
      relationship.id,
      relationship
    ])
  )
  return withoutUndefined({
    partPath,
    slideSize: readSlideSize(root),
    firstSlideNumber: numericAttr(root, "firstSlideNum"),
    ...readSlideList(root, partPath, links),
    defaultTextStyle: parseTextStyle(getChild(root, "defaultTextStyle")),
    handle: { partPath },
    rawSidecars: listed(
      collectUnknownSidecars(root, KNOWN_PRESENTATION_CHILDREN, createSidecarIdFactory(partPath))
    )
  })
}

/** A slide has one place in its deck. A damaged list may name it a thousand times. */
function readSlideList(
  root: XmlNode,
  partPath: PartPath,
  links: ReadonlyMap<string, Relationship>
): Pick<Presentation, "slidePartPaths" | "slideIds"> {
  // A Map keeps the order of first insertion, so `slidePartPaths[i]` and `slideIds[i]` belong to
  // the same slide. Entries for slides A, B, A give A, B, with the id of the first A.
  const slides = new Map<PartPath, number>()
  for (const entry of getChildArray(getChild(root, "sldIdLst"), "sldId")) {
    // An entry has two ids: the namespaced one names the relationship, and the plain one, read
    // below, is the slide's own number. An entry whose link is unknown or external is passed over,
    // and a missing number becomes 0.
    const link = links.get(getNamespacedAttr(entry, "id") ?? "")
    const path = link && resolveInternalRelationshipTarget(partPath, link)
    if (path && !slides.has(path)) slides.set(path, numericAttr(entry, "id") ?? 0)
  }
  return { slidePartPaths: [...slides.keys()], slideIds: [...slides.values()] }
}

/**
 * A child with another name is kept in `rawSidecars`, so a name added here is no longer carried
 * along there.
 */
const KNOWN_PRESENTATION_CHILDREN: ReadonlySet<string> = new Set([
  "sldMasterIdLst",
  "notesMasterIdLst",
  "handoutMasterIdLst",
  "sldIdLst",
  "sldSz",
  "notesSz",
  "defaultTextStyle",
  "extLst"
])

export function locatePresentationPart(
  relationships: readonly RelationshipGroup[],
  overrides: readonly ContentTypeOverride[]
): PartPath | undefined {
  // The root relationship wins. The pattern needs `.main`, so a type ending in
  // `presentationml.template.main+xml` matches, while that of a single slide,
  // `presentationml.slide+xml`, doesn't.
  return (
    resolveSingleRel(relationships, "", RELATIONSHIP_TYPES.officeDocument) ??
    // Templates, shows and decks with macros have types of their own.
    overrides.find(({ contentType }) =>
      /^application\/vnd\.(openxmlformats-officedocument\.presentationml|ms-powerpoint)\.\w+(\.macroEnabled)?\.main\+xml$/.test(
        contentType
      )
    )?.partName
  )
}

export function readSlideSize(root: XmlNode): SlideSize | undefined {
  const size = getChild(root, "sldSz")
  const width = emuAttr(size, "cx")
  const height = emuAttr(size, "cy")
  return width === undefined || height === undefined ? undefined : { width, height }
}

/** Of all slides together. */
const MOST_TEMPLATE_DRAWINGS = 5_000_000

/** Each slide shows what its layout and master draw, so a small file could ask for billions of drawings. */
function checkTemplateDrawings({ slides, slideLayouts, slideMasters }: DrawingParts): void {
  // Masters go first, because each layout adds its master's count to its own. Only numbers are
  // multiplied, no shapes: a layout of 6000 under an empty master, used by 1000 slides, gives
  // 6,000,000 and throws, while exactly 5,000,000 passes.
  const counts = new Map<PartPath, number>()
  for (const { partPath, shapes } of slideMasters)
    counts.set(partPath, flattenSourceShapeTree(shapes).length)
  for (const { partPath, masterPartPath, shapes } of slideLayouts)
    counts.set(partPath, flattenSourceShapeTree(shapes).length + (counts.get(masterPartPath) ?? 0))
  const total = slides.reduce((sum, slide) => sum + (counts.get(slide.layoutPartPath) ?? 0), 0)
  if (total > MOST_TEMPLATE_DRAWINGS) throw new PptxXmlLimitError()
}

function readPackageGraph(
  entries: EntryMap,
  contentTypes: ContentTypes,
  relationships: readonly RelationshipGroup[]
): PackageGraph {
  const parts: PackagePart[] = []
  const rawParts: BinaryPart[] = []
  const media: MediaPart[] = []
  for (const [partPath, bytes] of entries) {
    if (partPath === CONTENT_TYPES_PART) continue
    const { defaults, overrides } = contentTypes
    const contentType = resolveContentType(partPath, defaults, overrides)
    parts.push({ partPath, contentType })
    // Relationship parts are listed in `parts`, but their content travels as `relationships`, so
    // no second copy stands here that could contradict it.
    if (sourceOfRelationshipPart(partPath) === undefined)
      rawParts.push({ kind: "binary", partPath, contentType, bytes })
    if (isMedia(partPath, contentType)) media.push({ partPath, contentType, bytes })
  }
  return { parts, contentTypes, relationships, rawParts, media }
}

/** A picture whose type nobody declared is still found by its folder. */
function isMedia(partPath: PartPath, contentType: string): boolean {
  // Either test is enough. The folder test wants the file directly in `media` or `fonts`:
  // `ppt/media/a.bin` passes by its path, but `ppt/media/x/a.bin` needs a fitting type.
  return (
    /^(image|audio|video)\/|fontdata$|obfuscatedFont$/.test(contentType) ||
    /(^|\/)(media|fonts)\/[^/]+$/.test(partPath)
  )
}
