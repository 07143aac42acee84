/*
 * Brings the many names of tools down to the few that have an icon. A name is lower-cased, looked
 * up among the icon's keys, then among the other names, and ends as "tool", so the result can be
 * used as a key of the icon table.
 */
import {
  IconBook,
  IconConsole,
  IconFile,
  IconFilePen,
  IconGlobe,
  IconImage,
  IconMagnifier,
  IconNewspaper,
  IconSquarePaintbrush,
  IconWrench,
  type IconComponent
} from "../../../base/design-system/index.ts"

/** The tools that answers tell apart, each with its icon. All others are "tool". */
export const TOOL_CALL_NAME_TO_ICON = {
  web_search: IconGlobe,
  news_search: IconNewspaper,
  open_url: IconGlobe,
  search_library: IconBook,
  open_library_result: IconBook,
  read_file: IconFile,
  write_file: IconFilePen,
  search_files: IconMagnifier,
  code_interpreter: IconConsole,
  generate_image: IconImage,
  edit_image: IconSquarePaintbrush,
  tool: IconWrench
} as const satisfies Readonly<Record<string, IconComponent>>

/**
 * Follows the table's keys, so another name that points to a key not in the table fails to
 * compile.
 */
export type SupportedToolCallName = keyof typeof TOOL_CALL_NAME_TO_ICON

/** What the service has called them in the course of time. */
const otherNames: Readonly<Partial<Record<string, SupportedToolCallName>>> = {
  websearch: "web_search",
  web: "web_search",
  news: "news_search",
  open_page: "open_url",
  fetch_url: "open_url",
  library_search: "search_library",
  create_file: "write_file",
  edit_file: "write_file",
  delete_file: "write_file",
  python: "code_interpreter",
  bash: "code_interpreter",
  run_command: "code_interpreter",
  execute_code: "code_interpreter",
  image_generation: "generate_image"
}

export function getSupportedToolCallName(toolName: string): SupportedToolCallName {
  const name = toolName.toLowerCase()
  // Own keys alone count, so a tool called "constructor" ends as "tool" instead of hitting an
  // inherited member. "Python" passes this line and becomes "code_interpreter" in the next.
  if (Object.hasOwn(TOOL_CALL_NAME_TO_ICON, name)) return name as SupportedToolCallName
  return (Object.hasOwn(otherNames, name) && otherNames[name]) || "tool"
}
