import type { EditorModule } from "./loadEditorModule.ts"

const fallbackLanguages = ["jsx", "tsx"]

/** The component takes these for plain scripts, whose grammars trip over elements. */
export function registerFallbackLanguages({
  languages
}: {
  readonly languages: Pick<EditorModule["languages"], "getLanguages" | "register">
}): void {
  const known = new Set(languages.getLanguages().map(({ id }) => id))
  for (const id of fallbackLanguages) {
    if (!known.has(id)) languages.register({ id, extensions: [`.${id}`] })
  }
}
