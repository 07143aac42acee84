import type { HarnessStep } from "../../steps/index.ts"

/** How connectors are shown in the user's language, by their names. */
export type ConnectorDirectory = ReadonlyMap<
  string,
  { readonly displayName: string; readonly iconUrl?: string | undefined }
>

/** Puts names on the connectors that steps know by their identifiers only. */
export function nameConnectors({
  directory,
  locale,
  steps
}: {
  readonly directory: ConnectorDirectory
  readonly locale: string
  readonly steps: readonly HarnessStep[]
}): readonly HarnessStep[] {
  if (directory.size === 0) return steps
  const named = steps.map((step) => {
    if (step.kind !== "tool_call" || !step.connector || step.connector.displayName) return step
    const known = directory.get(step.connector.name)
    if (!known) return step
    const { displayName, iconUrl } = known
    const connector = { ...step.connector, displayName: { [locale]: displayName }, iconUrl }
    return { ...step, connector }
  })
  return named.some((step, index) => step !== steps[index]) ? named : steps
}
