import type { QueryClient, QueryKey } from "@tanstack/react-query"

/** Cached answers of one kind that show the text of a document. */
export interface QueryFamily<Data> {
  /** Begins the keys of all of them. */
  readonly queryKey: QueryKey
  readonly getDocumentPathFromInput: (input: unknown) => string | null
  readonly getDocumentPathFromData: (data: Data) => string | null
  readonly updateContent: (data: Data, content: string) => Data
}

export interface QueryFamilyPlan<Data> {
  readonly queryKeys: readonly QueryKey[]
  readonly updates: readonly {
    readonly queryKey: QueryKey
    readonly previousData: Data
    readonly nextData: Data
  }[]
}

/** What has to change in the page's copies for a document to show another text. */
export function buildQueryFamilyPlan<Data>({
  content,
  documentPath,
  family,
  queryClient
}: {
  readonly content: string
  readonly documentPath: string
  readonly family: QueryFamily<Data>
  readonly queryClient: QueryClient
}): QueryFamilyPlan<Data> {
  if (documentPath === "") return { queryKeys: [], updates: [] }
  const cached = queryClient
    .getQueriesData<Data>({ queryKey: family.queryKey })
    .filter(([queryKey, data]) => {
      const path =
        data === undefined
          ? family.getDocumentPathFromInput(readInput(queryKey))
          : family.getDocumentPathFromData(data)
      return path === documentPath
    })
  return {
    queryKeys: cached.map(([queryKey]) => queryKey),
    updates: cached.flatMap(([queryKey, previousData]) =>
      previousData === undefined
        ? []
        : [{ queryKey, previousData, nextData: family.updateContent(previousData, content) }]
    )
  }
}

/** The second part of a procedure's key holds what it was asked. */
const readInput = ([, details]: QueryKey): unknown =>
  (details as { readonly input?: unknown } | undefined)?.input
