import { Listeners } from "#shared/helpers/values/Listeners.ts"

let isNeeded = false
const listeners = new Listeners()

/** Most pages never show an app: the panel comes with the first one. */
export function needMcpAppPanel(): void {
  if (isNeeded) return
  isNeeded = true
  listeners.tell()
}

export const isMcpAppPanelNeeded = (): boolean => isNeeded

export function followMcpAppPanelNeed(listener: () => void): () => void {
  return listeners.subscribe(listener)
}
