import { useSyncExternalStore } from "react"

export type CodeConnectionStatus = "online" | "offline" | "unreachable"

let status: CodeConnectionStatus = "online"
const listeners = new Set<() => void>()

/** What is known of the way to the code service. Whoever speaks to it tells. */
export function setCodeConnectionStatus(next: CodeConnectionStatus): void {
  if (next === status) return
  status = next
  for (const listener of listeners) listener()
}

export const useCodeConnection = (): { readonly status: CodeConnectionStatus } => ({
  status: useSyncExternalStore(subscribe, () => status)
})

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
