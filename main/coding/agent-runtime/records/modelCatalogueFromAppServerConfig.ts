/*
 * Turns the runtime's model settings into the catalogue that pages choose from. The alias serves
 * as id, and a label carries it only where several models share a display name.
 */
import type { AppServerModel, AppServerRuntime } from "#shared/desktop/agent-runtime/settings.ts"
import type { ModelCatalogue } from "#shared/service/code/projects.ts"

/** The models to choose from. Those of one name are told apart by their alias. */
export function modelCatalogueFromAppServerConfig({
  activeModel,
  models,
  validationWarnings
}: Pick<
  AppServerRuntime["config"],
  "activeModel" | "models" | "validationWarnings"
>): ModelCatalogue {
  const names = models.map(({ displayName }) => displayName)
  // `indexOf` gives the first place of a name, so only repeats pass: of Swift, Deep, Swift the set
  // holds Swift, and then both Swift models get their alias.
  const shared = new Set(names.filter((name, index) => names.indexOf(name) !== index))
  return {
    activeModelId: activeModel.alias,
    configWarnings: validationWarnings,
    models: models.map((model) => {
      const { alias, displayName } = model
      return modelOption(model, shared.has(displayName) ? `${displayName} (${alias})` : displayName)
    })
  }
}

function modelOption(
  { alias, providerModel, thinking_levels, currentReasoningEffort }: AppServerModel,
  label: string
): ModelCatalogue["models"][number] {
  // An undefined `providerModel` or an empty effort leaves its key out.
  return {
    id: alias,
    label,
    ...(providerModel !== undefined && { providerModel }),
    reasoningEfforts: thinking_levels,
    ...(currentReasoningEffort && { currentReasoningEffort })
  }
}
