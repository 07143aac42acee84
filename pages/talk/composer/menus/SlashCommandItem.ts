import type { Agent } from "#shared/service/agent.ts"
import type { ConnectorIntegration } from "#shared/service/connectors.ts"
import type { ChosenItem } from "../input-data/ChatInputRecord.ts"

/** A skill of the service's registry. */
export interface RegistrySkill {
  readonly skillId: string
  readonly slug: string
  readonly title?: string
  readonly description: string
  /** "builtin": it came with the service. */
  readonly source?: "builtin" | "user"
}

/** A skill of this machine. */
export interface HostSkill {
  readonly name: string
  readonly description: string
  /** Where it lies: with the project, with the user, or with a plugin. */
  readonly source: string
}

export interface ServicePlugin {
  readonly id: string
  readonly name: string
  readonly displayName?: string | undefined
  readonly description?: string | undefined
  readonly icon?: unknown
  /** "ready" when absent. */
  readonly status?: string | undefined
}

export interface HostPlugin {
  readonly name: string
  readonly displayName: string
  readonly description: string
  readonly icon?: unknown
}

export interface KnowledgeTopic {
  /** The path of its first document. */
  readonly target: string
  readonly label: string
  readonly name: string
  readonly description?: string | undefined
  /** The notes of a meeting, which are no topic. */
  readonly isMeeting?: boolean
}

export interface KivetMention {
  readonly isDisabled: boolean
}

interface ItemData {
  readonly command: unknown
  readonly agent: Agent
  readonly project: ChosenItem
  readonly library: ChosenItem
  readonly knowledge: KnowledgeTopic
  readonly connector: ConnectorIntegration
  /** Its name. */
  readonly tool: string
  readonly skill: RegistrySkill | HostSkill
  readonly workflow: ChosenItem
  readonly plugin: ServicePlugin | HostPlugin
  readonly kivet: KivetMention
}

export type SlashCommandItemType = keyof ItemData

/** One thing that the menu offers, whatever list it comes from. */
export type SlashCommandItemOf<Type extends SlashCommandItemType> = {
  readonly [Each in Type]: {
    readonly type: Each
    readonly id: string
    readonly name: string
    readonly searchText: string
    readonly description?: string | undefined
    readonly data: ItemData[Each]
    /** Absent for what the service has. */
    readonly origin?: "host"
    /** "cloud" marks a skill that was brought into this session. */
    readonly pill?: string | undefined
  }
}[Type]

export type SlashCommandItem = SlashCommandItemOf<SlashCommandItemType>

/** Tells a row from all others, also after the list has changed. */
export const getItemKey = ({ type, id, origin }: SlashCommandItem): string =>
  type === "skill" ? `item:skill:${origin ?? "registry"}:${id}` : `item:${type}:${id}`
