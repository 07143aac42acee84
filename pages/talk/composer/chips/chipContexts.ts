import { createContext, useContext, type ComponentType } from "react"
import type { InlineView } from "../../../editors/rich-text/index.ts"
import type { SlashNodeAttrs } from "../content/EditorContent.ts"
import type { ChosenItem } from "../input-data/ChatInputRecord.ts"

/** What the chip's own picker reports. */
export interface ChipChoice {
  readonly value: string
  readonly label: string
  readonly iconSrc?: string
  readonly componentName?: string
  readonly subType?: string
}

/** What is to come into the message in place of the chip, or to act on the composer. */
export interface InlineEntityChoice extends Omit<ChipChoice, "iconSrc"> {
  readonly iconUrl?: string
}

export interface ChatInputEditorExtensions {
  /** Draws the chips of another surface. */
  readonly SlashNode?: ComponentType<{ readonly view: InlineView }>
  readonly ownsSlashNode?: (attrs: SlashNodeAttrs) => boolean
  /** Opens in an empty chip. */
  readonly ChipPicker?: ComponentType<{ readonly onChoose: (choice: ChipChoice) => void }>
  readonly onInlineEntitySelect?: (choice: InlineEntityChoice) => void
}

export const ChatInputEditorExtensionsContext = createContext<ChatInputEditorExtensions>({})
export const useChatInputEditorExtensions = () => useContext(ChatInputEditorExtensionsContext)

export interface IntegrationsSelection {
  /** The tools that the message will use. */
  readonly selectedFeatures: readonly string[]
  readonly toggleFeature: (feature: string) => void
  /** For the user's own choice, which may be kept for later messages. */
  readonly changeIntegrations: (connectors: readonly ChosenItem[]) => void
}

/** Outside of a composer nothing is selected. */
export const IntegrationsContext = createContext<IntegrationsSelection>({
  selectedFeatures: [],
  toggleFeature() {},
  changeIntegrations() {}
})
export const useIntegrationsContext = () => useContext(IntegrationsContext)

/** The libraries that the message will use. Null where a library counts by its chip alone. */
export const DocumentLibraryContext = createContext<{
  readonly activeLibraryIds: readonly string[] | null
}>({ activeLibraryIds: null })
export const useDocumentLibraryContext = () => useContext(DocumentLibraryContext)
