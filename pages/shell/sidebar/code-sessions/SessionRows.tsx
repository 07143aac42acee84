import { useMemo } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { StartedSessionGroup, StartedSessionRow } from "../../../coding/session-lists/index.ts"
import {
  getSessionIdFromPathname,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { SidebarLongList } from "../rows/SidebarLongList.tsx"
import { SidebarMenu } from "../rows/SidebarMenu.tsx"
import { useSeenOrder } from "../sections/SeenOrder.tsx"
import { CodeSessionEntry } from "./CodeSessionEntry.tsx"

type Group = StartedSessionGroup<CodeSession>
type Row = StartedSessionRow<CodeSession>

export interface SessionRowsProps {
  /** The same list until one of them changes. */
  readonly groups: readonly Group[]
  /** Then the others are not shown. */
  readonly limit?: number | undefined
}

const nothingStarted: readonly Row[] = []
const idOf = ({ session }: Row): string => session.id

/** Sessions with what came of them. */
export function SessionRows({ groups, limit }: SessionRowsProps) {
  const openId = useOpenSessionId()
  const shown = useSeenOrder<Group>(groups, idOf, openId)
  return (
    <SidebarLongList
      items={useMemo(() => shown.slice(0, limit), [shown, limit])}
      countRows={({ started }) => started.length + 1}
    >
      {({ session, started }) => (
        <CodeSessionEntry
          key={session.id}
          session={session}
          started={started.length > 0 ? started : nothingStarted}
        />
      )}
    </SidebarLongList>
  )
}

/** Those that came of one session, below it. */
export function StartedSessionRows({ rows }: { readonly rows: readonly Row[] }) {
  const shown = useSeenOrder(rows, idOf, useOpenSessionId())
  return (
    <SidebarMenu className="ps-4">
      {shown.map(({ session }, index) => (
        <CodeSessionEntry
          key={session.id}
          session={session}
          started={nothingStarted}
          // Of the order that is seen, which may be another than the latest.
          branch={index === shown.length - 1 ? "last" : "middle"}
        />
      ))}
    </SidebarMenu>
  )
}

const useOpenSessionId = (): string | undefined =>
  useAppNavigationSelector(({ pathname }) => getSessionIdFromPathname(pathname))
