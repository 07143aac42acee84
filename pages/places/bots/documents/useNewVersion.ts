import { useEffect, useRef, useState, type RefObject } from "react"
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
  /** Its user may write there, or has done so. */
  readonly isEditing: boolean
  /** What they meet is then told by the draft. */
  readonly hasUnsaved: boolean
  /** Its user has to choose between two texts. */
  readonly hasChoice: boolean
  readonly place: RefObject<HTMLElement | null>
}

/** Shows another version as soon as there is one. Whether it waits for its reader to ask. */
export function useNewVersion({
  path,
  document: { body, version, reload },
  listed,
  isEditing,
  hasUnsaved,
  hasChoice,
  place
}: NewVersionOptions): boolean {
  const change = toDocumentChange(listed, version)
  const [offered, setOffered] = useState<string | null>(null)
  const newest = listed.kind === "listed" ? listed.version : null
  // After each save the list is behind for a while.
  const passed = useRef(new Set<string | null>())
  useEffect(() => void passed.current.add(version), [version])
  useEffect(() => {
    if (change === "none" || (change === "changed" && passed.current.has(newest))) return undefined
    // A choice is between the newest texts, and whoever begins to write does so in the newest one.
    if (hasChoice || (isEditing && !hasUnsaved)) {
      if (change === "changed") reload()
      return undefined
    }
    if (hasUnsaved) return undefined
    const action = newVersionActionOf(body.kind, isHeld(path, place.current))
    if (change === "gone" || action === "reload") {
      reload()
      return undefined
    }
    const timer = setTimeout(() => setOffered(newest))
    return () => clearTimeout(timer)
  }, [change, newest, path, body.kind, isEditing, hasUnsaved, hasChoice, place, reload])
  return change === "changed" && !isEditing && !hasUnsaved && offered === newest
}
