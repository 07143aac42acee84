import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { withChoice, type ComposerConfig } from "../../project-setup/index.ts"
import type { ModelSelection } from "../model-controls/ComposerModelControls.tsx"
import { getModelConfig, resolveSelectedReasoningEffort } from "../model-controls/modelChoice.ts"
import { useListApprovalPolicies } from "../model-controls/sessionConfigReads.ts"

interface NewSessionModelOptions {
  readonly projectId: string
  readonly hostKind: string
  /** In a copy of the project's files, where the agent has other rights than in those. */
  readonly isInWorktree?: boolean
  readonly config: ComposerConfig
  readonly onConfigChange: (fields: Partial<ComposerConfig>) => void
}

/** With which model and rights the next session begins. A choice that is not offered here waits. */
export function useNewSessionModel({
  projectId,
  hostKind,
  isInWorktree = false,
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
  const place = `${isInWorktree ? "worktree" : hostKind} ${projectId}`
  const keptPolicy = config.approvalPolicies?.[place]
  // Before it is known what is offered, the choice holds, too: the usual rights may go further.
  const chosenPolicy = policies
    ? policies.approvalPolicies.find((policy) => policy === keptPolicy)
    : keptPolicy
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
      ...(chosenPolicy !== undefined && { approvalPolicy: chosenPolicy })
    }
  }
}
