import { useEffect, useEffectEvent } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

/** Tells of documents and folders that their user has given another place. */
export const documentMoves = new Listeners<[from: string, to: string]>()

/** Where that document is now. Null for one that has not moved. */
export const movedPath = (path: string, from: string, to: string): string | null =>
  path === from || path.startsWith(`${from}/`) ? to + path.slice(from.length) : null

/** Whoever shows a document goes along with it. */
export function useFollowDocument(path: string | null, onMoved: (path: string) => void): void {
  const follow = useEffectEvent((from: string, to: string) => {
    const place = path === null ? null : movedPath(path, from, to)
    if (place !== null) onMoved(place)
  })
  useEffect(() => documentMoves.subscribe((from, to) => follow(from, to)), [])
}
