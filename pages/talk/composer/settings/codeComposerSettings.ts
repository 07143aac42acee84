/*
 * Builds the settings of the code composer from what its surface can do. The base is the chat
 * composer's settings with modes, file upload and connectors hidden; getComposerFeatureSettings
 * opens parts of it by flag, and withCodeCommands adds the commands to the result. Both make new
 * objects instead of changing the shared constants.
 */
import {
  CHAT_INPUT_SETTINGS,
  isSettingHidden,
  type ChatInputSettings,
  type Setting
} from "./ChatInputSettings.ts"

/** What the surface of the code composer can do here. */
export interface ComposerFeatures {
  readonly canUseConnectors: boolean
  /** The text can name connectors without switching them on. */
  readonly canUseConnectorReferences: boolean
  readonly canUseSkills: boolean
  readonly canUseFileUpload: boolean
  readonly kivetMentions?: unknown
  readonly hostSkills?: unknown
  readonly hostPlugins?: unknown
}

const hidden: Setting = { access: "hidden" }

const shownIf = (isShown: boolean): Setting => ({ access: isShown ? "write" : "hidden" })

/** Of the code composer, before anything is known of its surface. */
export const CODE_CHAT_INPUT_SETTINGS: ChatInputSettings = {
  ...CHAT_INPUT_SETTINGS,
  mode: { fast: hidden, think: hidden, research: hidden },
  fileUpload: hidden,
  connectors: hidden
}

/**
 * The last three have no known type, so they count as given unless null or undefined; even an
 * empty object is enough.
 */
export const hasComposerFeatures = (features: ComposerFeatures): boolean =>
  features.canUseConnectors ||
  features.canUseConnectorReferences ||
  features.canUseSkills ||
  features.canUseFileUpload ||
  [features.kivetMentions, features.hostSkills, features.hostPlugins].some((given) => given != null)

export function getComposerFeatureSettings({
  canUseConnectors,
  canUseConnectorReferences,
  canUseSkills,
  canUseFileUpload,
  kivetMentions,
  hostSkills,
  hostPlugins
}: ComposerFeatures): ChatInputSettings {
  // References win over connectors: with both flags, connectors are "read" while mentions are
  // "write" with inlineReference true. With canUseConnectors alone, both are "write" and
  // inlineReference is false. Plugins have no flag and are shown exactly when a host for them is
  // given.
  return {
    ...CODE_CHAT_INPUT_SETTINGS,
    ...(kivetMentions != null && { kivetMentions }),
    connectors: {
      ...(canUseConnectorReferences ? { access: "read" } : shownIf(canUseConnectors)),
      mentions: {
        ...shownIf(canUseConnectors || canUseConnectorReferences),
        inlineReference: canUseConnectorReferences
      }
    },
    skills: {
      ...shownIf(canUseSkills),
      allowedSources: ["registry"],
      ...(hostSkills != null && { host: hostSkills })
    },
    plugins: {
      ...shownIf(hostPlugins != null),
      ...(hostPlugins != null && { host: hostPlugins })
    },
    fileUpload: shownIf(canUseFileUpload)
  }
}

export function withCodeCommands(
  settings: ChatInputSettings,
  commands: ChatInputSettings["commands"]
): ChatInputSettings {
  // Hidden commands leave the settings untouched, text-only ones too.
  if (isSettingHidden(commands)) return settings
  // A text-only composer starts again from the code defaults, so what the features had opened is
  // dropped: a fileUpload of "write" becomes "hidden". Otherwise only the commands are replaced.
  return settings.interactionMode === "text-only"
    ? { ...CODE_CHAT_INPUT_SETTINGS, interactionMode: "text-only", connectors: hidden, commands }
    : { ...settings, commands }
}
