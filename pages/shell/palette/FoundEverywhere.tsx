import type { ProductType } from "#shared/records/chat/kinds.ts"
import { FoundAgents, useFoundAgents, type AgentActions } from "./agents/AgentRows.tsx"
import { FoundChats } from "./chats/CmdkChats.tsx"
import { useChatSearch } from "./chats/useChatSearch.ts"
import { FoundCommands, isCommandNamed, type CommandGroupsProps } from "./commands/CommandRows.tsx"
import type { CmdkScope } from "./input/parseHomeInput.ts"
import { FoundSessions, useFoundSessions } from "./sessions/SessionRows.tsx"

export interface FoundEverywhereProps extends CommandGroupsProps, AgentActions {
  readonly search: string
  readonly productType: ProductType
  readonly hasSessions: boolean
  readonly close: () => void
  readonly onSeeAll: (scope: CmdkScope) => void
}

/**
 * What a search finds among everything. Where anything is called so, no row shows in which the letters only
 * happen to stand: Enter would choose it.
 */
export function FoundEverywhere({
  search,
  productType,
  hasSessions,
  close,
  onSeeAll,
  onChoose,
  onOpen,
  ...commands
}: FoundEverywhereProps) {
  const sessions = useFoundSessions(search)
  const chats = useChatSearch(search, productType)
  const agents = useFoundAgents(search, { onChoose, onOpen })
  const isFound = [
    { items: hasSessions ? sessions.items : [], isScattered: sessions.isScattered },
    { items: chats.results, isScattered: chats.isScattered },
    agents
  ].some(({ items, isScattered }) => items.length > 0 && !isScattered)
  const isNamed = commands.commands.some((command) => isCommandNamed(command, search))
  // The service may still find the words in a message.
  const takesScattered = !isFound && !isNamed && !chats.isSearching
  const shows = ({ isScattered }: { readonly isScattered: boolean }) =>
    !isScattered || takesScattered
  return (
    <>
      <FoundCommands {...commands} search={search} isFoundElsewhere={isFound} />
      {hasSessions && shows(sessions) && (
        <FoundSessions
          search={search}
          found={sessions.items}
          display={{ type: "preview" }}
          onOpen={onOpen}
          onSeeAll={() => onSeeAll("sessions")}
        />
      )}
      <FoundChats
        search={search}
        found={shows(chats) ? chats : { ...chats, results: [] }}
        close={close}
        productType={productType}
        onSeeAll={() => onSeeAll("chats")}
      />
      {shows(agents) && (
        <FoundAgents
          search={search}
          found={agents.items}
          display={{ type: "preview" }}
          onSeeAll={() => onSeeAll("agents")}
        />
      )}
    </>
  )
}
