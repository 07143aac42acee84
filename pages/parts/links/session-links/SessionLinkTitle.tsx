import { useQueries } from "@tanstack/react-query"
import { createContext, useContext, useMemo, type ReactNode } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useOptionalCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { CustomEmojiText } from "../../markdown/index.ts"
import { sessionLinksIn, sessionLinksOf } from "./sessionLinksOf.ts"

const SessionLinkTitlesContext = createContext<ReadonlyMap<string, string>>(new Map())

interface SessionLinkTitlesProps {
  readonly text: string
  /** The text is still being written. */
  readonly isOpen: boolean
  readonly children: ReactNode
}

/** Finds out what the coding sessions are called that a text links. */
export function SessionLinkTitles({ text, isOpen, children }: SessionLinkTitlesProps) {
  const links = useMemo(() => sessionLinksIn(text, isOpen), [text, isOpen])
  const titles = useSessionLinkTitles(links)
  return <SessionLinkTitlesContext value={titles}>{children}</SessionLinkTitlesContext>
}

interface SessionLinkTitleProps {
  readonly href: string
  readonly children: ReactNode
}

/** What stands in a link to a coding session: the session's title as soon as it is known. */
export function SessionLinkTitle({ href, children }: SessionLinkTitleProps) {
  const title = useContext(SessionLinkTitlesContext).get(href)
  return title ? <CustomEmojiText text={title} /> : children
}

/** The titles that are known, by the links as they are written. */
function useSessionLinkTitles(links: readonly string[]): ReadonlyMap<string, string> {
  const procedures = useOptionalCodeTRPC()
  const scheme = useDesktop().desktopApi?.scheme
  const sessionLinks = procedures && scheme ? sessionLinksOf(links, scheme) : []
  const ids = Array.from(new Set(sessionLinks.map(({ sessionId }) => sessionId)))
  const sessions = useQueries(
    {
      queries: ids.map((id) => ({
        ...procedures!.sessions.byId.queryOptions({ id }),
        retry: false
      }))
    },
    queryClient
  )
  return new Map(
    sessionLinks.flatMap(({ href, sessionId }) => {
      const title = sessions[ids.indexOf(sessionId)]?.data?.title
      return title ? [[href, title]] : []
    })
  )
}
