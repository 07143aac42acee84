/*
 * Keeps the ids of users who have opened the page as one space-separated text in local storage,
 * and lets components follow it.
 */
import { useSyncExternalStore } from "react"
import { getLocalStorage, subscribeToStoredItem } from "../../../base/stored/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

const item = { key: "oska-opened-bots", event: "oska-opened-bots" }

const readUsers = (): readonly string[] => (getLocalStorage()?.getItem(item.key) ?? "").split(" ")

/** Whether the user has been on the chief's page before, in any window. */
export function useHasOpenedOska(): boolean {
  const { id } = useAuthenticatedSession().session.user
  // The snapshot is a boolean, so the new array from each read causes no extra render.
  return useSyncExternalStore(
    (onChange) => subscribeToStoredItem(item, onChange),
    () => readUsers().includes(id)
  )
}

export function noteOskaOpened(userId: string): void {
  const users = new Set([...readUsers(), userId])
  getLocalStorage()?.setItem(item.key, [...users].join(" "))
  // The browser's own storage event reaches other windows only, so this one needs an event of its
  // own.
  window.dispatchEvent(new Event(item.event))
}
