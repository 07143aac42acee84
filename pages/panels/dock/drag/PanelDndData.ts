import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** What an area says of itself to the tab that is dragged over it. */
export type PanelDndData =
  | {
      readonly type: "tab"
      readonly tabId: string
      readonly groupId: string
      readonly index: number
    }
  | { readonly type: "tab-list"; readonly groupId: string }
  | {
      readonly type: "pane"
      readonly nodeId: string
      /** Whether a tab can join what the pane shows. */
      readonly allowCenter: boolean
    }

/** The toolkit's name for the strip of a group. */
export function tabListId(groupId: string): string {
  return `tab-list ${groupId}`
}

export function readPanelDndData(data: unknown): PanelDndData | null {
  if (!isRecord(data)) return null
  const { type, tabId, groupId, index, nodeId, allowCenter } = data
  if (type === "tab" && typeof tabId === "string" && typeof groupId === "string") {
    return typeof index === "number" ? { type, tabId, groupId, index } : null
  }
  if (type === "tab-list" && typeof groupId === "string") return { type, groupId }
  if (type === "pane" && typeof nodeId === "string" && typeof allowCenter === "boolean") {
    return { type, nodeId, allowCenter }
  }
  return null
}
