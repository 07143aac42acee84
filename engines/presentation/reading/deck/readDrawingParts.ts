/*
 * Reads the slides, layouts, masters and themes of a deck by following the links between its
 * parts. Slides come first, since they lead to layouts and masters, and the masters lead to the
 * themes. When a former model is known, only changed or new parts are parsed, and unchanged
 * records are handed on as the same objects, on which caches rely. A part that can't be read
 * leaves a warning and is left out of its list.
 */
import {
  type EntryMap,
  getChild,
  navigateOrdered,
  type OrderedXml,
  type PartPath,
  RELATIONSHIP_TYPES,
  type RelationshipGroup,
  resolveAllRels,
  resolveSingleRel,
  type XmlNode
} from "../../../office-files/index.ts"
import { createSidecarIdFactory } from "../origin/rawSidecars.ts"
import type { SourceDiagnostic } from "../origin/SourceDiagnostic.ts"
import type { ShapeNode } from "../shapes/ShapeNode.ts"
import { parseSlide, parseSlideLayout, parseSlideMaster } from "./parseDrawingParts.ts"
import { parseTheme } from "./parseTheme.ts"
import type { Presentation, PptxSourceModel } from "./PptxSourceModel.ts"
import { shareEqual } from "./shareEqual.ts"

export interface DeckParts {
  readonly entries: EntryMap
  readonly relationships: readonly RelationshipGroup[]
  /**
   * The caller's list, which grows while parts are read.
   */
  readonly diagnostics: SourceDiagnostic[]
  /** Where only some parts are read anew. */
  readonly known?: KnownDeck
}

interface KnownDeck {
  readonly model: PptxSourceModel
  /**
   * Parts to be parsed again; the record of a part that isn't named here is reused as it is.
   */
  readonly changed: ReadonlySet<PartPath>
  /** Whether any part leads elsewhere than before. */
  readonly isRelinked: boolean
  readonly outline?: PartOutline
}

/** A changed part in which drawings that are as they were have lost their content, but not their places. */
export interface PartOutline {
  readonly partPath: PartPath
  /**
   * Put in place of the part's own bytes before parsing.
   */
  readonly xml: string
  /** The slots of those drawings. */
  readonly emptied: ReadonlySet<number>
}

export type DrawingParts = Pick<
  PptxSourceModel,
  "slides" | "slideLayouts" | "slideMasters" | "themes"
>

export function readDrawingParts(deck: DeckParts, presentation: Presentation): DrawingParts {
  const { relationships, known } = deck
  // A missing link becomes "", which readEach passes over without a warning.
  const masterOf = (partPath: PartPath) =>
    resolveSingleRel(relationships, partPath, RELATIONSHIP_TYPES.slideMaster) ?? ""
  const slides = readEach(deck, "slides", presentation.slidePartPaths)
  if (known && !known.isRelinked) {
    // All lead where they led before: nearly every edit of a slide.
    const { slideMasters, slideLayouts, themes } = known.model
    // The former paths are passed in their former order, so a list without changed parts comes
    // back as the very same array.
    return {
      slides,
      slideMasters: readEach(deck, "slideMasters", pathsOf(slideMasters)),
      slideLayouts: readEach(deck, "slideLayouts", pathsOf(slideLayouts)),
      themes: readEach(deck, "themes", pathsOf(themes))
    }
  }
  // The presentation's masters come first and keep their order. Those reached only through a
  // slide's layout follow; repeated paths are dropped in readEach.
  const slideMasters = readEach(deck, "slideMasters", [
    ...resolveAllRels(relationships, presentation.partPath, RELATIONSHIP_TYPES.slideMaster),
    ...slides.map(({ layoutPartPath }) => masterOf(layoutPartPath))
  ])
  // Needs the finished masters. Layouts that a slide uses but no master lists are added at the
  // end.
  const slideLayouts = readEach(deck, "slideLayouts", [
    ...slideMasters.flatMap(({ layoutPartPaths }) => layoutPartPaths),
    ...slides.map(({ layoutPartPath }) => layoutPartPath)
  ])
  const themes = readEach(
    deck,
    "themes",
    slideMasters.map(({ themePartPath }) => themePartPath ?? "")
  )
  return { slides, slideLayouts, slideMasters, themes }
}

const pathsOf = (parts: readonly { readonly partPath: PartPath }[]): readonly PartPath[] =>
  parts.map(({ partPath }) => partPath)

interface ReadablePart extends PartRoot {
  readonly partPath: PartPath
  readonly nextId: () => string
  readonly orderedShapes: OrderedXml | undefined
}

/**
 * Ties each kind to its own record type, so a reader can't return a layout where slides are
 * expected.
 */
type Readers = {
  readonly [Kind in keyof DrawingParts]: {
    readonly root: string
    readonly read: (
      part: ReadablePart,
      links: readonly RelationshipGroup[]
    ) => DrawingParts[Kind][number]
  }
}

const readers: Readers = {
  slides: {
    root: "sld",
    read({ root, partPath, nextId, orderedShapes }, links) {
      const layout = resolveSingleRel(links, partPath, RELATIONSHIP_TYPES.slideLayout) ?? ""
      return parseSlide(root, partPath, layout, nextId, orderedShapes)
    }
  },
  slideLayouts: {
    root: "sldLayout",
    read({ root, partPath, nextId, orderedShapes }, links) {
      const master = resolveSingleRel(links, partPath, RELATIONSHIP_TYPES.slideMaster) ?? ""
      return parseSlideLayout(root, partPath, master, nextId, orderedShapes)
    }
  },
  slideMasters: {
    root: "sldMaster",
    read({ root, partPath, nextId, orderedShapes }, links) {
      // Stays undefined when there is no link, as a master's theme path is optional, unlike the
      // paths of layout and master above.
      const theme = resolveSingleRel(links, partPath, RELATIONSHIP_TYPES.theme)
      const layouts = resolveAllRels(links, partPath, RELATIONSHIP_TYPES.slideLayout)
      return parseSlideMaster(root, partPath, theme, layouts, nextId, orderedShapes)
    }
  },
  themes: {
    root: "theme",
    read: ({ root, partPath, nextId, orderedRoot }) =>
      parseTheme(root, partPath, nextId, orderedRoot)
  }
}

/** Reads each part once. An empty path is a missing link, which is no problem of its own. */
function readEach<Kind extends keyof DrawingParts>(
  { entries, diagnostics, known, relationships }: DeckParts,
  kind: Kind,
  partPaths: readonly PartPath[]
): readonly DrawingParts[Kind][number][] {
  type Part = DrawingParts[Kind][number]
  const { root, read } = readers[kind]
  const former: readonly Part[] = known?.model[kind] ?? []
  const readOne = (partPath: PartPath, record: Part | undefined): Part | undefined => {
    const outline = known?.outline?.partPath === partPath ? known.outline : undefined
    // parsePartRoot takes its bytes from the entries, so the outline has to be there before it
    // runs.
    if (outline) entries.set(partPath, new TextEncoder().encode(outline.xml))
    const part = partPath === "" ? undefined : parsePartRoot(entries, partPath, root, diagnostics)
    if (!part) return undefined
    // A theme has no such path and its reader doesn't use the result.
    const orderedShapes = navigateOrdered(part.orderedRoot, ["cSld", "spTree"])
    const nextId = createSidecarIdFactory(partPath)
    const parsed = read({ ...part, partPath, orderedShapes, nextId }, relationships)
    // The emptied drawings are filled in first. Comparing before that would find them different
    // from the former record.
    const fresh = outline ? withKnownDrawings(record, parsed, outline) : parsed
    // Only a history needs what stands on its own, and it costs a copy.
    return known ? shareEqual(record, fresh) : fresh
  }
  // Without a former model everything counts as changed.
  const isChanged = (partPath: PartPath) => !known || known.changed.has(partPath)
  const isSameList =
    former.length === partPaths.length &&
    former.every(({ partPath }, place) => partPath === partPaths[place])
  if (isSameList) {
    // Handing back the array itself, and not a copy, lets whatever is keyed by the list stay
    // valid.
    if (!partPaths.some(isChanged)) return former
    // A changed part that can no longer be read drops out here, and its neighbours move up.
    return former.flatMap((record) =>
      isChanged(record.partPath) ? (readOne(record.partPath, record) ?? []) : [record]
    )
  }
  const formerOf = new Map(former.map((record) => [record.partPath, record]))
  // A set keeps the first place of each path, so [a, b, a] is read as a, b. A path without a
  // former record is read even if it isn't marked as changed.
  return [...new Set(partPaths)].flatMap((partPath) => {
    const record = formerOf.get(partPath)
    return (record && !isChanged(partPath) ? record : readOne(partPath, record)) ?? []
  })
}

/** Those that the outline left out are taken from the former record. */
function withKnownDrawings<Part extends object>(
  former: Part | undefined,
  part: Part,
  { emptied }: PartOutline
): Part {
  // Themes have no shapes, and a new part has no former record; both stay as parsed.
  if (!former || !("shapes" in former) || !("shapes" in part)) return part
  const known = former.shapes as readonly ShapeNode[]
  const read = part.shapes as readonly ShapeNode[]
  // With slot 2 emptied and shapes read at 0, 2 and 3, the result is the new 0, the known shapes
  // of slot 2, and the new 3. The order of drawing is that of the part just read.
  const shapes = read.flatMap((shape) => {
    // Relies on each top-level shape having been given a handle with a slot by the parser.
    const slot = shape.handle!.orderingSlot!
    // An alternate content may hold several.
    return emptied.has(slot) ? known.filter(({ handle }) => handle?.orderingSlot === slot) : shape
  })
  return { ...part, shapes }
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
  // Returns undefined so that a caller can report and give up in one statement.
  const warn = (code: string, message: string): undefined => {
    diagnostics.push({ severity: "warning", code, message, handle: { partPath } })
    return undefined
  }
  const trees = entries.parse(partPath)
  if (!trees)
    return warn("part-missing", `part '${partPath}' referenced by the package graph is missing`)
  const node = getChild(trees.plain, root)
  // An empty root is "" and not undefined, so it passes and is read as a part without content.
  if (node === undefined)
    return warn(
      "part-root-unexpected",
      `part '${partPath}' does not have the expected <${root}> root`
    )
  return { root: node, orderedRoot: navigateOrdered(trees.ordered, [root]) ?? [] }
}
