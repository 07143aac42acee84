import { FONT_MAPPING } from "../names/fontMappings.ts"
import { foldName, getMappedFont } from "../names/getMappedFont.ts"
import { PRESENTATION_FONT_FILES } from "./presentationFontFiles.ts"

const families = new Map(PRESENTATION_FONT_FILES.map(({ family }) => [foldName(family), family]))

/** The shipped family of that name. */
export function bundledFontFamily(name: string): string | undefined {
  return families.get(foldName(name))
}

/** The shipped family in whose letters a font is drawn. */
export const shippedFamilyFor = (font: string): string | undefined =>
  bundledFontFamily(font) ?? bundledFontFamily(getMappedFont(font, FONT_MAPPING) ?? "")

/** Families, and paths of single files, in the order of the manifest. */
export function inManifestOrder(wanted: ReadonlySet<string>): readonly string[] {
  const keys = new Set(PRESENTATION_FONT_FILES.flatMap(({ family, path }) => [family, path]))
  return [...keys].filter((key) => wanted.has(key))
}
