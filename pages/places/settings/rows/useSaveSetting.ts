import { useMutation, type QueryKey } from "@tanstack/react-query"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { queryClient, showChangesAtOnce } from "../../../service/query/index.ts"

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
  const { mutate } = useMutation(
    {
      ...showChangesAtOnce<Value, Change>({
        mutationKey: ["save", ...queryKey],
        queryKey,
        apply,
        onRefused: () => void toast.error(t("saveError"))
      }),
      mutationFn: save
    },
    queryClient
  )
  return mutate
}
