/*
 * Joins the composer and the menu's provider in one callback for the lists.
 */
import { useChatComposer } from "../../form/ChatInputContext.ts"
import type { SlashCommandItem } from "../SlashCommandItem.ts"
import { toSlashNodeAttrs } from "../toSlashNodeAttrs.ts"
import { useChatInputSettingsMenu } from "./ChatInputSettingsMenuProvider.tsx"

/** Puts an item into the text and closes the menu. */
export function useMention(): (item: SlashCommandItem) => void {
  const composer = useChatComposer()
  const { onOpenChange } = useChatInputSettingsMenu()
  return (item) => {
    const attrs = toSlashNodeAttrs(item)
    // An item without attributes inserts nothing, yet the menu closes all the same.
    if (attrs) composer.insertChip(attrs)
    onOpenChange(false)
  }
}
