import type { QueryClient, QueryFilters, QueryKey } from "@tanstack/react-query"

/** The procedure that lists the user's API keys. */
export interface ApiKeyProcedures<Input> {
  readonly apiKey: {
    readonly listApiKeys: {
      readonly pathFilter: () => QueryFilters
      readonly queryKey: (input: Input) => QueryKey
    }
  }
}

export interface ApiKeyCacheUtils<Input, Keys> {
  readonly cancel: () => Promise<void>
  readonly getData: (input: Input) => Keys | undefined
  readonly setData: (input: Input, keys: Keys) => void
  readonly invalidate: () => Promise<void>
}

/** The cached lists of API keys, for changes that show before the service has answered. */
export function createApiKeyCacheUtils<Input, Keys>(
  { apiKey: { listApiKeys } }: ApiKeyProcedures<Input>,
  queryClient: QueryClient
): ApiKeyCacheUtils<Input, Keys> {
  return {
    cancel: () => queryClient.cancelQueries(listApiKeys.pathFilter()),
    getData: (input) => queryClient.getQueryData(listApiKeys.queryKey(input)),
    setData: (input, keys) => void queryClient.setQueryData(listApiKeys.queryKey(input), keys),
    invalidate: () => queryClient.invalidateQueries(listApiKeys.pathFilter())
  }
}
