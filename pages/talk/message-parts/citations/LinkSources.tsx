/*
 * Matches links in an answer to its sources by address. The provider builds a map from address to
 * source and passes it down as context, and the hook looks up a link's href there.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"
import type { MessageReference } from "#shared/records/chat/index.ts"
import { getSourceLinks } from "./referenceLinks.ts"

/**
 * Outside a provider the map is empty, so a link simply finds no source.
 */
const LinkSourcesContext = createContext<ReadonlyMap<string, MessageReference>>(new Map())

interface LinkSourcesProviderProps {
  readonly sources: readonly MessageReference[] | null
  readonly children: ReactNode
}

/** Lets the links below know the sources that they lead to. Of two with one address the last counts. */
export function LinkSourcesProvider({ sources, children }: LinkSourcesProviderProps) {
  // A source may have several addresses, each with its own entry. Null sources give an empty map.
  // Without the memo each render would pass a new map and render all links that read it.
  const linkSources = useMemo(
    () =>
      new Map(
        sources?.flatMap((source) => getSourceLinks(source).map((link) => [link, source] as const))
      ),
    [sources]
  )
  return <LinkSourcesContext value={linkSources}>{children}</LinkSourcesContext>
}

export function useLinkSource(href: string | undefined): MessageReference | undefined {
  const linkSources = useContext(LinkSourcesContext)
  return href === undefined ? undefined : linkSources.get(href.trim())
}
