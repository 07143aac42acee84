import { useEffect, useState, type RefObject } from "react"
import {
  isHeld,
  newVersionActionOf,
  toDocumentChange,
  type ListedDocument
} from "../../../bots/documents/index.ts"
import type { ReadyDocument } from "./useDocumentDraft.ts"

interface NewVersionOptions {
  readonly path: string
  readonly document: ReadyDocument
  readonly listed: ListedDocument
  /** Its user writes there. What they meet is told by the draft. */
  readonly isWritten: boolean
  /** Its user has to choose between two texts. */
  readonly hasChoice: boolean
  readonly place: RefObject<HTMLElement | null>
}

/** Shows another version as soon as there is one. Whether it waits for its reader to ask. */
export function useNewVersion({
  path,
  document: { body, version, reload },
  listed,
  isWritten,
  hasChoice,
  place
}: NewVersionOptions): boolean {
  const change = toDocumentChange(listed, version)
  const [offered, setOffered] = useState<string | null>(null)
  const newest = listed.kind === "listed" ? listed.version : null
  useEffect(() => {
    // Nobody should choose a text that its bot has long gone on with.
    if (hasChoice && change === "changed") reload()
    if (change === "none" || isWritten) return undefined
    const action = newVersionActionOf(body.kind, isHeld(path, place.current))
    if (change === "gone" || action === "reload") {
      reload()
      return undefined
    }
    const timer = setTimeout(() => setOffered(newest))
    return () => clearTimeout(timer)
  }, [change, newest, path, body.kind, isWritten, hasChoice, place, reload])
  return change === "changed" && !isWritten && offered === newest
}
