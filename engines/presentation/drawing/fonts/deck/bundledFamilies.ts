import { foldName } from "../names/getMappedFont.ts"
import { PRESENTATION_FONT_FILES } from "./presentationFontFiles.ts"

const families = new Map(PRESENTATION_FONT_FILES.map(({ family }) => [foldName(family), family]))

/** The shipped family of that name. */
export function bundledFontFamily(name: string): string | undefined {
  return families.get(foldName(name))
}

/** Families, and paths of single files, in the order of the manifest. */
export function inManifestOrder(wanted: ReadonlySet<string>): readonly string[] {
  const keys = new Set(PRESENTATION_FONT_FILES.flatMap(({ family, path }) => [family, path]))
  return [...keys].filter((key) => wanted.has(key))
}
