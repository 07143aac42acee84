import { PageStore, usePageStore } from "../../account-change/index.ts"

export interface ModelCapabilities {
  /** Whether the model reads pictures. */
  readonly vision: boolean
}

export interface CompletionParameters {
  readonly modelName?: string
  readonly capabilities?: ModelCapabilities
  readonly systemPrompt?: string
}

const engineConfig = new PageStore<Readonly<Record<string, unknown>> | null>(null)
const endpoint = new PageStore<string | null>(null)
const parameters = new PageStore<CompletionParameters | null>(null)

/** What runs the model, in place of the service's choice. */
export const useCustomEngineConfigStore = () => ({
  engineConfig: usePageStore(engineConfig),
  setEngineConfig: engineConfig.set
})

/** Where answers come from. */
export const useCustomCompletionEndpoint = () => ({
  endpoint: usePageStore(endpoint),
  setEndpoint: endpoint.set
})

export const useCustomCompletionParameters = () => ({
  parameters: usePageStore(parameters),
  setParameters: parameters.set
})

/** Whether answers may differ from what everybody else gets. */
export function useHasDebugOverrides(): boolean {
  const values = [usePageStore(engineConfig), usePageStore(endpoint), usePageStore(parameters)]
  return values.some((value) => value !== null)
}

/** As a request for an answer carries them. */
export function readCompletionOverrides(): { readonly completionOverrides?: unknown } {
  const values = {
    engineConfig: engineConfig.get(),
    endpoint: endpoint.get(),
    parameters: parameters.get()
  }
  const isAny = Object.values(values).some((value) => value !== null)
  return isAny ? { completionOverrides: values } : {}
}

export function forgetCompletionOverrides(): void {
  engineConfig.set(null)
  endpoint.set(null)
  parameters.set(null)
}

/** What the form holds, such as a name of blanks, in the form that completions take. */
export function toCompletionParameters({
  modelName = "",
  capabilities,
  ...others
}: CompletionParameters): CompletionParameters {
  const name = modelName.trim()
  if (name === "") return others
  return { ...others, modelName: name, capabilities: capabilities ?? { vision: false } }
}
