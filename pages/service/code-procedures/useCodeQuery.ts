import {
  skipToken,
  useQuery,
  type InferDataFromTag,
  type QueryKey,
  type UseQueryOptions,
  type UseQueryResult
} from "@tanstack/react-query"
import { queryClient } from "../query/index.ts"
import { useOptionalCodeTRPC, type CodeProcedures } from "./useCodeTRPC.ts"

/** Stands for the keys of procedures where the page has no way to them. Nothing is kept under it. */
export const UNREACHABLE_KEY = ["code-procedures"]

const unreachable = { queryKey: UNREACHABLE_KEY, queryFn: skipToken }

export interface CodeQueryOptions<Data> {
  readonly isEnabled?: boolean | undefined
  readonly staleTime?: number | undefined
  /** How long an answer is kept that nobody shows, in milliseconds. */
  readonly gcTime?: number | undefined
  /** How long until the next read, in milliseconds. Null for no other one. */
  readonly getNextReadMs?: ((data: Data) => number | null) | undefined
}

/** Stays pending where the page has no way to the code service. */
export function useCodeQuery<Key extends QueryKey, Data = InferDataFromTag<unknown, Key>>(
  read: (procedures: CodeProcedures) => { readonly queryKey: Key },
  { isEnabled = true, staleTime, gcTime, getNextReadMs }: CodeQueryOptions<Data> = {}
): UseQueryResult<Data> {
  const procedures = useOptionalCodeTRPC()
  const options = {
    ...(procedures ? read(procedures) : unreachable),
    ...(staleTime !== undefined && { staleTime }),
    ...(gcTime !== undefined && { gcTime }),
    enabled: isEnabled,
    refetchInterval: ({ state }: { readonly state: { readonly data?: Data | undefined } }) =>
      (state.data !== undefined && getNextReadMs?.(state.data)) || false
  }
  return useQuery(options as UseQueryOptions<Data>, queryClient)
}
