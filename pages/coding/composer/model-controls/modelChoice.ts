import type { ModelCatalogue } from "#shared/service/code/projects.ts"
import type { NewSession } from "#shared/service/code/sessions.ts"

export type ModelOption = ModelCatalogue["models"][number]

/** Stands for whatever model the agent takes by itself. */
export const DEFAULT_SESSION_CONFIG_MODEL_ID = "default"

/** The effort to show as chosen. One that was chosen for another model does not count. */
export function resolveSelectedReasoningEffort(
  model: ModelOption | undefined,
  storedReasoningEffort?: string,
  storedModelId?: string
): string | undefined {
  if (!model) return undefined
  const isOfModel = storedModelId === undefined || storedModelId === model.id
  const wished = [isOfModel ? storedReasoningEffort : undefined, model.currentReasoningEffort]
  return (
    wished.find((effort) => effort !== undefined && model.reasoningEfforts.includes(effort)) ??
    model.reasoningEfforts[0]
  )
}

type ModelConfig = Pick<NonNullable<NewSession["config"]>, "model" | "reasoningEffort">

/** What a new session has to be told: nothing that it would do anyway. */
export function getModelConfig(
  selectedModel: ModelOption | undefined,
  selectedReasoningEffort: string | undefined,
  activeModelId: string | undefined
): ModelConfig {
  const isActive = selectedModel !== undefined && selectedModel.id === activeModelId
  const model = isActive ? undefined : getModelOverride(selectedModel?.id)
  const isCurrentEffort = selectedReasoningEffort === selectedModel?.currentReasoningEffort
  return {
    ...(model !== undefined && { model }),
    ...(!isCurrentEffort &&
      selectedReasoningEffort !== undefined && { reasoningEffort: selectedReasoningEffort })
  }
}

const getModelOverride = (modelId: string | undefined): string | undefined =>
  modelId === DEFAULT_SESSION_CONFIG_MODEL_ID ? undefined : modelId

/** By the provider's name for a model. A name that stands for several labels says nothing. */
export function modelLabelsFromCatalogue(
  models: readonly Pick<ModelOption, "providerModel" | "label">[]
): ReadonlyMap<string, string> {
  const labels = new Map<string, string>()
  const ambiguous = new Set<string>()
  for (const { providerModel, label } of models) {
    if (providerModel === undefined || ambiguous.has(providerModel)) continue
    const known = labels.get(providerModel)
    if (known === undefined || known === label) labels.set(providerModel, label)
    else {
      ambiguous.add(providerModel)
      labels.delete(providerModel)
    }
  }
  return labels
}
