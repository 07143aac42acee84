import { useSyncExternalStore } from "react"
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

let state: DialogState = { isOpen: false, place: { menu: ProfileSidebarMenu.Application } }
const listeners = new Set<() => void>()

/** Opens the settings dialog, or moves in it. Without a place it opens where it was left. */
export function openSettings(place: SettingsPlace = state.place): void {
  change({ isOpen: true, place })
}

export function closeSettings(): void {
  change({ ...state, isOpen: false })
}

export function useSettingsDialogState(): DialogState {
  return useSyncExternalStore(subscribe, () => state)
}

function change(next: DialogState): void {
  state = next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
