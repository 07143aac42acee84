import { PageStore, usePageStore } from "../../../service/account-change/index.ts"
import { ProfileSidebarMenu } from "../SettingsSection.ts"

/** What the settings dialog shows. A menu without the asked section shows its first. */
export interface SettingsPlace {
  readonly menu: ProfileSidebarMenu
  readonly section?: string | undefined
}

interface DialogState {
  readonly isOpen: boolean
  readonly place: SettingsPlace
}

const dialog = new PageStore<DialogState>({
  isOpen: false,
  place: { menu: ProfileSidebarMenu.Application }
})

/** Opens the settings dialog, or moves in it. Without a place it opens where it was left. */
export function openSettings(place: SettingsPlace = dialog.get().place): void {
  dialog.set({ isOpen: true, place })
}

export function closeSettings(): void {
  dialog.set({ ...dialog.get(), isOpen: false })
}

export const useSettingsDialogState = (): DialogState => usePageStore(dialog)
