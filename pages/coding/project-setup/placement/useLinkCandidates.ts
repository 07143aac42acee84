/*
 * Loads the projects that a folder could be linked with, page by page, together with the link it
 * already has. One state object drives everything: while it says "loading" the effect asks for the
 * first page, whose answer replaces the list and whose failure turns the state to "failed".
 * Further pages are appended to the list under a separate flag, so the state stays as it was while
 * they load.
 */
import { useEffect, useState } from "react"
import type { SavedLink } from "#shared/service/code/projects.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import type { LinkCandidate } from "../repositories/picker/pickerCandidates.ts"
import { useLoadPicker } from "./projectLinkMutations.ts"

interface LinkCandidates {
  readonly candidates: readonly LinkCandidate[]
  /** Null after the last page. */
  readonly nextCursor: string | null
  /** The project that the folder belongs to already. */
  readonly savedLink: SavedLink | undefined
  readonly state: "loading" | "loaded" | "failed"
}

/** The projects that one folder can be linked with. Whoever shows another folder mounts anew. */
export function useLinkCandidates(rootPath: string, initialSavedLink: SavedLink | undefined) {
  const { mutateAsync: loadPicker } = useLoadPicker()
  const [loaded, setLoaded] = useState<LinkCandidates>({
    candidates: [],
    nextCursor: null,
    savedLink: initialSavedLink,
    state: "loading"
  })
  const [isLoadingMore, setIsLoadingMore] = useState(false)
  const isLoading = loaded.state === "loading"
  useEffect(() => {
    // Retry works through this check: it sets the state back to "loading", which changes the
    // dependency and runs the effect again.
    if (!isLoading) return
    loadPicker({ rootPath }).then(
      ({ candidates: { items, nextCursor }, savedLink }) =>
        setLoaded({ candidates: items, nextCursor, savedLink, state: "loaded" }),
      (error: unknown) => {
        logFailure("Nobody could say which projects a folder fits", { error })
        setLoaded((before) => ({ ...before, state: "failed" }))
      }
    )
  }, [isLoading, loadPicker, rootPath])

  const loadMore = async (): Promise<void> => {
    const { nextCursor: cursor } = loaded
    // A null cursor means there is nothing left to read, and a page under way must not be asked
    // for twice.
    if (cursor === null || isLoadingMore) return
    setIsLoadingMore(true)
    try {
      const { candidates } = await loadPicker({ rootPath, cursor })
      // A page that answers with the very cursor it was asked with ends the list: asked with "b"
      // and answered "b", the items are still added but the cursor becomes null, so the same page
      // can't be read forever.
      setLoaded((before) => ({
        ...before,
        candidates: [...before.candidates, ...candidates.items],
        nextCursor: candidates.nextCursor === cursor ? null : candidates.nextCursor
      }))
    } catch (error) {
      // What leads to them still stands there.
      logFailure("More projects could not be read", { error })
    }
    // Reached after a failure too, since the catch doesn't rethrow. The cursor is then unchanged,
    // and the next call asks for the same page.
    setIsLoadingMore(false)
  }
  const retry = (): void => setLoaded((before) => ({ ...before, state: "loading" }))
  return { ...loaded, isLoadingMore, loadMore, retry }
}
