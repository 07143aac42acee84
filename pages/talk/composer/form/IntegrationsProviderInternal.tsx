/*
 * Offers the tools that are on, and the functions to switch tools and connectors, through a
 * context to whatever is rendered inside. The form is the only store: both functions write through
 * the composer, and the watched tools then produce a new context value.
 */
import { useMemo, type ReactNode } from "react"
import { useFormContext, useWatch } from "react-hook-form"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { IntegrationsContext } from "../chips/chipContexts.ts"
import type { ChatInputRecord, ChosenItem } from "../input-data/ChatInputRecord.ts"
import { isSettingSuppressed } from "../settings/ChatInputSettings.ts"
import { useChatComposer, useChatInputSurroundings } from "./ChatInputContext.ts"

/** The user has switched connectors on or off. */
export interface IntegrationsChange {
  readonly connectors: readonly ChosenItem[]
  readonly before: readonly ChosenItem[]
}

export interface IntegrationsProviderInternalProps {
  /** Keeps the choice, where the composer's place does so. */
  readonly saveIntegrations?: ((change: IntegrationsChange) => void) | undefined
  readonly children: ReactNode
}

/** The tools and connectors that the composer's form has, and the way for the user to change them. */
export function IntegrationsProviderInternal({
  saveIntegrations,
  children
}: IntegrationsProviderInternalProps) {
  const composer = useChatComposer()
  const { details } = useChatInputSurroundings().settings.tools
  const { control, getValues } = useFormContext<ChatInputRecord>()
  const tools = useWatch({ control, name: "tools" })
  const selection = useMemo(() => {
    // A choice in the form wins, also when it is false. Without one, a tool is on unless its
    // access is suppressed, and a tool that has no details is treated as "hidden".
    const isOn = (tool: string): boolean =>
      tools[tool] ?? !isSettingSuppressed({ access: details[tool] ?? "hidden" })
    return {
      selectedFeatures: Object.keys(details).filter(isOn),
      toggleFeature(feature: string): void {
        const enabled = !isOn(feature)
        track(TrackingEventName.FEATURE_TOGGLED, { feature, enabled })
        // The other choices are copied along. A tool that was on without an entry gets an explicit
        // false, which from then on outweighs its access.
        composer.setValues({ tools: { ...tools, [feature]: enabled } })
      },
      changeIntegrations(connectors: readonly ChosenItem[]): void {
        // Read before the write, or the saved change would name the new connectors twice.
        const before = getValues("connectors")
        composer.setValues({ connectors })
        saveIntegrations?.({ connectors, before })
      }
    }
  }, [composer, details, getValues, saveIntegrations, tools])
  return <IntegrationsContext value={selection}>{children}</IntegrationsContext>
}
