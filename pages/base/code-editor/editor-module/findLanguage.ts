import { nameOfPath } from "#shared/desktop/links/index.ts"
import type { EditorModule } from "./loadEditorModule.ts"

/** The language of a file, by its name or else by how its text begins. */
export function findLanguage(
  { languages }: { readonly languages: Pick<EditorModule["languages"], "getLanguages"> },
  fileName: string,
  firstLine: string
): string {
  const name = nameOfPath(fileName).toLowerCase()
  // Who registers a name last knows it best.
  const known = languages.getLanguages().toReversed()
  const isNamed = (names: readonly string[] = []) =>
    names.some((known) => known.toLowerCase() === name)
  const extensionOf = (extensions: readonly string[] = []) =>
    Math.max(0, ...extensions.filter((end) => name.endsWith(end.toLowerCase())).map(sizeOf))
  let best = { size: 0, id: "plaintext" }
  for (const { id, filenames, extensions } of known) {
    if (isNamed(filenames)) return id
    const size = extensionOf(extensions)
    if (size > best.size) best = { size, id }
  }
  if (best.size > 0) return best.id
  return (
    known.find((language) => language.firstLine && new RegExp(language.firstLine).test(firstLine))
      ?.id ?? best.id
  )
}

const sizeOf = (text: string): number => text.length
