/*
 * Builds the rows of the output list from two sources: references in the messages that the page
 * holds, and references from older pages, fetched on demand. Both are put in order from oldest to
 * newest and go to outputRows with the context for locating files. Much here guards identity,
 * since a new array or context object would make the rows anew.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { fileResourceHref } from "#shared/desktop/links/index.ts"
import { usePanelSnapshot } from "../../../panels/dock/index.ts"
import { useModuleLinkCommands } from "../../../parts/links/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import { useCodeSession } from "../../session/index.ts"
import type { OutputRow } from "./describeOutputs.ts"
import type { LocationContext } from "./locateReference.ts"
import { outputRows } from "./outputRows.ts"
import { readOutputHistory } from "./readOutputHistory.ts"
import { messageReferences, type Reference } from "./references.ts"
import { showsOutputList } from "./showsOutputList.ts"
import { useSameWhileEqual } from "./useSameWhileEqual.ts"

/**
 * Shared constants, as a fresh empty array at each render would count as a changed dependency.
 */
const noMessages: readonly SessionMessage[] = []
const noReferences: readonly Reference[] = []

/** The outputs of the session around. The list stays the same until there is another one. */
export function useSessionOutputRows(): readonly OutputRow[] {
  const { sessionId, state, earlierMessages } = useCodeSession()
  const messages = state?.messages ?? noMessages
  const isListShown = usePanelSnapshot(({ state, view }) => showsOutputList(state, view))
  // Hiding the list only stops a fetch from starting. What was read stays in the query cache and
  // is still returned, so the rows do not shrink.
  const earlier = useEarlierReferences(sessionId, isListShown && earlierMessages.hasMore)
  const context = useLocationContext()
  // An answer that grows changes messages with each piece, yet its finished chunks keep their
  // cached reference objects. The comparison by item then gives back the earlier list, and the
  // rows stay as they are.
  const said = useSameWhileEqual(useMemo(() => messages.flatMap(messageReferences), [messages]))
  return useMemo(() => outputRows([...earlier, ...said], context), [earlier, said, context])
}

/** Of what was said before the messages that the page has. It is read once somebody looks at the list. */
function useEarlierReferences(sessionId: string, isEnabled: boolean): readonly Reference[] {
  const { sessions } = useCodeTRPCClient()
  const { data = noReferences } = useQuery(
    {
      queryKey: ["session outputs", sessionId],
      // The first call has no cursor, and the key is then left out of the request. The signal lets
      // the query client abort a page that is under way.
      queryFn: ({ signal }) =>
        readOutputHistory((cursor) =>
          sessions.messages.query(
            { sessionId, ...(cursor !== undefined && { cursor }) },
            { signal }
          )
        ),
      enabled: isEnabled,
      staleTime: Infinity,
      // They are known by their identity.
      structuralSharing: false
    },
    queryClient
  )
  return data
}

function useLocationContext(): LocationContext {
  const commands = useModuleLinkCommands()
  const opensFiles = commands?.canOpenFiles ?? false
  const folder = commands?.workspace ?? null
  const home = commands?.home ?? null
  // Depends on the three values rather than on commands, so a new commands object with the same
  // content does not make a new context. URL.parse gives null instead of throwing when the address
  // cannot be parsed.
  return useMemo(
    () => ({
      opensFiles,
      workspace: folder === null ? null : URL.parse(fileResourceHref(folder) ?? ""),
      home
    }),
    [opensFiles, folder, home]
  )
}
