/*
 * Gathers what the slash menu offers for one host and project: the commands of the session, then
 * the skills of the host, then the plugins that are on in the project. Skills and plugins come
 * from two separate reads, so the menu can open with commands alone and grow as they arrive.
 */
import { useMemo } from "react"
import { PRODUCT_TYPES, VISIBILITIES } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { localPluginsOnInProject, useLocalPluginList } from "../../parts/plugins/index.ts"
import {
  normalizeHostPluginSearchItems,
  normalizeHostSkillSearchItems,
  SlashCommandMenu,
  type SlashCommandItem
} from "../../talk/composer/index.ts"
import type { SlashCommandsSetting } from "./commands.ts"
import { useListHostSkills } from "./model-controls/sessionConfigReads.ts"

export interface CodeSlashMenuProps {
  readonly hostKind: string
  readonly projectId: string
  /** None before the session is made. */
  readonly sessionId?: string | undefined
  readonly commands: SlashCommandsSetting
}

/** Behind "/": what this session can be told to do, and the skills and plugins of its machine. */
export function CodeSlashMenu({ hostKind, projectId, sessionId, commands }: CodeSlashMenuProps) {
  const t = useTranslations("Code.composer.commands")
  const { data: hostSkills } = useListHostSkills({ hostKind, projectId, sessionId })
  // Plugins are asked for only on the local host, and a list younger than a minute (60,000 ms)
  // counts as fresh.
  const { data: hostPlugins } = useLocalPluginList({
    isEnabled: hostKind === "local",
    staleTime: 60_000
  })
  // Without write access no commands are listed, and the menu below gets no `onCommand` either.
  const available = commands.access === "write" ? commands.available : undefined
  const ownItems = useMemo((): readonly SlashCommandItem[] => {
    // What was brought here from the registry is offered as the registry's.
    const skills = hostSkills?.skills.filter((skill) => skill.registrySkillId === undefined) ?? []
    // A list that has not arrived counts as empty, so the other items need not wait for it.
    const plugins = localPluginsOnInProject(hostPlugins?.plugins ?? [], projectId)
    return [
      ...(available ?? []).map((id) => ({
        type: "command" as const,
        id,
        name: id,
        searchText: id,
        description: t(id),
        data: id
      })),
      ...normalizeHostSkillSearchItems(skills),
      ...normalizeHostPluginSearchItems(plugins)
    ]
  }, [available, hostSkills, hostPlugins, projectId, t])
  return (
    <SlashCommandMenu
      productType={PRODUCT_TYPES.CHAT}
      chatVisibility={VISIBILITIES.PRIVATE}
      ownItems={ownItems}
      {...(commands.access === "write" && { onCommand: commands.onRun })}
    />
  )
}
