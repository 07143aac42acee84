import { useEffect, useEffectEvent } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"

type Move = [from: string, to: string]

/** Tells of documents and folders that their user has given another place. */
const documentMoves = new Listeners<Move>()
/** For tabs that stood elsewhere meanwhile. */
let knownMoves: readonly Move[] = []
keepForAccount({ reset: () => void (knownMoves = []) })

export function tellDocumentMove(...move: Move): void {
  knownMoves = [...knownMoves, move]
  documentMoves.tell(...move)
}

/** Where a document went that isn't there any more. Null where nobody knows. */
export function findMovedDocument(path: string): string | null {
  const place = knownMoves.reduce((known, move) => movedPath(known, ...move) ?? known, path)
  return place === path ? null : place
}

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
