import { useMemo } from "react"
import { modelLabelsFromCatalogue } from "./modelChoice.ts"
import { useSessionModelCatalogue } from "./sessionConfigReads.ts"

interface OfSession {
  readonly sessionId: string
  readonly hostKind: string
}

/** What people call the models of a session, by the names under which its costs are told. */
export function useSessionModelLabels(session: OfSession): ReadonlyMap<string, string> {
  const { data } = useSessionModelCatalogue({ ...session, canChangeModel: true })
  return useMemo(() => {
    const models = data?.models ?? []
    return new Map([
      ...modelLabelsFromCatalogue(models),
      ...models.map(({ id, label }) => [id, label] as const)
    ])
  }, [data])
}
