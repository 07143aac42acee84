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
  navigateOrdered,
  numericAttr,
  type OrderedXml,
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
  resolveAllRels,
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
import { parseSlide, parseSlideLayout, parseSlideMaster } from "./parseDrawingParts.ts"
import { parseTheme } from "./parseTheme.ts"
import { PptxReadError, PptxXmlLimitError } from "./PptxReadError.ts"
import type {
  Presentation,
  PptxSourceModel,
  Slide,
  SlideLayout,
  SlideMaster,
  SlideSize
} from "./PptxSourceModel.ts"
import { repairDrawingPartShapeIds } from "./shape-ids/repairDrawingPartShapeIds.ts"
import { shareEqual } from "./shareEqual.ts"
import type { Theme } from "./Theme.ts"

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
    const parts = options.isEditable ? new Map(entries) : null
    const model = readModel(entries)
    if (!parts) return model
    const { contentTypes, relationships } = model.packageGraph
    const packed = { bytes, parts, contentTypes, relationships }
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

interface DeckParts {
  readonly entries: EntryMap
  readonly relationships: readonly RelationshipGroup[]
  readonly diagnostics: SourceDiagnostic[]
  /** Where only some parts are read anew. */
  readonly known?: KnownDeck
}

interface KnownDeck {
  readonly model: PptxSourceModel
  readonly changed: ReadonlySet<PartPath>
}

/**
 * The model of a changed package. Parts that didn't change keep their records, and changed ones share with
 * their former record all that still says the same. Throws when a changed part can't be read any more,
 * or has drawings that share an id.
 */
export function readChangedPptx(
  model: PptxSourceModel,
  packageGraph: PackageGraph
): PptxSourceModel {
  const changed = changedParts(model.packageGraph, packageGraph)
  const entries = new EntryMap(READ_NAMES)
  for (const partPath of changed) {
    const bytes = partBytesAt(packageGraph, partPath)
    if (bytes) entries.set(partPath, bytes)
  }
  const diagnostics: SourceDiagnostic[] = []
  const { relationships, contentTypes } = packageGraph
  repairDrawingPartShapeIds(entries, contentTypes, diagnostics)
  const deck: DeckParts = { entries, relationships, diagnostics, known: { model, changed } }
  const presentation = changed.has(model.presentation.partPath)
    ? shareEqual(model.presentation, readPresentation(deck, contentTypes))
    : model.presentation
  const drawingParts = readDrawingParts(deck, presentation)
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
  const slides = new Map<PartPath, number>()
  for (const entry of getChildArray(getChild(root, "sldIdLst"), "sldId")) {
    const link = links.get(getNamespacedAttr(entry, "id") ?? "")
    const path = link && resolveInternalRelationshipTarget(partPath, link)
    if (path && !slides.has(path)) slides.set(path, numericAttr(entry, "id") ?? 0)
  }
  return { slidePartPaths: [...slides.keys()], slideIds: [...slides.values()] }
}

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

type DrawingParts = Pick<PptxSourceModel, "slides" | "slideLayouts" | "slideMasters" | "themes">

function readDrawingParts(deck: DeckParts, presentation: Presentation): DrawingParts {
  const { relationships } = deck
  const linkOf = (partPath: PartPath, type: string) =>
    resolveSingleRel(relationships, partPath, type)
  const { known } = deck
  const slides = readEach(
    deck,
    known?.model.slides,
    presentation.slidePartPaths,
    "sld",
    (part): Slide => {
      const layoutPartPath = linkOf(part.partPath, RELATIONSHIP_TYPES.slideLayout) ?? ""
      return parseSlide(part.root, part.partPath, layoutPartPath, part.nextId, part.orderedShapes)
    }
  )
  const masterOfLayout = (partPath: PartPath) =>
    linkOf(partPath, RELATIONSHIP_TYPES.slideMaster) ?? ""
  const masterPartPaths = [
    ...resolveAllRels(relationships, presentation.partPath, RELATIONSHIP_TYPES.slideMaster),
    ...slides.map(({ layoutPartPath }) => masterOfLayout(layoutPartPath))
  ]
  const slideMasters = readEach(
    deck,
    known?.model.slideMasters,
    masterPartPaths,
    "sldMaster",
    (part): SlideMaster => {
      const { partPath } = part
      return parseSlideMaster(
        part.root,
        partPath,
        linkOf(partPath, RELATIONSHIP_TYPES.theme),
        resolveAllRels(relationships, partPath, RELATIONSHIP_TYPES.slideLayout),
        part.nextId,
        part.orderedShapes
      )
    }
  )
  const layoutPartPaths = [
    ...slideMasters.flatMap(({ layoutPartPaths }) => layoutPartPaths),
    ...slides.map(({ layoutPartPath }) => layoutPartPath)
  ]
  const slideLayouts = readEach(
    deck,
    known?.model.slideLayouts,
    layoutPartPaths,
    "sldLayout",
    (part): SlideLayout =>
      parseSlideLayout(
        part.root,
        part.partPath,
        masterOfLayout(part.partPath),
        part.nextId,
        part.orderedShapes
      )
  )
  const themePartPaths = slideMasters.map(({ themePartPath }) => themePartPath ?? "")
  const themes = readEach(deck, known?.model.themes, themePartPaths, "theme", (part): Theme =>
    parseTheme(part.root, part.partPath, part.nextId, part.orderedRoot)
  )
  return { slides, slideLayouts, slideMasters, themes }
}

/** Of all slides together. */
const MOST_TEMPLATE_DRAWINGS = 5_000_000

/** Each slide shows what its layout and master draw, so a small file could ask for billions of drawings. */
function checkTemplateDrawings({ slides, slideLayouts, slideMasters }: DrawingParts): void {
  const counts = new Map<PartPath, number>()
  for (const { partPath, shapes } of slideMasters)
    counts.set(partPath, flattenSourceShapeTree(shapes).length)
  for (const { partPath, masterPartPath, shapes } of slideLayouts)
    counts.set(partPath, flattenSourceShapeTree(shapes).length + (counts.get(masterPartPath) ?? 0))
  const total = slides.reduce((sum, slide) => sum + (counts.get(slide.layoutPartPath) ?? 0), 0)
  if (total > MOST_TEMPLATE_DRAWINGS) throw new PptxXmlLimitError()
}

interface ReadablePart extends PartRoot {
  readonly partPath: PartPath
  readonly nextId: () => string
  readonly orderedShapes: OrderedXml | undefined
}

/** Reads each part once. An empty path is a missing link, which is no problem of its own. */
function readEach<Record extends { readonly partPath: PartPath }>(
  { entries, diagnostics, known }: DeckParts,
  former: readonly Record[] = [],
  partPaths: readonly PartPath[],
  root: string,
  read: (part: ReadablePart) => Record
): readonly Record[] {
  const formerOf = new Map(former.map((record) => [record.partPath, record]))
  const records = [...new Set(partPaths)].flatMap((partPath) => {
    const record = formerOf.get(partPath)
    if (record && !known?.changed.has(partPath)) return record
    const part = partPath === "" ? undefined : parsePartRoot(entries, partPath, root, diagnostics)
    if (!part) return []
    const orderedShapes = navigateOrdered(part.orderedRoot, ["cSld", "spTree"])
    const nextId = createSidecarIdFactory(partPath)
    const fresh = read({ ...part, partPath, orderedShapes, nextId })
    // Only a history needs what stands on its own, and it costs a copy.
    return known ? shareEqual(record, fresh) : fresh
  })
  const isSame = records.length === former.length && records.every((one, at) => one === former[at])
  return isSame ? former : records
}

export interface PartRoot {
  readonly root: XmlNode
  /** The root's content in order. */
  readonly orderedRoot: OrderedXml
}

export function parsePartRoot(
  entries: EntryMap,
  partPath: PartPath,
  root: string,
  diagnostics: SourceDiagnostic[]
): PartRoot | undefined {
  const warn = (code: string, message: string): undefined => {
    diagnostics.push({ severity: "warning", code, message, handle: { partPath } })
    return undefined
  }
  const trees = entries.parse(partPath)
  if (!trees)
    return warn("part-missing", `part '${partPath}' referenced by the package graph is missing`)
  const node = getChild(trees.plain, root)
  if (node === undefined)
    return warn(
      "part-root-unexpected",
      `part '${partPath}' does not have the expected <${root}> root`
    )
  return { root: node, orderedRoot: navigateOrdered(trees.ordered, [root]) ?? [] }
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
    if (sourceOfRelationshipPart(partPath) === undefined)
      rawParts.push({ kind: "binary", partPath, contentType, bytes })
    if (isMedia(partPath, contentType)) media.push({ partPath, contentType, bytes })
  }
  return { parts, contentTypes, relationships, rawParts, media }
}

/** A picture whose type nobody declared is still found by its folder. */
function isMedia(partPath: PartPath, contentType: string): boolean {
  return (
    /^(image|audio|video)\/|fontdata$|obfuscatedFont$/.test(contentType) ||
    /(^|\/)(media|fonts)\/[^/]+$/.test(partPath)
  )
}
