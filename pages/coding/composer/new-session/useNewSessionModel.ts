import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { withChoice, type ComposerConfig } from "../../project-setup/index.ts"
import type { ModelSelection } from "../model-controls/ComposerModelControls.tsx"
import { getModelConfig, resolveSelectedReasoningEffort } from "../model-controls/modelChoice.ts"
import { useListApprovalPolicies } from "../model-controls/sessionConfigReads.ts"

interface NewSessionModelOptions {
  readonly projectId: string
  readonly hostKind: string
  readonly config: ComposerConfig
  readonly onConfigChange: (fields: Partial<ComposerConfig>) => void
}

/** With which model and rights the next session begins. A choice that is not offered here waits. */
export function useNewSessionModel({
  projectId,
  hostKind,
  config,
  onConfigChange
}: NewSessionModelOptions) {
  const { data } = useCodeQuery(({ sessionConfig }) =>
    sessionConfig.listModels.queryOptions({ hostKind, projectId })
  )
  const { data: policies } = useListApprovalPolicies({ hostKind })
  const models = data?.models ?? []
  const selectedModel =
    models.find(({ id }) => id === config.modelId) ??
    models.find(({ id }) => id === data?.activeModelId)
  const selectedReasoningEffort = resolveSelectedReasoningEffort(
    selectedModel,
    config.reasoningEffort,
    config.modelId
  )
  const selection: ModelSelection = {
    models,
    selectedModel,
    selectedReasoningEffort,
    onSelectModel: (modelId, reasoningEffort) => onConfigChange({ modelId, reasoningEffort }),
    onSelectReasoningEffort: (reasoningEffort) =>
      onConfigChange({ modelId: selectedModel?.id, reasoningEffort })
  }
  const place = `${hostKind} ${projectId}`
  const chosenPolicy = policies?.approvalPolicies.find(
    (policy) => policy === config.approvalPolicies?.[place]
  )
  const approvalPolicy = chosenPolicy ?? policies?.activeApprovalPolicy
  return {
    selection,
    policies: policies?.approvalPolicies ?? [],
    approvalPolicy,
    chooseApprovalPolicy: (policy: string) =>
      onConfigChange({ approvalPolicies: withChoice(config.approvalPolicies, place, policy) }),
    /** What the session has to be told. */
    sessionConfig: {
      ...getModelConfig(selectedModel, selectedReasoningEffort, data?.activeModelId),
      ...(chosenPolicy !== undefined &&
        chosenPolicy !== policies?.activeApprovalPolicy && { approvalPolicy: chosenPolicy })
    }
  }
}
