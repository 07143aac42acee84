import { useIsMutating, useMutation } from "@tanstack/react-query"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useInvalidateMeetingLists } from "./useInvalidateMeetingLists.ts"

const { importGranolaMeetings } = procedureUtils.meetingNotes
const mutationKey = importGranolaMeetings.mutationKey()

/** Wherever in the page it was begun. */
const useIsGranolaImporting = (): boolean => useIsMutating({ mutationKey }, queryClient) > 0

/** Takes over the notes that somebody has made elsewhere. */
export function useImportMeetings() {
  const t = useTranslations("Meetings.import")
  const isImporting = useIsGranolaImporting()
  const invalidateLists = useInvalidateMeetingLists()
  const { mutate } = useMutation(
    importGranolaMeetings.mutationOptions({
      onSuccess({ importedCount }) {
        invalidateLists()
        toast.success(t("done", { count: importedCount }))
      },
      onError: () => toast.error(t("failed"))
    }),
    queryClient
  )
  return {
    isImporting,
    importMeetings: (): void => {
      // The second click of two comes before the page has drawn the first.
      if (queryClient.isMutating({ mutationKey }) === 0) mutate()
    }
  }
}
