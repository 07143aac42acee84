/*
 * Draws an agent as a row of the composer's list, with the icon that suits its kind.
 * ChatInputAgentItem passes name, description and selection on to the large list item, and
 * AgentIcon decides what stands in front. No selection is kept here: the caller says what is
 * selected and hears of a choice through onSelect.
 */
import {
  AgentAvatar,
  AgentAvatarContainer,
  IconBotPlus,
  IconWindow,
  type AgentAvatarRecord
} from "../../../../base/design-system/index.ts"
import { ChatInputLargeListItem } from "./ChatInputLargeListItem.tsx"

interface AgentText {
  readonly id: string
  readonly name: string
  readonly description?: string | null | undefined
}

/**
 * `is` tells the two kinds apart, and only "wendle-agent" has an avatar, so the field can't be
 * read before `is` is checked.
 */
export type ChatInputAgent =
  | (AgentText & { readonly is: "wendle-agent"; readonly avatar?: AgentAvatarRecord | undefined })
  /** Made in the console for developers. */
  | (AgentText & { readonly is: "kelmor-agent" })

export interface ChatInputAgentItemProps {
  readonly agent: ChatInputAgent
  readonly isSelected: boolean
  readonly onSelect: () => void
}

export function ChatInputAgentItem({ agent, isSelected, onSelect }: ChatInputAgentItemProps) {
  return (
    <ChatInputLargeListItem
      icon={<AgentIcon agent={agent} />}
      name={agent.name}
      description={agent.description}
      isSelected={isSelected}
      onSelect={onSelect}
    />
  )
}

/**
 * The switch covers both kinds and has no default, so a third kind would need its own case here. A
 * missing avatar isn't an error; it gives the default icon.
 */
function AgentIcon({ agent }: { readonly agent: ChatInputAgent }) {
  switch (agent.is) {
    case "wendle-agent":
      return agent.avatar ? (
        <AgentAvatarContainer avatar={agent.avatar} className="size-8">
          <AgentAvatar size={24} className="rounded-control" />
        </AgentAvatarContainer>
      ) : (
        <DefaultAgentAvatar />
      )
    case "kelmor-agent":
      return (
        <span className={frame}>
          <IconWindow aria-hidden size={18} />
        </span>
      )
  }
}

/**
 * Shared by both plain icons. Its size-8 matches the avatar container, so names line up whichever
 * icon a row has.
 */
const frame = "grid size-8 shrink-0 place-items-center rounded-control bg-muted text-muted"

export function DefaultAgentAvatar() {
  return (
    <span className={frame}>
      <IconBotPlus aria-hidden size={18} />
    </span>
  )
}
