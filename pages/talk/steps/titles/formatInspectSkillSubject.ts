/*
 * Builds the text that names an inspected skill: the skill, its support file where there is one,
 * and the plugin that it comes from.
 */
import type { HarnessStepOf } from "../HarnessStep.ts"

export function formatInspectSkillSubject({
  skillDisplayName,
  skillSupportFileDisplayName: file,
  plugin
}: HarnessStepOf<"inspect_skill">): string {
  if (!plugin) return formatSkill(skillDisplayName, file)
  // On the wire "cheese-log:tasting" is the skill "tasting" of the plugin "cheese-log".
  const prefix = `${plugin.name}:`
  // A name without the prefix stays whole.
  const name = skillDisplayName.startsWith(prefix)
    ? skillDisplayName.slice(prefix.length)
    : skillDisplayName
  // An empty display name gives way to the plugin's plain name.
  return `${formatSkill(name, file)} • ${plugin.displayName || plugin.name}`
}

const formatSkill = (name: string, file: string | undefined): string =>
  file ? `${name} / ${file}` : name
