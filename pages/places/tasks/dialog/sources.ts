/*
 * Reads the libraries and projects that a task can name, and reduces each query to one of four
 * states. Both hooks pass their query through toPickerSource. From its result availableIn makes
 * the list or null that withAvailableSources tells apart.
 */
import { useQuery } from "@tanstack/react-query"
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { PromptSource } from "./prompt/FormPrompt.ts"

/** What can be chosen from, and how far its list is. */
export type PickerSource =
  | { readonly state: "disabled" | "loading" }
  | { readonly state: "error"; readonly retry: () => void }
  | { readonly state: "ready"; readonly data: readonly PromptSource[] }

export interface PickerSourceOptions {
  readonly enabled: boolean
}

/**
 * For one minute a list from the cache is used without asking the service again.
 */
const staleTime = 60_000

/** Those that people have made. */
export function useLibraries({ enabled }: PickerSourceOptions): PickerSource {
  const { library } = procedureUtils
  const read = useQuery(
    library.all.queryOptions({ types: ["user"] }, { enabled, staleTime }),
    queryClient
  )
  // The libraries come wrapped in an object, the projects as a bare list.
  return toPickerSource(enabled, { ...read, data: read.data?.data })
}

export function useProjects({ enabled }: PickerSourceOptions): PickerSource {
  const { project } = procedureUtils
  const read = useQuery(
    project.list.queryOptions({ productType: PRODUCT_TYPES.WORK }, { enabled, staleTime }),
    queryClient
  )
  return toPickerSource(enabled, read)
}

interface Read {
  readonly data: readonly PromptSource[] | undefined
  readonly isError: boolean
  readonly refetch: () => unknown
}

function toPickerSource(enabled: boolean, { data, isError, refetch }: Read): PickerSource {
  // Comes first, because a disabled query can still hold data from the cache.
  if (!enabled) return { state: "disabled" }
  // Comes before the error: when a later fetch fails, the query keeps its older list, and that
  // stays usable.
  if (data) return { state: "ready", data }
  return isError ? { state: "error", retry: () => void refetch() } : { state: "loading" }
}

/** Null while nobody knows what there is. */
export const availableIn = (source: PickerSource): readonly PromptSource[] | null =>
  source.state === "ready" ? source.data : null
