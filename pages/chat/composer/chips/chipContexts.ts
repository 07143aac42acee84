import { createContext, useContext, type ComponentType } from "react"
import type { SlashNodeAttrs } from "../content/EditorContent.ts"
import type { InlineView } from "../editor/InlineViews.ts"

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

/** The features that the message will use. */
export const IntegrationsContext = createContext<{ readonly selectedFeatures: readonly string[] }>({
  selectedFeatures: []
})
export const useIntegrationsContext = () => useContext(IntegrationsContext)

/** The libraries that the message will use. Null where a library counts by its chip alone. */
export const DocumentLibraryContext = createContext<{
  readonly activeLibraryIds: readonly string[] | null
}>({ activeLibraryIds: null })
export const useDocumentLibraryContext = () => useContext(DocumentLibraryContext)
