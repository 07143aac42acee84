import { foldName } from "../names/getMappedFont.ts"
import type { ParsedFont } from "../ParsedFont.ts"

/** Which face serves under which name. */
export interface OpentypeSetupState {
  readonly fonts: Map<string, ParsedFont>
  /** Names of families that only a bold or italic face serves, until a regular one comes. */
  readonly standInNames: Set<string>
  /** Names of decks' fonts that a look-alike serves, until the font itself comes. */
  readonly lookAlikeNames: Set<string>
  /** Serves where nothing else does. */
  firstFont: ParsedFont | null
}

/** Deck names by the family that stands in for them. */
type ReverseMapping = ReadonlyMap<string, readonly string[]>

/** A face asks for its family's name, for that of a family without its regular face, or for a style's. */
type Claim = "regular" | "stand-in" | "variant"

export function createOpentypeSetupState(): OpentypeSetupState {
  return {
    fonts: new Map(),
    standInNames: new Set(),
    lookAlikeNames: new Set(),
    firstFont: null
  }
}

/** An explicit name is the face's own, whatever its style. */
export function registerParsedFont(
  font: ParsedFont,
  reverseMap: ReverseMapping,
  state: OpentypeSetupState,
  explicitName?: string
): void {
  state.firstFont ??= font
  if (explicitName) registerFont(explicitName, font, reverseMap, state, "regular")
  const suffix = faceStyleSuffix(font)
  for (const name of collectFontNames(font)) {
    registerFont(name, font, reverseMap, state, suffix ? "stand-in" : "regular")
    if (suffix) registerFont(`${name} ${suffix}`, font, reverseMap, state, "variant")
  }
}

/** Under the name, and under all deck names that its family stands in for. */
export function registerFont(
  name: string,
  font: ParsedFont,
  reverseMap: ReverseMapping,
  state: OpentypeSetupState,
  claim: Claim
): void {
  claimName(name, font, state, claim, true)
  for (const deckName of reverseMap.get(name) ?? []) claimName(deckName, font, state, claim, false)
}

/** The first one keeps a name. But a font that the deck brings along goes before one that only looks like it. */
function claimName(
  name: string,
  font: ParsedFont,
  state: OpentypeSetupState,
  claim: Claim,
  isOwn: boolean
): void {
  const { fonts, standInNames, lookAlikeNames } = state
  const isReleased =
    claim === "regular" && (standInNames.has(name) || (isOwn && lookAlikeNames.has(name)))
  if (fonts.has(name) && !isReleased) return
  fonts.set(name, font)
  if (claim === "stand-in") standInNames.add(name)
  else standInNames.delete(name)
  if (isOwn) lookAlikeNames.delete(name)
  else lookAlikeNames.add(name)
}

const foldedNames = new WeakMap<ParsedFont, ReadonlySet<string>>()

/** Asked for each piece of text. */
export function isNameOf(font: ParsedFont, name: string): boolean {
  let names = foldedNames.get(font)
  if (!names) foldedNames.set(font, (names = new Set(collectFontNames(font).map(foldName))))
  return names.has(foldName(name))
}

/** Family names in all languages, then those of the wider family. */
export function collectFontNames(font: ParsedFont): readonly string[] {
  return [...new Set([...Object.values(font.fontFamily), ...Object.values(font.preferredFamily)])]
}

export function faceStyleSuffix(font: ParsedFont): string {
  const { fsSelection, macStyle } = font
  const isBold = fsSelection === undefined ? macStyle & 1 : fsSelection & 32
  const isItalic = fsSelection === undefined ? macStyle & 2 : fsSelection & 1
  return styleSuffix(isBold !== 0, isItalic !== 0)
}

/** What the name of a styled face has after its family's. */
export function styleSuffix(bold: boolean, italic: boolean): string {
  return [bold && "Bold", italic && "Italic"].filter(Boolean).join(" ")
}
