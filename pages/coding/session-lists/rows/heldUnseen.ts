import { useSyncExternalStore } from "react"
import { PageStore } from "../../../service/account-change/index.ts"

/** Sessions that somebody has marked as unread while they were open. Their mark shows all the same. */
const held = new PageStore<ReadonlySet<string>>(new Set())

/** Until the session is left, or opened once more. */
export function holdSessionUnseen(sessionId: string): void {
  held.set(new Set([...held.get(), sessionId]))
}

export function releaseHeldUnseenSession(sessionId: string): void {
  if (isSessionHeldUnseen(sessionId)) {
    held.set(new Set([...held.get()].filter((id) => id !== sessionId)))
  }
}

export const isSessionHeldUnseen = (sessionId: string): boolean => held.get().has(sessionId)

export const subscribeToHeldUnseenSessions = held.subscribe

export const useIsSessionHeldUnseen = (sessionId: string | undefined): boolean =>
  useSyncExternalStore(
    subscribeToHeldUnseenSessions,
    () => sessionId !== undefined && isSessionHeldUnseen(sessionId)
  )
