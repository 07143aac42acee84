import type { PanelTab } from "../../../panels/dock/index.ts"

/** The kinds of tabs beside a room. */
export const PROJECT_PANEL_KIND = {
  project: "bot-project",
  thread: "bot-project-thread",
  app: "bot-project-app",
  drive: "bot-project-drive",
  file: "bot-project-file"
} as const

/** What somebody wants to see beside the room. */
export type ProjectTarget =
  | { readonly kind: "project" }
  | { readonly kind: "drive" }
  | { readonly kind: "thread"; readonly messageId: string }
  | { readonly kind: "app"; readonly messageId: string; readonly callId: string }
  /** One of the project's own files. */
  | { readonly kind: "doc"; readonly path: string }
  /** A file that a post has brought. */
  | { readonly kind: "file"; readonly messageId: string; readonly uri: string }

type FileTarget = Extract<ProjectTarget, { readonly kind: "doc" | "file" }>

/** One tab for each thing. Its title comes with it once that is known. */
export function tabInputOf(target: ProjectTarget) {
  switch (target.kind) {
    case "project":
    case "drive":
      return tab(PROJECT_PANEL_KIND[target.kind])
    case "thread":
      return tab(PROJECT_PANEL_KIND.thread, target.messageId)
    case "app":
      return tab(PROJECT_PANEL_KIND.app, target.messageId, target.callId)
    case "doc":
      return tab(PROJECT_PANEL_KIND.file, target.path)
    default:
      return tab(PROJECT_PANEL_KIND.file, target.messageId, target.uri)
  }
}

const tab = (kind: string, ...ids: readonly string[]) => ({
  kind,
  instanceId: JSON.stringify(ids),
  title: ""
})

/** Tabs are stored: what stands in one may come from another version of the app. */
function readIds(instanceId: string): readonly string[] {
  try {
    const ids: unknown = JSON.parse(instanceId)
    return Array.isArray(ids) && ids.every((id) => typeof id === "string") ? ids : []
  } catch {
    return []
  }
}

export function threadMessageIdOf({ instanceId }: Pick<PanelTab, "instanceId">): string | null {
  const ids = readIds(instanceId)
  return ids.length === 1 ? ids[0]! : null
}

export function parseAppInstanceId(instanceId: string) {
  const [messageId, callId] = readIds(instanceId)
  return messageId !== undefined && callId !== undefined ? { messageId, callId } : null
}

export function parseFileInstanceId(instanceId: string): FileTarget | null {
  const [first, uri] = readIds(instanceId)
  if (first === undefined) return null
  return uri === undefined ? { kind: "doc", path: first } : { kind: "file", messageId: first, uri }
}
