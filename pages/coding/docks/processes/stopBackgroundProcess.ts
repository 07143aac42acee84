/*
 * Sends the request to stop a process, and tells which of these requests are still under way. Both
 * hooks use the mutations of one shared query client, so a component can show a process as
 * stopping without having sent the request itself.
 */
import { useMutation, useMutationState } from "@tanstack/react-query"
import { useMemo } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { codeTrpcKeys, useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** Only processes of this machine can be stopped from here. */
export function useStopBackgroundProcess() {
  const t = useTranslations("Code.session.background_processes")
  return useMutation(
    {
      ...useCodeTRPC().sessions.stopBackgroundProcess.mutationOptions(),
      onError: (error) => {
        logFailure("A background process could not be stopped", { error })
        toast.error(t("stop_failed"))
      }
    },
    queryClient
  )
}

/** The processes that somebody on this page has asked to stop. */
export function useStoppingBackgroundProcessIds(): ReadonlySet<string> {
  // An id leaves the list when its request has succeeded or failed, whatever the process does
  // then.
  const processIds = useMutationState(
    {
      filters: {
        mutationKey: codeTrpcKeys.sessions.stopBackgroundProcess.mutationKey(),
        status: "pending"
      },
      select: ({ state }) => (state.variables as { readonly processId: string }).processId
    },
    queryClient
  )
  return useMemo(() => new Set(processIds), [processIds])
}
