let isNeeded = false
const listeners = new Set<() => void>()

/** Most pages never show an app: the panel comes with the first one. */
export function needMcpAppPanel(): void {
  if (isNeeded) return
  isNeeded = true
  for (const listener of listeners) listener()
}

export const isMcpAppPanelNeeded = (): boolean => isNeeded

export function followMcpAppPanelNeed(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
