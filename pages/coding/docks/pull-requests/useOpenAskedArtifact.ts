/*
 * Watches the query string for the id of an artifact and opens that artifact once it turns up
 * among the pull requests. The request is first taken out of the address, and a ref holds the id
 * already dealt with, so that further renders do not open it again.
 */
import { useEffect, useRef } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import {
  CODE_OPEN_ARTIFACT_QUERY_PARAM,
  CODE_OPEN_ARTIFACT_TARGET_QUERY_PARAM
} from "../../session-lists/index.ts"
import type { AttributedPullRequest } from "./sessionPullRequests.ts"
import { useOpenArtifact } from "./useOpenArtifact.ts"

/** Lists lead to a session with something of it to open. That is done once, and then forgotten. */
export function useOpenAskedArtifact(pullRequests: readonly AttributedPullRequest[]): void {
  const { openArtifact } = useOpenArtifact()
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const askedId = useAppNavigationSelector(({ queryString }) =>
    new URLSearchParams(queryString).get(CODE_OPEN_ARTIFACT_QUERY_PARAM)
  )
  const asked = pullRequests.find(({ artifact }) => artifact.id === askedId)?.artifact
  const opened = useRef<string>(undefined)
  const open = useSivoStableCallback(() => {
    if (!asked || opened.current === asked.id) return
    // Noted before the address changes, so that a run of the effect in between finds the work
    // done.
    opened.current = asked.id
    const { pathname, queryString } = getLocation()
    const query = new URLSearchParams(queryString)
    // Has to be read before the parameter is deleted below.
    const invertTarget = query.get(CODE_OPEN_ARTIFACT_TARGET_QUERY_PARAM) === "opposite"
    query.delete(CODE_OPEN_ARTIFACT_QUERY_PARAM)
    query.delete(CODE_OPEN_ARTIFACT_TARGET_QUERY_PARAM)
    // Other parameters stay in the address. When none are left, the question mark goes too.
    replace(query.size > 0 ? `${pathname}?${query}` : pathname)
    void openArtifact(asked, { invertTarget })
  })
  useEffect(() => {
    // An id that is not in the list yet meets neither branch, so the effect waits for the list to
    // load. Once the id has left the address the ref is cleared, and the same artifact can be
    // asked for again.
    if (asked) open()
    else if (askedId === null) opened.current = undefined
  }, [asked, askedId, open])
}
