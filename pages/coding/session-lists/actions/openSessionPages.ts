import { keepForAccount } from "../../../service/account-change/index.ts"

const counts = new Map<string, number>()
/** Another one after each reset: pages from before it have nothing to close any more. */
let generation = 0

export function resetOpenSessionPages(): void {
  generation++
  counts.clear()
}

keepForAccount({ reset: resetOpenSessionPages })

/** Tells that a page shows the session. Gives the function that tells of its end. */
export function openSessionPage(sessionId: string): () => void {
  const own = generation
  let isOpen = true
  counts.set(sessionId, (counts.get(sessionId) ?? 0) + 1)
  return () => {
    if (!isOpen || own !== generation) return
    isOpen = false
    const others = counts.get(sessionId)! - 1
    if (others > 0) counts.set(sessionId, others)
    else counts.delete(sessionId)
  }
}

export const isSessionPageOpen = (sessionId: string): boolean => counts.has(sessionId)
