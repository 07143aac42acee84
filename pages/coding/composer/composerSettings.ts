import {
  getComposerFeatureSettings,
  withCodeCommands,
  type ChatInputSettings
} from "../../talk/composer/index.ts"
import type { SlashCommandsSetting } from "./commands.ts"

const hidden = { access: "hidden" } as const

/** What the composer of a coding session offers at its place. */
export function getCodeComposerSettings({
  hostKind,
  commands,
  canUseFileUpload
}: {
  readonly hostKind: string
  readonly commands: SlashCommandsSetting["access"]
  readonly canUseFileUpload: boolean
}): ChatInputSettings {
  const settings = getComposerFeatureSettings({
    canUseConnectors: false,
    canUseConnectorReferences: canUseConnectorReferences(hostKind),
    canUseSkills: true,
    canUseFileUpload
  })
  return withCodeCommands(
    { ...settings, agents: { ...hidden, sources: [] }, knowledge: hidden },
    { access: commands }
  )
}

/** Connectors live in the cloud, out of reach for an agent on this machine. */
export const canUseConnectorReferences = (hostKind: string): boolean => hostKind !== "local"
