import { createKeptChoices } from "../asking/index.ts"

/** By the name of a conversation, whether somebody looks into it. */
const panels = createKeptChoices({ isOpen: false })

export const useIsDebugPanelOpen = (conversation: string): boolean =>
  panels.useChoices(conversation).isOpen

export const openDebugPanel = (conversation: string): void =>
  panels.change(conversation, { isOpen: true })

export const closeDebugPanel = (conversation: string): void => panels.drop(conversation)
