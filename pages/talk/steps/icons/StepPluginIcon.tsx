/*
 * Hands a step's plugin icon to `PluginIcon`, with null for a missing one.
 */
import { PluginIcon } from "../../../parts/plugins/index.ts"
import type { StepPlugin } from "../HarnessStep.ts"

export const StepPluginIcon = ({ plugin }: { readonly plugin: StepPlugin }) => (
  <PluginIcon icon={plugin.icon ?? null} size="fill" />
)
