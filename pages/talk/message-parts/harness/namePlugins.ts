/*
 * Fills in display names and icons of plugins from a directory, and leaves steps alone that
 * already have a name or whose plugin is unknown.
 */
import type { PluginDirectory } from "../../../parts/plugins/index.ts"
import type { HarnessStep, StepPlugin } from "../../steps/index.ts"

/** Puts names on the plugins that steps know by their identifiers only. */
export function namePlugins({
  directory,
  steps
}: {
  readonly directory: PluginDirectory
  readonly steps: readonly HarnessStep[]
}): readonly HarnessStep[] {
  if (directory.size === 0) return steps
  const named = steps.map((step) => {
    if (step.kind !== "inspect_skill" && step.kind !== "tool_call") return step
    const plugin = step.plugin && !step.plugin.displayName && name(step.plugin, directory)
    return plugin ? { ...step, plugin } : step
  })
  // The given array comes back when no step was replaced, so its identity changes only with its
  // content.
  return named.some((step, index) => step !== steps[index]) ? named : steps
}

function name({ name }: StepPlugin, directory: PluginDirectory): StepPlugin | undefined {
  const known = directory.get(name)
  if (!known) return undefined
  const { displayName, icon } = known
  // Built anew from these fields only; without an icon the key is absent.
  return { name, displayName, ...(icon && { icon }) }
}
