import { isObject, parseToolCallArguments } from "#shared/records/tool-calls/index.ts"

export interface SearchResult {
  readonly title: string
  readonly url: string
  readonly favicon: string | undefined
}

/** What a search has found; nothing when the result of the call is no list of pages. */
export function readSearchResults(publicResult: unknown): readonly SearchResult[] | undefined {
  const { sources } = parseToolCallArguments(publicResult)
  if (!Array.isArray(sources)) return undefined
  return sources.flatMap((source: unknown) => {
    if (!isObject(source)) return []
    const { title, url, favicon } = source
    if (typeof title !== "string" || typeof url !== "string" || !title || !url) return []
    return [{ title, url, favicon: typeof favicon === "string" ? favicon : undefined }]
  })
}
