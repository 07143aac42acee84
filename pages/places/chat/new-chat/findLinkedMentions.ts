/*
 * Looks up the skill and the plugin that a link names in the user's own lists, which come from the
 * query cache if they are there already. What is not found is simply absent from the result, so
 * the caller can tell by the missing key.
 */
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  toRegistrySkill,
  type DefaultPlugin,
  type DefaultSkill
} from "../../../talk/composer/index.ts"

/** By the names that people type for them. */
interface LinkedNames {
  readonly skill: string | null
  readonly plugin: string | null
}

interface LinkedMentions {
  readonly skill?: DefaultSkill
  readonly plugin?: DefaultPlugin
}

/** What an address mentions, as far as the user has it and the service can tell. */
export async function findLinkedMentions({ skill, plugin }: LinkedNames): Promise<LinkedMentions> {
  // Both are looked up at once, and each catches its own failure, so a list that can't be loaded
  // doesn't cost the other mention.
  const [foundSkill, foundPlugin] = await Promise.all([
    skill === null ? undefined : findSkill(skill).catch(() => undefined),
    plugin === null ? undefined : findPlugin(plugin).catch(() => undefined)
  ])
  // Spreading undefined adds no key.
  return { ...(foundSkill && { skill: foundSkill }), ...(foundPlugin && { plugin: foundPlugin }) }
}

async function findSkill(slug: string): Promise<DefaultSkill | undefined> {
  const { data } = await queryClient.ensureQueryData(procedureUtils.skills.list.queryOptions())
  return data.flatMap(toRegistrySkill).find((skill) => skill.slug === slug)
}

async function findPlugin(name: string): Promise<DefaultPlugin | undefined> {
  const { plugins } = await queryClient.ensureQueryData(procedureUtils.plugins.list.queryOptions())
  return plugins.find((plugin) => plugin.name === name)
}
