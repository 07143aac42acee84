import {
  IconMsgContent,
  IconPencil,
  IconTextAlignLeft,
  IconWindowBug,
  type IconComponent
} from "../../../base/design-system/index.ts"

const icons = {
  polish: IconPencil,
  length: IconTextAlignLeft,
  shorter: IconTextAlignLeft,
  longer: IconTextAlignLeft,
  fix_bugs: IconWindowBug,
  add_comments: IconMsgContent
} as const satisfies Readonly<Record<string, IconComponent>>

/** What somebody can ask for in a document without a word. */
export interface CanvasAction {
  readonly id: keyof typeof icons
  readonly icon: IconComponent
}

/** Undefined for an action that came later than this app. */
export function getAction(actionId: string): CanvasAction | undefined {
  if (!Object.hasOwn(icons, actionId)) return undefined
  const id = actionId as CanvasAction["id"]
  return { id, icon: icons[id] }
}
