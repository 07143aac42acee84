import type { EditorContent, SlashNodeAttrs } from "./EditorContent.ts"

/** What a chip can stand for, its `subType`. Other surfaces add their own. */
export const CHIP_KINDS = {
  skill: "skill",
  hostSkill: "host_skill",
  plugin: "plugin",
  tool: "tool",
  connection: "connection",
  library: "library",
  knowledgeTopic: "knowledge_topic",
  meeting: "meeting",
  localFolder: "local_folder"
} as const

/** A bot that the message calls. */
export const KIVET_MENTION_SUBTYPE = "kivet_mention"

/** Begins the kinds that the host of a surface brings along. */
export const HOST_SLASH_NODE_SUBTYPE_PREFIX = "host:"

/** The tools that work mode offers as chips. */
export const WORK_MODE_SLASH_TOOLS = ["web_search", "generate_image"] as const

export function isWorkModeSlashTool(tool: string): boolean {
  return WORK_MODE_SLASH_TOOLS.some((one) => one === tool)
}

const kindsThatSpeakAlone = new Set<string>([
  CHIP_KINDS.hostSkill,
  CHIP_KINDS.plugin,
  CHIP_KINDS.knowledgeTopic,
  CHIP_KINDS.meeting,
  CHIP_KINDS.localFolder
])

/** A chip alone can be a message: the skill to run, the folder to look at. */
export function hasContentSlashNode(content: EditorContent): boolean {
  return content.some((run) => run.type === "slash" && speaksAlone(run.content))
}

function speaksAlone({ subType, selectedValue, skillId }: SlashNodeAttrs): boolean {
  if (subType === CHIP_KINDS.skill) return typeof skillId === "string" && skillId !== ""
  if (subType === CHIP_KINDS.tool) return isWorkModeSlashTool(selectedValue)
  const isKnown =
    kindsThatSpeakAlone.has(subType) || subType.startsWith(HOST_SLASH_NODE_SUBTYPE_PREFIX)
  return isKnown && selectedValue !== ""
}

/** How a mention reads where only text can stand. */
export function kivetMentionText(name: string): string {
  return `@${name}`
}

/** How a chip reads where only text can stand. */
export function chipText({ subType, selectedLabel }: SlashNodeAttrs): string {
  return subType === KIVET_MENTION_SUBTYPE ? kivetMentionText(selectedLabel) : selectedLabel
}
