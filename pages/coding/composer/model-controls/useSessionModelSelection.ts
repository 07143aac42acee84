/*
 * Joins the session's model catalogue with the change that is under way, so a pick shows before
 * the service has answered. The answer is written under the catalogue's query key, where the next
 * render finds it. The cache is left alone until then, so a failed change needs no rollback.
 */
import { useMutation } from "@tanstack/react-query"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { codeTrpcKeys, useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { hasReason } from "../../failures/index.ts"
import type { ModelSelection } from "./ComposerModelControls.tsx"
import { resolveSelectedReasoningEffort } from "./modelChoice.ts"
import { useSessionModelCatalogue } from "./sessionConfigReads.ts"

interface OfSession {
  readonly sessionId: string
  readonly hostKind: string
}

/** The model with which a session goes on. What was chosen shows at once. */
export function useSessionModelSelection({ sessionId, hostKind }: OfSession): ModelSelection {
  const t = useTranslations("Code.composer")
  const { data } = useSessionModelCatalogue({ sessionId, hostKind, canChangeModel: true })
  const { mutate, variables, isPending } = useMutation(
    useCodeTRPC().sessionConfig.setModel.mutationOptions({
      // One after the other: the last choice counts, however late the service answers.
      scope: { id: `model of ${sessionId}` },
      // Takes the place of the whole catalogue, its activeModelId included, so no new fetch is
      // needed.
      onSuccess: (catalogue) =>
        void queryClient.setQueryData(
          codeTrpcKeys.sessionConfig.listModels.queryKey({ sessionId, hostKind }),
          catalogue
        ),
      onError: (error) =>
        void toast.error(
          t(hasReason(error, "config_change_refused") ? "config_busy" : "model_failed")
        )
    }),
    queryClient
  )
  const models = data?.models ?? []
  // The variables outlive their mutation, so they count only while it is pending. After a failure
  // the active model of the catalogue shows again.
  const wished = isPending ? variables : undefined
  // A change of effort alone carries no modelId and leaves the active model selected. Undefined
  // until the catalogue is there.
  const selectedModel = models.find(({ id }) => id === (wished?.modelId ?? data?.activeModelId))
  return {
    models,
    selectedModel,
    selectedReasoningEffort: resolveSelectedReasoningEffort(selectedModel, wished?.reasoningEffort),
    onSelectModel: (modelId, reasoningEffort) =>
      mutate({ sessionId, modelId, ...(reasoningEffort !== undefined && { reasoningEffort }) }),
    onSelectReasoningEffort: (reasoningEffort) => mutate({ sessionId, reasoningEffort })
  }
}
