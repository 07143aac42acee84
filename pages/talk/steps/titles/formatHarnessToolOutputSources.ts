import type { ToolOutputSource } from "../HarnessStep.ts"

/** Names where the results of tools came from; nothing where there is no name. */
export function formatHarnessToolOutputSources({
  locale,
  sources
}: {
  readonly locale: string
  readonly sources: readonly ToolOutputSource[]
}): string | undefined {
  const [only, second] = sources
  if (!only) return undefined
  if (second) {
    const names = new Set(sources.map(({ connectorDisplayName }) => connectorDisplayName.trim()))
    names.delete("")
    return new Intl.ListFormat(locale, { type: "conjunction" }).format(names) || undefined
  }
  const names = [only.connectorDisplayName, only.toolDisplayName].map((name) => name.trim())
  return names.filter(Boolean).join(" • ") || undefined
}
