import { isRecord } from "#shared/helpers/json-schema/index.ts"

/** What came of a tool that has no form of its own. */
interface WorkflowToolResult {
  readonly status: string
  readonly value?: unknown
  readonly error?: unknown
}

interface WorkflowSearchResult {
  readonly title: string
  readonly url: string
  readonly favicon?: string | null
}

/** Nothing while the tool has none. */
export function getGenericToolPublicResult({ status, value, error }: WorkflowToolResult): unknown {
  if (status === "failed") return error
  return status === "success" ? value : undefined
}

/** The pages that a search has found. Nothing when the result is no list of them. */
export function getWebSearchResults({
  status,
  value
}: WorkflowToolResult): readonly WorkflowSearchResult[] | undefined {
  const results = status === "success" && isRecord(value) ? value["results"] : undefined
  if (!Array.isArray(results)) return undefined
  return results.flatMap((entry: unknown) => {
    if (!isRecord(entry)) return []
    const { title, url, favicon } = entry
    if (typeof title !== "string" || typeof url !== "string") return []
    const hasFavicon = favicon === null || typeof favicon === "string"
    return [{ title, url, ...(hasFavicon && { favicon }) }]
  })
}
