/*
 * Reads one document by its path and folds the state of the query into a single value, whose kind
 * tells what to show. What the query holds is looked at first, and only without it does the choice
 * fall between a failure and loading.
 */
import { useQuery } from "@tanstack/react-query"
import { useCallback, useMemo } from "react"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useDadiVudTRPC, withPatience } from "../../procedures/index.ts"

/** One document, as it was when somebody last read it. */
export type OpenDocument =
  | { readonly kind: "loading" }
  | { readonly kind: "missing"; readonly reload: () => void }
  | { readonly kind: "failed"; readonly isRetrying: boolean; readonly reload: () => void }
  | {
      readonly kind: "ready"
      readonly body: BotDocumentBody
      readonly version: string
      readonly updatedAt: number | null
      /** Reads it again. */
      readonly reload: () => void
    }

export function useOpenDocument(path: string): OpenDocument {
  const { documents } = useDadiVudTRPC()
  const { data, isError, isRefetching, refetch } = useQuery(
    { ...documents.read.queryOptions({ path }), ...withPatience },
    queryClient
  )
  // The same one throughout: who reads again once there is another version does so once.
  const reload = useCallback((): void => void refetch(), [refetch])
  return useMemo((): OpenDocument => {
    // Data goes before the error: when a later read fails, the query still holds the last answer,
    // so the reader keeps the document instead of losing it to a failure.
    if (data?.kind === "document") {
      const { body, version, updatedAt } = data
      return { kind: "ready", body, version, updatedAt, reload }
    }
    // The server did answer, but with something other than a document, so this is no failure.
    if (data) return { kind: "missing", reload }
    return isError ? { kind: "failed", isRetrying: isRefetching, reload } : { kind: "loading" }
  }, [data, isError, isRefetching, reload])
}
