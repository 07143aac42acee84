export interface TextSearch {
  readonly _tag: "Name" | "Content"
  readonly text: string
}
export type FilesSearch = { readonly _tag: "None" } | TextSearch

const none: FilesSearch = { _tag: "None" }

/** A question mark first, also an Arabic one, searches in the files, for the rest as it is typed. All else searches their names. */
export function parseFilesSearch(input: string): FilesSearch {
  if (/^[?؟]/.test(input)) {
    const text = input.slice(1)
    return text.trim() === "" ? none : { _tag: "Content", text }
  }
  const text = input.trim()
  return text === "" ? none : { _tag: "Name", text }
}
