/*
 * Draws the group of things used last at the top of the palette. The stored command ids become
 * commands that can run now, and on a code surface the sessions opened last join them. Both paths
 * end in one plain group, which leaves out the open page, puts sessions above commands and
 * disappears when neither is left.
 */
import { SivoCommandGroup } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  useRecentCodeSessions,
  type RecentCodeSession
} from "../../../coding/session-lists/index.ts"
import { useAppNavigation } from "../../../service/navigation/index.ts"
import { CommandRows, type CommandRowsProps } from "../commands/CommandRows.tsx"
import { SessionRows } from "../sessions/SessionRows.tsx"
import { resolveRecentCommands, useCmdkRecents } from "./cmdkRecents.ts"

const MAX_RECENT_SESSIONS = 5

interface RecentGroupProps extends CommandRowsProps {
  readonly close: () => void
}

export interface CmdkRecentGroupProps extends RecentGroupProps {
  readonly isCodeSurface: boolean
}

/** What was run from here last; where people code, the sessions that were open last, too. */
export function CmdkRecentGroup({ commands, isCodeSurface, ...actions }: CmdkRecentGroupProps) {
  // Ids without a matching command are skipped and the stored order stays: with a, b, c stored and
  // only c and a able to run, a and c are drawn.
  const recent = resolveRecentCommands(useCmdkRecents(), commands)
  // Hooks can't be called conditionally, so the session hook sits in a component that is mounted
  // only here.
  return isCodeSurface ? (
    <RecentGroupWithSessions commands={recent} {...actions} />
  ) : (
    <RecentGroup commands={recent} sessions={noSessions} {...actions} />
  )
}

const noSessions: readonly RecentCodeSession[] = []

/**
 * The limit counts before the open session is taken out, so 5 can become 4 rows.
 */
export const RecentGroupWithSessions = (props: RecentGroupProps) => (
  <RecentGroup {...props} sessions={useRecentCodeSessions(MAX_RECENT_SESSIONS)} />
)

interface PlainRecentGroupProps extends RecentGroupProps {
  readonly sessions: readonly RecentCodeSession[]
}

function RecentGroup({ commands, sessions, onSelectCommand, close }: PlainRecentGroupProps) {
  const t = useTranslations("General.command_k")
  const { pathname, push } = useAppNavigation()
  // Nobody looks for what is open.
  const others = sessions.filter(({ href }) => href !== pathname)
  // Without this, the heading would stand above nothing.
  if (commands.length + others.length === 0) return null
  return (
    <SivoCommandGroup heading={t("recent")}>
      <SessionRows
        sessions={others}
        search=""
        onOpen={(href) => {
          close()
          push(href)
        }}
      />
      <CommandRows commands={commands} onSelectCommand={onSelectCommand} />
    </SivoCommandGroup>
  )
}
