/*
 * Picks the icon for a step from its kind alone. The table may leave kinds out, and the lookup
 * gives those a wrench, so a caller gets an icon in either case.
 */
import {
  IconBook,
  IconBot,
  IconChatBubble,
  IconClock,
  IconConsole,
  IconFile,
  IconFilePen,
  IconGlobe,
  IconImage,
  IconLightbulb,
  IconMagnifier,
  IconNewspaper,
  IconNotebook,
  IconPuzzlePiece,
  IconSquarePaintbrush,
  IconSquareTerminal,
  IconTimer,
  IconWrench,
  type IconComponent
} from "../../design-system/index.ts"
import type { HarnessStep } from "./HarnessStep.ts"

/**
 * Partial means that the compiler does not ask for an entry when a kind is added. Kinds such as
 * tool_call and hook have none and rely on the fallback. A misspelt kind is still a type error.
 */
const icons: Readonly<Partial<Record<HarnessStep["kind"], IconComponent>>> = {
  reasoning: IconLightbulb,
  commentary: IconChatBubble,
  command_tool: IconSquareTerminal,
  process_operation: IconConsole,
  read_file: IconFile,
  canvas_file_read: IconFile,
  knowledge_file_read: IconBook,
  write_file: IconFilePen,
  canvas_file_change: IconFilePen,
  knowledge_file_change: IconFilePen,
  skill_file_change: IconFilePen,
  web_search: IconGlobe,
  open_url: IconGlobe,
  news_search: IconNewspaper,
  search_library: IconBook,
  open_library_result: IconBook,
  search_tool_functions: IconMagnifier,
  generate_image: IconImage,
  edit_image: IconSquarePaintbrush,
  subagent_task: IconBot,
  subagent_operation: IconBot,
  scratchpad: IconNotebook,
  inspect_skill: IconPuzzlePiece,
  wait: IconTimer,
  cron: IconClock,
  scheduled_task_action: IconClock
}

export const getStepIcon = ({ kind }: HarnessStep): IconComponent => icons[kind] ?? IconWrench
