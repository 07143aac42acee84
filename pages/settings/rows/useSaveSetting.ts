import { hashKey, useMutation, type QueryKey } from "@tanstack/react-query"
import { toast } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { queryClient } from "../../query/index.ts"

export interface SaveSettingOptions<Value, Change> {
  /** Under which the value is read. */
  readonly queryKey: QueryKey
  readonly save: (change: Change) => Promise<unknown>
  readonly apply: (value: Value, change: Change) => Value
}

/**
 * Saves settings that the service keeps. A change shows at once, and goes back when it cannot be
 * saved. Changes of one value reach the service in their order.
 */
export function useSaveSetting<Value, Change>({
  queryKey,
  save,
  apply
}: SaveSettingOptions<Value, Change>): (change: Change) => void {
  const t = useTranslations("Personalization")
  const mutationKey = ["save", ...queryKey]
  const { mutate } = useMutation(
    {
      mutationKey,
      scope: { id: hashKey(mutationKey) },
      mutationFn: save,
      async onMutate(change: Change) {
        await queryClient.cancelQueries({ queryKey })
        const before = queryClient.getQueryData<Value>(queryKey)
        if (before !== undefined) queryClient.setQueryData(queryKey, apply(before, change))
        return before
      },
      onError(_error, _change, before) {
        queryClient.setQueryData(queryKey, before)
        toast.error(t("saveError"))
      },
      onSettled() {
        // Before a later change has come through, the service would bring back what was there.
        if (queryClient.isMutating({ mutationKey }) === 1) {
          void queryClient.invalidateQueries({ queryKey })
        }
      }
    },
    queryClient
  )
  return mutate
}
