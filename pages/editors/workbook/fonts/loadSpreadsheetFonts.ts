/*
 * Adds font faces to the page under the family names that workbooks use, so that text keeps its
 * width on machines without those fonts. Calibri is loaded whether or not there is a workbook.
 * Further families are gathered from cell styles and text boxes, filtered, and given Arial's faces
 * if a measurement finds them missing. Loads are remembered for the whole page in `calibriLoad`
 * and `fallbackLoads`, so later workbooks reuse them.
 */
import type { IWorkbookData } from "@univerjs/core"
import type { SpreadsheetTextBox } from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { FACE_VARIANTS, PRESENTATION_FONT_ASSETS } from "../../slides-presenter/index.ts"

interface FontFaceSource {
  readonly assetName: string
  readonly descriptors: FontFaceDescriptors
  /** Of the installed face, which is taken first. */
  readonly localName: string
}

const fourFaces = (family: string, installed: string): readonly FontFaceSource[] =>
  FACE_VARIANTS.map(({ suffix, weight, style }) => ({
    assetName: family + suffix,
    descriptors: { weight, style },
    localName: installed + suffix
  }))

/** The usual font of workbooks, and what is as wide. */
const CALIBRI_FACES = fourFaces("Carlito", "Calibri")
const ARIAL_FACES = fourFaces("Liberation Sans", "Arial")

const MAX_FALLBACK_FONT_FAMILIES = 24
/**
 * At most 64 characters, the first a letter or digit. Quotes and commas can't pass, so a name can
 * stand between quotes in the canvas font string, and a list such as "Foo, Bar" drops out.
 */
const FONT_FAMILY_NAME = /^[\p{L}\p{N}][\p{L}\p{N} ._-]{0,63}$/u
/** Calibri has faces of its own; the others mean whatever the page has. */
const EXCLUDED_FONT_FAMILIES: ReadonlySet<string> = new Set([
  "calibri",
  "serif",
  "sans-serif",
  "monospace",
  "cursive",
  "fantasy",
  "system-ui",
  "inherit",
  "initial",
  "unset",
  "default"
])

let calibriLoad: Promise<void> | null = null
const fallbackLoads = new Map<string, Promise<void>>()

/** The grid measures and draws with the fonts that the page has, so they come first. Text boxes have theirs. */
export async function loadSpreadsheetFonts(
  workbook?: IWorkbookData,
  textBoxes: readonly SpreadsheetTextBox[] = []
): Promise<void> {
  if (!canAddFonts()) return
  // The promise is stored before anything has loaded, so calls made meanwhile wait for the same
  // one. After a failure the callers get the error, and the next call starts afresh.
  calibriLoad ??= loadCalibriFaces().catch((error: unknown) => {
    calibriLoad = null
    throw error
  })
  await Promise.all([
    calibriLoad,
    workbook && loadArialFallbackFaces(spreadsheetFallbackFontFamilies(workbook, textBoxes))
  ])
}

const canAddFonts = (): boolean =>
  typeof FontFace === "function" &&
  typeof document !== "undefined" &&
  typeof document.fonts?.add === "function"

const loadCalibriFaces = (): Promise<void> => loadFaces("Calibri", CALIBRI_FACES)

/**
 * The browser tries the installed face before the shipped file. No face is added until all have
 * loaded, so a failure can't leave a family with its regular face but without its bold one.
 */
async function loadFaces(family: string, sources: readonly FontFaceSource[]): Promise<void> {
  const faces = sources.map(({ assetName, descriptors, localName }) => {
    const asset = PRESENTATION_FONT_ASSETS.find(({ name }) => name === assetName)
    if (!asset) throw new Error(`Spreadsheet font asset is missing: ${assetName}.`)
    return new FontFace(family, `local("${localName}"), url("${asset.url}")`, descriptors)
  })
  for (const face of await Promise.all(faces.map((face) => face.load()))) document.fonts.add(face)
}

/** The families that a workbook names, in the order in which they come. */
export function spreadsheetFallbackFontFamilies(
  workbook: IWorkbookData,
  textBoxes: readonly SpreadsheetTextBox[] = []
): readonly string[] {
  const families = new Set<string>()
  for (const name of namedFamilies(workbook, textBoxes)) {
    const family = name?.trim()
    if (!family || !FONT_FAMILY_NAME.test(family)) continue
    if (EXCLUDED_FONT_FAMILIES.has(family.toLowerCase())) continue
    families.add(family)
    // Only distinct names that passed the filters count towards the limit. Stopping here also ends
    // the generators, so the remaining cells of a large workbook aren't walked.
    if (families.size === MAX_FALLBACK_FONT_FAMILIES) break
  }
  return [...families]
}

function* namedFamilies(
  workbook: IWorkbookData,
  textBoxes: readonly SpreadsheetTextBox[]
): Generator<string | null | undefined> {
  for (const style of stylesOf(workbook)) {
    // A cell may hold the key of a shared style instead of a style. Such keys are skipped without
    // loss, as `stylesOf` yields the shared styles themselves first.
    if (isRecord(style)) yield (style as { readonly ff?: string | null }).ff
  }
  for (const { paragraphs } of textBoxes) {
    for (const { runs } of paragraphs) for (const { style } of runs) yield style.fontFamily
  }
}

function* stylesOf({ styles, sheets }: IWorkbookData): Generator {
  yield* Object.values(styles)
  for (const { cellData } of Object.values(sheets)) {
    for (const row of Object.values(cellData ?? {})) {
      for (const cell of Object.values(row ?? {}))
        yield (cell as { readonly s?: unknown } | null)?.s
    }
  }
}

const loadArialFallbackFaces = async (families: readonly string[]): Promise<void> => {
  await Promise.all(families.map(loadArialFallbackFace))
}

/** Draws a family that this machine lacks as Arial. */
function loadArialFallbackFace(family: string): Promise<void> {
  const known = fallbackLoads.get(family)
  if (known) return known
  const load = isFontFamilyInstalled(family) ? Promise.resolve() : loadFaces(family, ARIAL_FACES)
  // The handler can't run before the promise is in the map below, so a failed load does find its
  // entry to delete. Installed families are remembered too, and measured only once.
  const remembered = load.catch((error: unknown) => {
    fallbackLoads.delete(family)
    throw error
  })
  fallbackLoads.set(family, remembered)
  return remembered
}

const SAMPLE = "mmmmmmmmmmlli10"

/** A missing family is as wide as what stands behind it. */
function isFontFamilyInstalled(family: string): boolean {
  // Two generic families are tried because a font may happen to be as wide as one of them: if the
  // page's monospace font is the one asked for, only the comparison with serif shows a difference.
  // Without a canvas context the family counts as installed, and no fallback is loaded.
  const context = document.createElement("canvas").getContext("2d")
  if (!context) return true
  const widthIn = (font: string): number => {
    context.font = `72px ${font}`
    return context.measureText(SAMPLE).width
  }
  return ["monospace", "serif"].some(
    (generic) => widthIn(generic) !== widthIn(`"${family}", ${generic}`)
  )
}
