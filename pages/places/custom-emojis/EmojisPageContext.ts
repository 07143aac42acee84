import { createContext, useContext } from "react"
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import type { EmojiChanges } from "./list/useEmojiChanges.ts"

/** What the cells of the table can do. They stay the same components while this changes. */
export interface EmojisPageState extends EmojiChanges {
  /** Whether the user administers the workspace. */
  readonly canManage: boolean
  /** By shortcode. */
  readonly selection: Readonly<Record<string, boolean>>
  readonly setSelected: (shortcodes: readonly string[], isSelected: boolean) => void
  readonly edit: (emoji: CustomEmojiItem) => void
  /** Asks before. */
  readonly askToDelete: (shortcodes: readonly string[]) => void
}

export const EmojisPageContext = createContext<EmojisPageState | null>(null)

export function useEmojisPage(): EmojisPageState {
  const state = useContext(EmojisPageContext)
  if (!state) throw new Error("Cells of emojis must stand on the page of emojis")
  return state
}
