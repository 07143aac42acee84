import { useMutation, useQuery, type UseMutationOptions } from "@tanstack/react-query"
import type { FeatureMetadata } from "#shared/service/featureMetadata.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"

export interface FeatureMetadataChange {
  readonly feature: string
  /** Only these fields change. */
  readonly data: Record<string, unknown>
}

const all = procedureUtils.featureMetadata.all

/** Changes what a feature remembers of the user. It shows at once. */
export function useUpdateFeatureMetadata({
  onMutate,
  onError,
  onSuccess,
  ...options
}: Pick<
  UseMutationOptions<void, unknown, FeatureMetadataChange, string>,
  "onMutate" | "onError" | "onSuccess" | "scope"
> = {}) {
  const mutationKey = procedureUtils.featureMetadata.update.mutationKey()
  return useMutation<void, unknown, FeatureMetadataChange, string>(
    {
      ...options,
      mutationKey,
      mutationFn: (change) => apiWithoutReact.featureMetadata.update.mutate(change),
      async onMutate(change, context) {
        await queryClient.cancelQueries(all.queryFilter())
        const { feature, data } = change
        queryClient.setQueryData<FeatureMetadata>(
          all.queryKey(),
          (known) => known && { ...known, [feature]: { ...known[feature], ...data } }
        )
        await onMutate?.(change, context)
        return feature
      },
      onError(...failure) {
        void queryClient.invalidateQueries(all.queryFilter())
        return onError?.(...failure)
      },
      onSuccess(...success) {
        // Before a later change has come through, the service would bring back what was there.
        if (queryClient.isMutating({ mutationKey }) === 1) {
          void queryClient.invalidateQueries(all.queryFilter())
        }
        return onSuccess?.(...success)
      }
    },
    queryClient
  )
}

/** What a feature remembers: `data`, once it is no longer `isPending`. */
export const useFeatureMetadata = (feature: string) =>
  useQuery(
    all.queryOptions(undefined, { staleTime: 5 * 60_000, select: (known) => known[feature] ?? {} }),
    queryClient
  )
